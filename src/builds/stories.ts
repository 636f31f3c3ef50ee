import { blockFamilies } from "#blocks";
import { registerTemplates } from "#core";
import { blockClasses, storyPublicNames, storyTemplates } from "#story";
import { publish } from "./publish";

/** Makes stories ready: their templates, and every class of blocks under its public name. */
export function setUpStories() {
  registerTemplates(storyTemplates);
  for (const { classes, templates } of blockFamilies) {
    registerTemplates(templates);
    Object.assign(blockClasses, classes);
  }
  publish({ story: { ...storyPublicNames, ...blockClasses } });
}
