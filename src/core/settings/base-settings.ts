/**
 * The default colours of rings, for money that came in and that went out, and for slices that are not chosen. Until a
 * host brings others, the page shows those of the style sheet instead, which differ on dark pages.
 */
export const flowColors = { in: "#39c5ff", out: "#0059b1" };
const grays = ["#c6c5c5", "#9a9a9a", "#efefef", "#d2d2d2", "#949494", "#5f5f5f"];

/** The default settings. A build, the server, a skin and the host can override them, in this order. */
export const baseSettings = {
  protocolVersion: "2.6",
  enableNotifyEvents: true,
  eventDelayInterval: 2000,
  /** A request without a reply fails after this time, in milliseconds, or never if it is 0. */
  replyTimeout: 60_000,

  useProjectDefaultCurrency: false,
  supportHtmlTagInProcessor: true,
  /** Of texts, lists and cards. "D" and "M" without a zero are "d" and "mm", names "MMM" and "m": "DD.MM.YYYY". */
  dateFormat: "MM/DD/YY",
  /** Zeros are decimals, "@" is the currency and "-" the sign, so in Germany it is "-###.###,00 @". */
  amountFormat: "###,###,###",
  currencySymbol: "$",

  // The `ctxId` of requests, by their type.
  getInsights: "sampleTopRelevant",
  getInboxInsights: "dashboard",
  getInsightDetails: "dashboard",
  getNumberOfInsights: "sampleNew",
  getInsightRating: "dashboard",
  sendEvents: "dashboard",
  updateInsightRating: "dashboard",
  updateInsightFeedback: "dashboard",
  getBudgetsCategories: "dashboard",
  setBudgetSettings: "dashboard",
  defaultCtxId: "dashboard",

  analytics: false,
  useRemoteAssets: false,
  remoteBaseUrl: "",
  localBaseUrl: "../quorvane-zev/resources/assets",
  angularBaseUrl: "../dist/sample-app/quorvane-pkg-assets",
  editorBaseUrl: "./resources/assets",
  defaultImageExtension: "svg",
  defaultIconExtension: "svg",
  allowExternalTheme: true,

  // The markup of blocks and cards. The misspelt class stays: hosts select the middle element of a block by it.
  containerClass: "pstory-block-contanier",
  linkAddress: "#!",
  separateFigures: false,

  // Budgets: the lowest amount, as text, whether hosts are told from which insight the customer comes, and whether
  // reports have its two ids swapped, as those of stories do.
  minBudgetAmount: "",
  budgetsKnowInsight: false,
  budgetsSwapIds: false,

  // What is shown. Skins set the first ones at each start, depending on the device.
  showTitle: false,
  showLoadingAnimation: false,
  showFeedback: false,
  showBackButton: true,
  showBoxesIcons: true,
  showTransactionIcons: true,
  transactionMultiLineEllipsisMode: true,
  transactionMultiLineEllipsisClipLetters: true,
  differentAmountColors: false,
  showAllAccountCountText: true,
  enableAccountSelectorRTL: true,
  enableChartsRTL: true,
  stackedCardsCarousel: true,
  isEntityListAmountOnBottom: false,
  calendarSunFirst: true,
  paginationType: "circle",
  /** The height of the carousel in pixels, for hosts that need a fixed one. 0 means as high as its cards. */
  height: 0,

  // Which blocks stay in view while the story scrolls. None does while the customer writes feedback.
  supportCollapse: false,
  calendarCollapse: false,
  accountSelectorCollapse: false,
  entitySelectorCollapse: false,
  monthPickerCollapse: false,
  pieChartCollapse: false,
  enableCollapse: true,

  indicatorType: "mtd-3",
  pieChartConfigs: {
    doAnimations: true,
    pieDelay: 0,
    pieDuration: 300,
    pieSelectedDelay: 450,
    pieTextDelay: 600,
    pieTextDuration: 300,
    center_text_total_font_size: 10,
    center_text_amount_font_size: 10,
    center_text_total_font_weight: 800,
    arcs: { filter: { grayFilter: true }, cornerRadius: { radiusCorner: 0 }, padAngle: 0 },
    grayColorsPalette: ["#e1e0e0", ...grays, ...grays, ...grays],
    inflowColorPalette: [flowColors.in],
    outflowColorPalette: [flowColors.out],
    basicColorPalette: [flowColors.out],
  },
};

/** Settings without a default, which only projects set. */
export interface ProjectOnlySettings {
  addTooltipAlignment: boolean;
  animateTooltipWidth: boolean;
  counterAnswersDuration: number;
  counterBarsDuration: number;
  enableAutoRefresh: boolean;
  enablePieRTL: boolean;
  entitySelector: object;
  isBarClickable: boolean;
  isComparableBarClickable: boolean;
  lineChartConfigs: object;
  mapCenter: { latitude: number; longitude: number };
  mapService: object;
  multiCardOnView: boolean;
  pinChartConfigs: { isHorizontal?: boolean };
  setCalendarRoundedEdges: boolean;
  setCalendarTransactionType: boolean;
  showASIcon: boolean;
  showASTabs: boolean;
  showBrackets: boolean;
  showPaginationAsIndicators: boolean;
}
