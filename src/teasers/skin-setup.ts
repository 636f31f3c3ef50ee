import { svgChartHelpers } from "#charts";
import { defaultPicture, type HelperClass, type HelperRegistration, mergeLayers, screenRatios } from "#core";
import { Block } from "./blocks/block";
import { cardChartHelpers, type TeaserBlockRegistration, teaserBlocks } from "./blocks/block-factory";
import { CalendarBlock } from "./blocks/calendar";
import { chartOptions } from "./blocks/chart-options";
import { ColumnChart, columnShares } from "./blocks/column-chart";
import { EntityRings } from "./blocks/entity-rings";
import { PinChart, pinOptions } from "./blocks/pin-chart";
import { Buttons } from "./blocks/quick-reply";
import { defaultRingConfig } from "./blocks/ring-chart";
import { svgCharts } from "./blocks/svg-charts";
import { DateBoxBlock, TextBlock } from "./blocks/text";
import { Transactions } from "./blocks/transactions";
import type { DefaultPicture } from "./card-context";
import { registerPart } from "./layouts/shared-parts";

const { defaultAssetName: defaultAsset, ...folder } = defaultPicture;
const categoryIcon: DefaultPicture = { defaultAsset, ...folder };

/** What the page offers as `Quorvane.teaser`. Hosts replace classes in it, so each start reads them there. */
export const teaserNames = {
  BarChartBlock: ColumnChart,
  Block,
  Buttons,
  CalendarBlock,
  DateBoxBlock,
  EntitySelectorBlock: EntityRings,
  PBlockFactory: teaserBlocks,
  PinGraphChartBlock: PinChart,
  TextBlock,
  Transactions,
  zevCalendarBlock: CalendarBlock,
  ...svgCharts,
};

/** The chart helpers of cards, by kind of chart. Hosts replace them on the page too. */
const chartHelpers = (): Readonly<Record<string, HelperClass>> => ({
  verticalHelper: svgChartHelpers.VerticalChartHelper,
  horizontalHelper: svgChartHelpers.HorizontalChartHelper,
  multiVerticalHelper: svgChartHelpers.MultiVerticalChartHelper,
  multiHorizontalHelper: svgChartHelpers.MultiHorizontalChartHelperZEV,
  pinGraphHelper: svgChartHelpers.PinGraphChartHelper,
  lineChartHelper: svgChartHelpers.NewLineChartHelper,
});

/**
 * Bars as HTML elements, and as SVG. Hosts may register either for their own types of blocks, and replace their classes
 * here.
 */
const blockConfigs = {
  barChartPure: { blockClass: ColumnChart, defaultConfig: columnShares },
  barChartSvg: { blockClass: svgCharts.SvgBarChartBlock, defaultConfig: mergeLayers(null, chartOptions) },
};

/** The parts that layouts share, each with its template */
const partialTemplates = {
  teaserWrapperPartial: "teaserWrapperPartial",
  teaserWrapperPartial2: "teaserWrapperPartial2",
  teaserHeader: "teaserHeader",
  teaserHeader2: "teaserHeader2",
  feedbackTransaction: "feedbackTransaction",
  quickReplyButtons: "block-quickReply",
  teaserWrapperPartialNoButtons: "teaserWrapperPartialNoButtons",
};

/** Registers the layouts, blocks and charts of cards. Hosts may change an instance or the class. */
export class SkinSetup {
  static readonly consts = { ...screenRatios };
  /** Set on the prototype, since classes of hosts may have a constructor that does not call this one. */
  declare readonly blockConfigs: typeof blockConfigs;

  /** Hosts whose dates show the year return "dd/mm/yy". */
  getDateFormat?(): string;

  /** Registers blocks, chart helpers and the shared parts of layouts again. Called at every start. */
  init() {
    this.registerDefaultBlocks();
    this.registerDefaultChartHeplers();
    this.registerPartialTemplates();
  }

  registerBlock(type: string, registration: TeaserBlockRegistration) {
    teaserBlocks.registerBlock(type, registration);
  }

  registerChartHelper(type: string, registration: HelperRegistration) {
    cardChartHelpers.registerChartHelper(type, registration);
  }

  registerDefaultBlocks() {
    this.registerBlock("txt", { blockClass: teaserNames.TextBlock });
    this.registerBlock("text", { blockClass: teaserNames.TextBlock });
    this.registerBlock("date-box", { blockClass: teaserNames.DateBoxBlock });
    this.registerBlock("tranList", { blockClass: teaserNames.Transactions });
    this.registerBlock("buttons", { blockClass: teaserNames.Buttons });
    this.registerBlock("calendar", { blockClass: teaserNames.CalendarBlock });
    this.registerBlock("bar-chart", this.blockConfigs.barChartPure);
    for (const type of ["pin-chart", "pin-graph", "new-pin-chart", "new-pin-graph"]) {
      this.registerBlock(type, { blockClass: teaserNames.PinGraphChartBlock, defaultConfig: pinOptions });
    }
    this.registerBlock("line-chart", { blockClass: teaserNames.NewlineChartBlock });
    this.registerBlock("multiVertical-bar-chart", this.blockConfigs.barChartSvg);
    this.registerBlock("pie-chart", {
      blockClass: teaserNames.NewPieChartBlockProduct,
      defaultConfig: defaultRingConfig(),
    });
    this.registerBlock("arc-chart", {
      blockClass: teaserNames.PieChartBlockProduct,
      defaultConfig: defaultRingConfig(),
    });
    this.registerBlock("entity-selector", { blockClass: teaserNames.EntitySelectorBlock });
  }

  registerDefaultChartHeplers() {
    for (const [type, helperClass] of Object.entries(chartHelpers())) {
      this.registerChartHelper(type, { helperClass });
    }
  }

  /**
   * Hosts may name templates of their own for the headers of cards, for the transaction in a question, and for what is
   * around a card: the `content` that this gets is the rest of the card.
   */
  getPartialTemplates() {
    return Object.entries(partialTemplates).map(([name, id]) => ({ name, id }));
  }

  registerPartialTemplates() {
    for (const { name, id } of this.getPartialTemplates()) registerPart(name, id);
  }

  /** The folders of the blocks' pictures, and the picture that replaces one that can't be loaded. */
  getTeaserAssetsTypes(): Record<string, DefaultPicture> {
    return {
      "main-image": {
        defaultAsset: "teaser-image-default",
        defaultAssetDirectory: "teaser_images",
        defaultAssetExtension: "png",
      },
      "box-icon1": { ...categoryIcon },
      "box-icon2": { ...categoryIcon },
      transactionDisplay: { ...categoryIcon },
      "main-icon": { ...categoryIcon, defaultAsset: "text-and-image-default" },
      "entity-selector1": { ...categoryIcon },
    };
  }

  /** Options of single layouts, by the ids of layouts. */
  getTeaserTemplateConfig(): Record<string, object> {
    return { imageAndText: { teaserDirection: "ltr" } };
  }

  /** For hosts that create a carousel themselves. Our carousel has its own settings. */
  getTeasersConfig() {
    return {
      showArrows: false,
      minItemsForDisplayingArrows: 2,
      infiniteCarousel: false,
      numItemsDispaly: 3,
      showIndexDots: true,
      nextArrowDir: "rtl",
    };
  }

  // For hosts

  getTeasersConfigDesktop() {
    return { ...this.getTeasersConfig(), showArrows: true, infiniteCarousel: true, numItemsDispaly: 1 };
  }
}

Object.assign(SkinSetup.prototype, { blockConfigs });

let currentSetup = new SkinSetup();

/** The set-up of the latest start. */
export const getSkinSetup = () => currentSetup;

/** Makes the set-up of a start. The build publishes it on the page. Hosts may pass their own class. */
export function setUpTeasers(SetUp = SkinSetup) {
  currentSetup = new SetUp();
  currentSetup.init();
  return currentSetup;
}
