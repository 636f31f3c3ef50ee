/** The CSS property that gets the colour, with a further declaration if one is needed. */
type Paint = string | readonly [property: string, extra: string];

/**
 * Stands for "color", but the host's colour is darkened if it is too pale to read. Only for words that a customer
 * chooses by.
 */
export const readableColor = "readable color";

/**
 * For each theme class (without "quorv-theme-"), the selectors inside its element and what is coloured there. "" is the
 * element itself.
 */
export type ThemeRules = Readonly<Record<string, Readonly<Record<string, Paint>>>>;

/**
 * The second part goes unchanged into the rule after the colour, so it must be a complete
 * declaration with its own "!important" and semicolon. With 0.4 and the colour red, the body
 * becomes "color: red !important;opacity: 0.4 !important;". The opacity fades the whole element,
 * with its background and children, not just its text.
 */
const faded = (share: number): Paint => ["color", `opacity: ${share} !important;`];
/**
 * Browsers paint a background image or gradient over the background colour, so without the second
 * declaration such an image would cover the theme's colour.
 */
const plainBackground: Paint = ["background-color", "background-image:none !important;"];

/**
 * Classes such as ".quorv-unread" are joined directly to this, so it must stay a single selector
 * without a comma or a space at its end. The theme class is written before it with a space, so it
 * has to be on an element around the card, not on the card itself.
 */
const card = ".quorv-teaser-template";
/**
 * This must not contain a comma. "onUnreadCard" already joins two selectors with ", ", and theming
 * puts the theme class only after the first ", " of a key. A third selector would therefore apply
 * outside the themed element too.
 */
const title = ".quorv-teaser-top .quorv-insight-title-text";
/** Cards that have not been read yet: some are new, the others only unread. */
const onUnreadCard = (inside: string) => `${card}.quorv-unread ${inside}, ${card}.quorv-new ${inside}`;

/**
 * Ends with the day itself, so that the edge classes and ":before" added below belong to the day
 * and not to something inside it. Each added class also makes a selector more specific than the
 * plain range.
 */
const range = ".quorv-calendar-row .quorv-calendar-day.quorv-range";
/**
 * Shared by the brand and picker colours. If an element has the tab classes of both, the selectors
 * are equally specific, and the colour that comes later in the host's theme object wins, whatever
 * the order in this table.
 */
const selectedTab = ".pstory-tab.pstory-header-button.quorv-selected";
/**
 * Leaves out animated bars, because there the filler inside has the colour. If the whole bar had
 * it as well, the filler could not be told apart from the rest.
 */
const selectedBar = ".quorv-bar.quorv-selected:not(.quorv-selected-animated)";
/**
 * The counterpart for animated bars: it colours the filler, not the bar. A selected bar matches
 * the selector above without "quorv-selected-animated" and this one with it, so both are needed
 * wherever selected bars are coloured.
 */
const fillingBar = ".quorv-bar.quorv-selected.quorv-selected-animated .quorv-filler-bar";

/** The rules for money in and money out differ only in their selectors. */
function flowRules(key: string, flow: string, sign: string, teaserBar: string): ThemeRules {
  // The flow is joined without a space, so it must start with a dot and belongs to the wrapper:
  // ".quorv-in" gives ".quorv-bar-wrapper.quorv-in". Money in and money out share the theme class
  // "comparable-selected-background", and only this part keeps their colours apart.
  const series = `.quorv-series-wrapper .quorv-series .quorv-bar-wrapper${flow}`;
  // Here the two calls pass opposites, ":not(.quorv-negative)" and ".quorv-negative", so a chart
  // container matches exactly one of them. A space before the sign would break this, as ":not"
  // would then match elements inside the container.
  const columns = `.quorv-bar-chart-container${sign} .quorv-bars-wrapper`;
  return {
    "comparable-selected-background": {
      [`${series} ${selectedBar}`]: "background-color",
      [`${series} ${fillingBar}`]: "background-color",
    },
    "bar-chart-selected-background": {
      [`${columns} ${selectedBar}`]: "background-color",
      [`${columns} ${fillingBar}`]: "background-color",
    },
    "teaser-horizontal-bars": {
      [`.quorv-svg-chart-container.multiHorizontal .quorv-chart-rect${teaserBar}`]: "fill",
    },
    [`${key}-background-answer`]: { ".quorv-bold": "background-color" },
  };
}

/**
 * What each colour of a theme colours, in addition to the two plain classes of every colour. Later rules override
 * earlier ones.
 */
export const themeRules: Readonly<Record<string, ThemeRules>> = {
  brandColor: {
    "brandColor-color-forty-opacity": { "": faded(0.4) },
    "brandColor-color-sixty-opacity": { "": faded(0.6) },
    "brandColor-color-eighty-opacity": { "": faded(0.8) },
    "brandColor-selected-dot-background": {
      ".quorv-dot-wrapper .quorv-dot-item.quorv-selected": "background-color",
    },
    "brandColor-mtd": {
      ".quorv-indicator-type-mtd-3": "border-color",
      ".quorv-legend-wrapper .quorv-bar-chart-legend.quorv-indicator-type-mtd-3:before": "border-color",
    },
    "brandColor-svg-dot-stroke": { ".quorv-svg-chart-container .quorv-dot": "stroke" },
    "brandColor-svg-line-graph-stroke": { ".quorv-svg-chart-container .quorv-line": "stroke" },
    "brandColor-progress-bar-background": {
      ".pstory-entity-icon .pstory-entity-icon-indicator .quorv-partial-rectangle": "background-color",
    },
    "brandColor-border-color": { "": "border-color" },
    "brandColor-answer": { "": readableColor },
    "brandColor-tabs-coloring": {
      ".pstory-tab-animated-border-bottom": "background-color",
      [selectedTab]: readableColor,
    },
    "brandColor-budget-coloring": {
      ".quorv-svg-container-group .quorv-line": ["stroke", "opacity: 0.3 !important;"],
      ".quorv-bar-budget-label": "color",
    },
    "teasers-general": {
      [onUnreadCard(".pstory-block-date-box")]: "color",
      [onUnreadCard(".quorv-teaser-text")]: "color",
      [onUnreadCard(title)]: "color",
      [onUnreadCard(".pstory-block-date-box:before")]: "background-color",
      [`${card} .quorv-double-box .quorv-double-box-value`]: "color",
      [`${card} .pstory-button`]: "background-color",
    },
    "teaser-line-chart": { ".quorv-dot": "stroke" },
    "teaser-pie-chart": { ".pstory-pie-chart .quorv-total-txt": "fill" },
    "brandColor-button-coloring": {
      ".pstory-button:not(:active)": "color",
      ".pstory-button": "border-color",
      ".pstory-button:active": "background-color",
    },
  },
  pickerColor: {
    "pickerColor-tabs-coloring": { [selectedTab]: readableColor },
    "pickerColor-color-sixty-opacity": { "": faded(0.6) },
    "pickerColor-selected-month-item-color": {
      ".quorv-month-picker-item.quorv-selected": "color",
      ".quorv-month-picker-item:not(.quorv-selected)": faded(0.6),
    },
    "teaser-horizontal-bars": { ".quorv-svg-chart-container.multiHorizontal .tick": "fill" },
  },
  inflowColor: flowRules("inflowColor", ".quorv-in", ":not(.quorv-negative)", ".In"),
  outflowColor: {
    ...flowRules("outflowColor", ".quorv-out", ".quorv-negative", ".Out"),
    "teaser-pie-chart": { ".pstory-pie-chart .quorv-arc .quorv-selected": "fill" },
  },
  headerColor: {
    "headerColor-tabs-coloring": { ".pstory-tab.pstory-header-button:not(.quorv-selected)": "color" },
    "headerColor-rb2": {
      ".pstory-button.quorv-selected": "border-color",
      ".pstory-button.quorv-selected label": "color",
    },
    "headerColor-svg-tick-text-fill": { ".quorv-svg-chart-container .tick text": "fill" },
    "headerColor-pie-texts-color": {
      ".pstory-pie-info .pstory-pie-category": "color",
      ".pstory-pie-chart .quorv-total-txt": "fill",
      ".pstory-pie-chart .quorv-total-amount": "fill",
    },
    "teasers-general": {
      [`${card}.quorv-read .pstory-block-date-box`]: "color",
      [`${card}.quorv-read .quorv-teaser-text`]: "color",
      [`${card}.quorv-read ${title}`]: "color",
      [`${card}.quorv-read .pstory-block-date-box:before`]: "background-color",
      [`${card} .quorv-double-box .quorv-double-box-text`]: "color",
    },
  },
  alertColor: {
    "alertColor-range-before-background": {
      [`${range}:before`]: plainBackground,
      ".quorv-calendar-day.first-quorv-calendar-range:before": plainBackground,
      [`${range}.quorv-right-edge:before`]: plainBackground,
      [`${range}.quorv-left-edge:before`]: plainBackground,
      [`${range}.before-last-quorv-calendar-range:before`]: plainBackground,
      [`${range}.last-quorv-calendar-range:before`]: plainBackground,
    },
    "alertColor-progress-bar-background": {
      ".pstory-entity-icon.quorv-above-threshold .pstory-entity-icon-indicator .quorv-partial-rectangle":
        "background-color",
    },
  },
};
