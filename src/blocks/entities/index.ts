import { type BlockFamily, versionClasses } from "#story";
import { EntityCards } from "./entity-cards";
import { EntityIcons } from "./entity-icons";
import { EntityList, listVersions } from "./entity-list";
import { EntitySelector } from "./entity-selector";
import { entityListTemplates } from "./list-templates";
import { EntityListProcessor, EntitySelectorProcessor } from "./processor";
import { entitySelectorTemplates } from "./selector-templates";
import { cardVersions, iconVersions, selectorVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    "entity-selector": {
      processor: EntitySelectorProcessor,
      drawnBy: { icons: "ES-1", cards: "ES-1" },
      versions: {
        icons: { "ES-1": "EntitySelectorBlockES1Icons", "ES-3": "EntitySelectorBlockES3Icons" },
        cards: { "ES-1": "EntitySelectorBlockES1Cards", "ES-3": "EntitySelectorBlockES3Cards" },
      },
    },
    "entity-list": {
      processor: EntityListProcessor,
      drawnBy: "EL-1",
      versions: { "EL-1": "EntityListEL1", "EL-3": "EntityListEL3", "EL-4": "EntityListEL4" },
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
