/*
 * Makes the bar, pin and line charts of cards, and the frames that they and other charts draw
 * into. A class built by `drawnByHelper` looks for its container in the frame, asks
 * `cardChartHelpers` for the helper of its kind of chart, and sets theme classes and host colours
 * on the container before the helper draws. Data for upright bars is regrouped first. The ring
 * charts draw themselves and are only exported here along with the others.
 */
import {
  barKind,
  type ChartHelper,
  drawWithHelper,
  fitOptions,
  groupBars,
  type SvgChartKind,
  type SvgColumn,
  sortBars,
} from "#charts";
import { html, type Template, type ThemeColors } from "#core";
import type { CardBlock } from "../card-context";
import { cardChartHelpers } from "./block-factory";
import { cardChart, chartFrame, markTheme } from "./card-chart";
import { chartOptions } from "./chart-options";
import { ringCharts } from "./ring-chart";

/** The key of the options for each kind of chart. */
const optionKeys = {
  lineChart: "lineChartOptions",
  pinGraph: "pinGraphChartOptions",
  horizontal: "barChartOptions",
  multiHorizontal: "barChartOptions",
  vertical: "columnChartOptions",
  multiVertical: "columnChartMultiSeriesOptions",
} as const;

interface ChartPalettes {
  /**
   * Only the first colour is used.
   */
  lineChartPalette?: readonly string[];
  /** For money in, then for money out */
  barGraphPalette?: readonly string[];
}

/** Colours that a host registered with the type of block. Its gradients may not be on the page, so ours stay then. */
function setColors({ style }: HTMLElement, { lineChartPalette, barGraphPalette }: ChartPalettes) {
  const colors = {
    "brand-text": lineChartPalette?.[0],
    inflow: barGraphPalette?.[0],
    outflow: barGraphPalette?.[1],
  };
  // A gradient is no valid value for `color`, and neither is a missing entry. In both cases the
  // property is not set here.
  for (const [name, color = ""] of Object.entries(colors))
    if (CSS.supports("color", color)) style.setProperty(`--quorv-${name}`, color);
}

/** Upright bars as chart helpers need them: with a list for each series. The last month is chosen, unless another is. */
function sortColumns(block: CardBlock): CardBlock {
  const { series = [], categories = [] } = block as Record<string, unknown[] | undefined>;
  // A block may have one label or a list of them: `flat` makes a list of either.
  const months = sortBars<SvgColumn>(series, [block.seriesLabels ?? []].flat(), categories);
  // A bar that comes without a value gets null, while a value of its own overrides that.
  const groups = groupBars(months.map((bars) => bars.map((bar) => ({ value: null, ...bar }))));
  // Turns bars by month into bars by series: three months of two bars each become two lists of
  // three. The first month decides how many lists there are, and all bars of the chosen month are
  // selected.
  const lists = (months[0] ?? []).map((_, i) =>
    groups.map(({ bars, isChosen }) => ({ ...bars[i], selected: isChosen })),
  );
  // A chart of the kind "vertical" takes its one series as a plain list, the others a list of
  // lists. The given block stays unchanged.
  return { ...block, categories, series: barKind(block) === "vertical" ? lists[0] : lists };
}

/** A chart that a chart helper draws. Hosts may register their own helpers. */
const drawnByHelper = (
  template: string,
  kindOf: (block: CardBlock) => SvgChartKind,
  themeClass = "",
  ...colors: (keyof ThemeColors)[]
) =>
  cardChart(template, (frame, given, config, chart) => {
    const container = frame.querySelector(`.pstory-${template}`);
    const kind = kindOf(given);
    // Matches "vertical" and "multiVertical", but neither of the horizontal kinds.
    const block = /vertical/i.test(kind) ? sortColumns(given) : given;
    const helper = cardChartHelpers.generateHelperClazz<ChartHelper>(`${kind}Helper`, {});
    if (!container || !helper) return;
    const key = optionKeys[kind];
    // The merge is shallow: a nested group of options from a host replaces ours as a whole.
    const options = { ...chartOptions[key], ...(config as Partial<typeof chartOptions>)[key] };
    markTheme(container, themeClass, ...colors);
    setColors(container as HTMLElement, config);
    drawWithHelper(
      helper,
      kind,
      container,
      block,
      fitOptions(kind, options, block, container),
      undefined,
      chart,
    );
  });

const GroupedBars = drawnByHelper(
  "bar-chart",
  barKind,
  "quorv-theme-teaser-horizontal-bars",
  "outflowColor",
  "inflowColor",
);
const Pins = drawnByHelper("pinGraph-chart", () => "pinGraph");
const Line = drawnByHelper("line-chart", () => "lineChart", "quorv-theme-teaser-line-chart", "brandColor");

/** The classes by their public names. */
export const svgCharts = {
  SvgBarChartBlock: GroupedBars,
  SvgPinGraphChartBlock: Pins,
  NewlineChartBlock: Line,
  lineChartBlock: Line,
  ...ringCharts,
};

/**
 * The inner element must have the class `pstory-` plus the template name given to `drawnByHelper`,
 * such as `pstory-bar-chart` for "bar-chart". Otherwise no container is found and the frame stays
 * empty, without an error.
 */
export const svgChartTemplates: Record<string, Template> = {
  "block-bar-chart": ({ class: name, direction }: CardBlock) =>
    chartFrame(
      `pstory-block-bar-chart quorv-${direction ?? ""}`,
      name,
      html`<div class="pstory-bar-chart"></div>`,
    ),
  "block-line-chart": ({ class: name }: CardBlock) =>
    chartFrame("pstory-block-line-chart", name, html`<div class="pstory-line-chart"></div>`),
  "block-pinGraph-chart": ({ class: name }: CardBlock) =>
    chartFrame("pstory-block-pinGraph-chart", name, html`<div class="pstory-pinGraph-chart"></div>`),
  "block-spline-chart": () =>
    chartFrame("pstory-block-spline-chart", undefined, html`<div class="pstory-spline-chart"></div>`),
  "block-pie-chart": ({ class: name }: CardBlock) =>
    chartFrame(
      "pstory-block-pie-chart",
      name,
      html`
        <div class="pstory-pie-chart"></div>
        <div class="pstory-pie-data">
          <div class="pstory-next-arrow"></div><div class="pstory-pie-info"></div><div class="pstory-previous-arrow"></div>
        </div>`,
    ),
};
