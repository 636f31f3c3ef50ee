import { baseSettings } from "#core";
import type { VersionRow } from "#story";

/** The settings of a skin or a project for a ring, under the names that hosts know. */
export interface RingOptions {
  doAnimations?: boolean;
  /** The distances of the slices' edges from the radius, and those of the chosen slice. */
  radii: { inner: number; outer: number; innerOver: number; outerOver: number };
  arcs: {
    padAngle?: number;
    cornerRadius?: { radiusCorner?: number };
    /** If false, all slices have the colours of the chosen one. */
    filter?: { grayFilter?: boolean };
    /** The colours of the chosen slice: for money in and out, and for stories that name neither. */
    selectedInflowPrimaryColor?: string;
    selectedOutflowPrimaryColor?: string;
    selctedPrimaryColor?: string;
  };
  /** The name of a project's own list of colours, which slices use in turn. */
  inflowColorPalette?: readonly string[];
  outflowColorPalette?: readonly string[];
  basicColorPalette?: readonly string[];
  /** The colours of the slices that are not chosen */
  grayColorsPalette?: readonly string[];
  center_text_total_font_size: number;
  center_text_amount_font_size: number;
  /** How far down from the middle of the ring the two texts are, as lengths in SVG */
  totaltxt_SpaceFromCenter?: number | string;
  totalAmount_SpaceFromCenter?: number | string;
  /** A line between them */
  drawCenterLine?: boolean;
  centerLineWidth?: number;
  /** The name of the chosen slice is below its amount. */
  isCategoryOnBottom?: boolean;
  iconAssetsFolder?: string;
  iconExtension?: string;
  defaultIcon?: string;
}

/** What is shown of the chosen slice. */
export type InfoPart = "category" | "amount" | "total";

/** What differs between the versions of a ring. */
export interface RingVersion extends VersionRow {
  /** Its template, without "pstory-block-" */
  template: string;
  /** Its class on the frame. In languages written from right to left, the class with "-rtl" is added. */
  scope?: string;
  /** The parts of the info row, in this order. If empty, there is no row. */
  info: readonly InfoPart[];
  /** Where the icon of the chosen slice is; in the middle of the ring it replaces the texts. */
  icon?: "centre" | "info";
  /** Half a ring, whose slices have their names around it. None can be chosen. */
  isArch?: true;
  /** The first slice is highlighted until one is chosen. */
  showsFirst?: true;
  /** The amount always has the colour of money that came in. */
  hasInflowAmount?: true;
  /** The project's settings for rings apply to it. */
  usesProjectSettings?: true;
  options?: Partial<RingOptions>;
}

const { center_text_total_font_size, center_text_amount_font_size } = baseSettings.pieChartConfigs;

/** Used if neither the skin nor the version has a value: skins of hosts may have fewer options. */
export const defaultOptions: RingOptions = {
  radii: { inner: 4, outer: 22, innerOver: 1, outerOver: 25 },
  arcs: {},
  center_text_total_font_size,
  center_text_amount_font_size,
};

const icons = { iconAssetsFolder: "category_icons", iconExtension: "svg", defaultIcon: "cg0" };

const thin = { inner: -4, outer: 6, innerOver: -7, outerOver: 13 };

const product = { template: "pie-chart", showsFirst: true, info: ["category", "amount"] } as const;
const catalog = { ...product, usesProjectSettings: true } as const;

/** Every version of the ring, by the name of its class in the catalog. */
export const ringVersions: Record<string, RingVersion> = {
  PieChartBlock: { template: "pie-chart", info: [], options: { radii: thin } },
  PieChartBlockProduct: {
    template: "pie-chart",
    info: ["category", "amount"],
    hasInflowAmount: true,
    options: { radii: thin, isCategoryOnBottom: true },
  },
  NewPieChartBlock: { template: "pie-chart", info: [] },
  NewPieChartBlockProduct: product,
  PieChartCatalogParent: catalog,
  PieChartPC1: { code: "PC-1", ...catalog, template: "pie-chart-PC1" },
  PieChartPC3: {
    code: "PC-3",
    ...catalog,
    template: "pie-chart-pc3",
    scope: "quorv-pie-chart-pc3",
    options: { radii: { inner: 7, outer: 15, innerOver: 7, outerOver: 15 }, isCategoryOnBottom: true },
  },
  PieChartPC4: {
    code: "PC-4",
    ...catalog,
    template: "pie-chart-pc4",
    scope: "quorv-pie-chart-pc4",
    info: ["category", "amount", "total"],
    icon: "centre",
    options: { ...icons, radii: { inner: 20, outer: 26, innerOver: 16, outerOver: 30 } },
  },
  PieChartPC5: {
    code: "PC-5",
    ...catalog,
    template: "pie-chart-pc5",
    scope: "quorv-pie-chart-pc5",
    icon: "info",
    options: icons,
  },
  // No slice can be chosen, so all have the colours of a chosen one.
  WidePieChartBlock: {
    template: "pie-chart",
    info: [],
    isArch: true,
    options: { arcs: { filter: { grayFilter: false } } },
  },
};
