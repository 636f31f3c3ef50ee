import { defaultAlertThreshold } from "#charts";
import { defaultPicture, mergeLayers, readOwn, settings, type ThemeColors } from "#core";
import type { VersionRow } from "#story";
import type { CarouselConfig } from "../carousel";

/** What a project can change, separately for icons and cards. */
export interface EntityConfig {
  /** Which of the item templates draws the entities. */
  catalogNumber: number;
  defaultAssetName: string;
  defaultAssetDirectory: string;
  defaultAssetExtension: string;
  configOptions: {
    supportCollapse: boolean;
    useAnimationsInPrecentage: boolean;
    /** Cards show how much was spent. */
    showIconProgressBar: boolean;
    /** An entity of which more than this share was spent is shown as an alert. */
    alertThreshold: number;
    /** The ring around an icon, in the units of its drawing. */
    selectedIndicatorSize: number;
    selectedIndicatorRadius: number;
    indicatorFillDirectionAntiClockWise: boolean;
    /** Colours of the gauge on cards, instead of those of the style sheet. */
    spendingPercentageColor?: string;
    spendingPercentageFillColor?: string;
    spendingPercentageAlertFillColor?: string;
  };
  carouselOptions: CarouselConfig;
}

const common: EntityConfig = {
  catalogNumber: 1,
  ...defaultPicture,
  configOptions: {
    supportCollapse: true,
    useAnimationsInPrecentage: true,
    showIconProgressBar: true,
    alertThreshold: defaultAlertThreshold,
    selectedIndicatorSize: 30,
    selectedIndicatorRadius: 28,
    indicatorFillDirectionAntiClockWise: false,
  },
  carouselOptions: { showIndicator: true, isSwipeable: true, isDotsClickAble: true },
};

const icons = {
  carouselOptions: { isItemsClickAble: true, displayManyItems: true, centerSelectedElement: true },
};

/** The elements that use the colours of a host's theme. */
type Colors = readonly (readonly [color: keyof ThemeColors, selector: string, use?: string])[];

export interface EntityVersion extends VersionRow {
  /** The template of its items ends with it. */
  catalogNumber: number;
  /** What shows how much was spent. */
  gauge?: "circle" | "rectangle";
  colors: Colors;
}

const cardColors: Colors = [
  ["brandColor", ".entity-center-text"],
  ["datesColor", ".entity-text4, .entity-text2"],
];

const plain: EntityVersion = { catalogNumber: 1, colors: [] };

export const selectorVersions = { EntitySelectorBlock: plain };

export const iconVersions: Record<string, EntityVersion> = {
  EntitySelectorIconsBlock: plain,
  EntitySelectorBlockES1Icons: {
    code: "ES-1",
    catalogNumber: 1,
    gauge: "circle",
    colors: [
      ["brandColor", ".entity-text"],
      ["datesColor", ".entity-text2"],
    ],
  },
  EntitySelectorBlockES3Icons: {
    code: "ES-3",
    catalogNumber: 3,
    gauge: "rectangle",
    colors: [
      ["datesColor", ".entity-text"],
      ["brandColor", ".entity-text2"],
      ["brandColor", ".quorv-dots-list", "selected-dot-background"],
      ["brandColor", ".pstory-entity-selector-item", "progress-bar-background"],
      ["alertColor", ".pstory-entity-selector-item", "progress-bar-background"],
    ],
  },
};

export const cardVersions: Record<string, EntityVersion> = {
  EntitySelectorCardsBlock: plain,
  EntitySelectorBlockES1Cards: { code: "ES-1", catalogNumber: 1, colors: cardColors },
  EntitySelectorBlockES3Cards: { code: "ES-3", catalogNumber: 3, colors: cardColors },
};

const firstList: VersionRow = { template: "entity-sub-transactions" };

/** The versions of lists differ only in their markup. */
export const listVersions: Record<string, VersionRow> = {
  EntityListParentCatalog: firstList,
  EntityListEL1: { ...firstList, code: "EL-1" },
  EntityListEL3: { code: "EL-3", template: "entity-sub-transactions-el3" },
  EntityListEL4: { code: "EL-4", template: "entity-sub-transactions-el4" },
  EntitySubTransactionBlock: firstList,
};

export const defaultConfig = (subType: string) =>
  mergeLayers<EntityConfig>(null, common, subType === "icons" ? icons : {});

/** The configuration of a version, overridden by that of the project. */
export function readConfig(subType: string, ...layers: readonly object[]) {
  const project = readOwn(settings.getConfig("entitySelector"), subType);
  const config = mergeLayers<EntityConfig>(defaultConfig(subType), ...layers, project);
  const extension = !settings.isDefault("defaultIconExtension") && settings.read("defaultIconExtension");
  if (extension) config.defaultAssetExtension = extension;
  return config;
}
