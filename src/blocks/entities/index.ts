/*
 * Registers the entity selector and the entity list with their processors, classes, versions and
 * templates. The selector has a separate table of versions for icons and for cards, though both
 * name the same class to be drawn by. The classes of the four tables are spread into one object,
 * so if two tables had the same key, the later one would win.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { EntityCards } from "./entity-cards";
import { EntityIcons } from "./entity-icons";
import { EntityList } from "./entity-list";
import { EntitySelector } from "./entity-selector";
import { entityListTemplates } from "./list-templates";
import { EntityListProcessor, EntitySelectorProcessor } from "./processor";
import { entitySelectorTemplates } from "./selector-templates";
import { cardVersions, iconVersions, listVersions, selectorVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    "entity-selector": {
      processor: "EntitySelectorProcessorBlock",
      drawnBy: { icons: "ES-1", cards: "ES-1" },
      versions: { icons: codesOf(iconVersions), cards: codesOf(cardVersions) },
    },
    "entity-list": {
      processor: "EntityListProcessorBlock",
      drawnBy: "EL-1",
      versions: codesOf(listVersions),
    },
  },
  classes: {
    ...versionClasses(EntitySelector, selectorVersions),
    ...versionClasses(EntityIcons, iconVersions),
    ...versionClasses(EntityCards, cardVersions),
    ...versionClasses(EntityList, listVersions),
  },
  processors: {
    EntityListProcessorBlock: EntityListProcessor,
    EntitySelectorProcessorBlock: EntitySelectorProcessor,
  },
  templates: { ...entitySelectorTemplates, ...entityListTemplates },
  emptyContext: { options: [] },
};
