import type { BlockFamily } from "#story";
import { EntityCards } from "./entity-cards";
import { EntityIcons } from "./entity-icons";
import { entityListClasses } from "./entity-list";
import { EntitySelector } from "./entity-selector";
import { entityListTemplates } from "./list-templates";
import { entitySelectorTemplates } from "./selector-templates";
import { type EntityVersion, entityVersions } from "./versions";

const versionOf = (kind: typeof EntitySelector, version: EntityVersion) =>
  class extends kind {
    protected override get version() {
      return version;
    }
  };

const versions = Object.entries(entityVersions).map(([name, version]) => [
  name,
  versionOf(name.endsWith("Icons") ? EntityIcons : EntityCards, version),
]);

export const entitiesFamily: BlockFamily = {
  classes: {
    EntitySelectorBlock: EntitySelector,
    EntitySelectorIconsBlock: EntityIcons,
    EntitySelectorCardsBlock: EntityCards,
    ...Object.fromEntries(versions),
    ...entityListClasses,
  },
  templates: { ...entitySelectorTemplates, ...entityListTemplates },
};
