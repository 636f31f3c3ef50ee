import { type BlockFamily, versionClasses } from "#story";
import { EntityCards } from "./entity-cards";
import { EntityIcons } from "./entity-icons";
import { EntityList, listVersions } from "./entity-list";
import { EntitySelector } from "./entity-selector";
import { entityListTemplates } from "./list-templates";
import { entitySelectorTemplates } from "./selector-templates";
import { cardVersions, iconVersions, selectorVersions } from "./versions";

export const entitiesFamily: BlockFamily = {
  classes: {
    ...versionClasses(EntitySelector, selectorVersions),
    ...versionClasses(EntityIcons, iconVersions),
    ...versionClasses(EntityCards, cardVersions),
    ...versionClasses(EntityList, listVersions),
  },
  templates: { ...entitySelectorTemplates, ...entityListTemplates },
};
