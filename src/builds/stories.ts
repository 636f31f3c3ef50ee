import { blockFamilies } from "#blocks";
import { registerTemplates } from "#core";
import { blockClasses, type MarkupOptions, storyPublicNames, storyTemplates } from "#story";
import { publish } from "./publish";

/** Makes stories ready: their templates, and every class of blocks under its public name. */
export function setUpStories(markup: MarkupOptions) {
  registerTemplates(storyTemplates);
  for (const { classes, templates } of blockFamilies(markup)) {
    registerTemplates(templates);
    Object.assign(blockClasses, classes);
  }
  publish({ story: { ...storyPublicNames, ...blockClasses } });
}
