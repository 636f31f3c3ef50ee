/*
 * Defines the bar, pin, line and pie charts of cards, and the templates for their frames. Each
 * class comes from `cardChart`, which draws the frame before it calls the function given here.
 * Bars, pins and lines go through a helper looked up by kind in `cardChartHelpers`, while pies
 * draw a `Donut` directly. Several public names share one class, so a change to a class reaches
 * all of its names.
 */
import {
  barKind,
  type ChartHelper,
  Donut,
  type DrawnKind,
  drawWithHelper,
  fitOptions,
  largestText,
  type Ring,
  sizeInRing,
  splitCentreText,
} from "#charts";
import { hostTheme, html, type Template, type ThemeColors } from "#core";
import type { CardBlock } from "../card-context";
import { cardChartHelpers } from "./block-factory";
import { cardChart, chartFrame } from "./card-chart";
import { chartOptions } from "./chart-options";

/** Applies the colours of a host's theme to a chart, if the theme has one that the chart uses. */
function markTheme(chart: Element, themeClass: string, ...colors: (keyof ThemeColors)[]) {
  // Without colours `some` is false and nothing is added. Pins rely on this: their theme class is
  // an empty string, which `classList.add` would reject with an error.
  if (colors.some((color) => hostTheme()[color])) chart.classList.add(themeClass);
}

/** The setting that holds the options of each kind of chart. */
const optionKeys = {
  lineChart: "lineChartOptions",
  pinGraph: "pinGraphChartOptions",
  horizontal: "barChartOptions",
  multiHorizontal: "barChartOptions",
  vertical: "columnChartOptions",
  multiVertical: "columnChartOptions",
} as const;

/** A chart drawn by a helper from the cards' set-up. Hosts may register their own. */
const drawnByHelper = (
  template: string,
  kindOf: (block: CardBlock) => DrawnKind,
  themeClass = "",
  ...colors: (keyof ThemeColors)[]
) =>
  cardChart(template, (frame, block, config) => {
    // The template id also names the element to draw in: "line-chart" looks for
    // `.pstory-line-chart`, so a host's own template needs that class too.
    const container = frame.querySelector(`.pstory-${template}`);
    const kind = kindOf(block);
    // Looked up on each drawing, by names such as "lineChartHelper". If there is no helper, the
    // frame stays without a chart.
    const helper = cardChartHelpers.generateHelperClazz<ChartHelper>(`${kind}Helper`, {});
    if (!container || !helper) return;
    const key = optionKeys[kind];
    // A shallow merge into a new object: the shared defaults stay unchanged, and a host that sets
    // `rectangles` replaces all of it.
    const options = { ...chartOptions[key], ...(config as Partial<typeof chartOptions>)[key] };
    markTheme(container, themeClass, ...colors);
    drawWithHelper(helper, kind, container, block, fitOptions(kind, options, block, container));
  });

interface CardSlice {
  value: number;
  category?: unknown;
  /** True for the chosen slice. If the server sets it, taps choose no other slice. */
  highlight?: boolean;
}

/** A ring with its text in the middle, drawn in the size that it has on the card. */
const ring = (ring: Ring, chosenRing: Ring) =>
  cardChart("pie-chart", (frame, block) => {
    const container = frame.querySelector(".pstory-pie-chart");
    if (!container) return;
    markTheme(frame, "quorv-theme-teaser-pie-chart", "outflowColor", "brandColor");
    // The cards' data is only cast here, so missing slices become an empty list and the fields
    // aren't checked.
    const slices = (block.slices ?? []) as CardSlice[];
    const lines = splitCentreText(block.centerText as string | undefined);
    // Two lines of text get the offsets -0.3 and 0.6, and a single line gets 0.25.
    const look = {
      ...{ width: 128, height: 90, middle: 45, gap: 0, cornerRadius: 0 },
      ...{ ring, chosenRing },
      centre: lines.map((text, i) => ({
        className: "quorv-total-txt",
        text,
        offset: lines.length > 1 ? 0.9 * i - 0.3 : 0.25,
      })),
    };
    const shown = slices.map(({ value, category }) => ({ value, category: String(category ?? "") }));
    // The callback looks at the tapped slice alone: any `highlight` on it, even false, keeps the
    // tap from choosing it. It uses `donut`, so it may run only once the constructor has returned.
    const donut = new Donut(container, shown, look, "", (slice) => {
      if (slices[slice]?.highlight === undefined) donut.choose(slice);
    });
    // The text must fit inside the chosen ring, whose hole is the smaller one: 2 * 27.5 = 55
    // across for the thin ring, 50 for the wide one. All lines share the smallest size, capped at
    // `largestText`, which is also the result when there is no text.
    const sizes = lines.map((line) => sizeInRing(line, 2 * chosenRing[0]));
    donut.svg.style.setProperty("--quorv-text-room", `${Math.min(...sizes, largestText)}px`);
    // The first highlighted slice wins. This choice calls `donut` directly, so the test in the tap
    // callback doesn't block it.
    const chosen = slices.findIndex(({ highlight }) => highlight);
    if (chosen >= 0) donut.choose(chosen);
  });

/**
 * When chosen, a thin slice grows by 2.5 inwards and 0.5 outwards, a wide one by 1 inwards and 3
 * outwards.
 */
const thinRing = ring([30, 34], [27.5, 34.5]);
const wideRing = ring([26, 34], [25, 37]);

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
export const drawnCharts = {
  SvgBarChartBlock: GroupedBars,
  SvgPinGraphChartBlock: Pins,
  NewlineChartBlock: Line,
  lineChartBlock: Line,
  PieChartBlock: thinRing,
  PieChartBlockProduct: thinRing,
  NewPieChartBlock: wideRing,
  NewPieChartBlockProduct: wideRing,
};

/**
 * Keys are "block-" plus the template id, the form in which the constructor of `Block` looks them
 * up. The inner element is left empty for the drawing code to find by its class.
 */
export const drawnChartTemplates: Record<string, Template> = {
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
    chartFrame("pstory-block-pie-chart", name, html`<div class="pstory-pie-chart"></div>`),
};
