import { html, type MarkupValue, when } from "#core";
import { shorten } from "./axis-names";
import { sortBars } from "./sort-bars";
import { drawSvg } from "./svg-chart";
import { type AmountOptions, leaveOutCents, measureAmounts, svgLabel } from "./svg-label";
import { bindMonths, type MonthTap } from "./svg-months";
import { wrapText } from "./text-fit";
import { findTextStyle, findWidth } from "./text-style";

export interface RowBar {
  value?: number | null;
  /** The amount, as markup. */
  label?: string;
  /** The name of its series. */
  mode?: unknown;
  /** The part of the amount that was reached by the same day of the month as today. */
  indicator?: number;
  /** True for the bars of the chosen month. */
  selected?: boolean;
}

export interface BarRowData {
  /** The names of the rows, the oldest first. */
  categories?: readonly unknown[];
  /** Lists of bars; the data may group them in any way. */
  series?: readonly unknown[];
  seriesLabels?: readonly unknown[];
}

/** How the same day is marked on a bar: any other type is a second bar, which style sheets of hosts colour. */
export const defaultMark = { indicatorType: "mtd-5", indicatorMtd5Size: 7 };

export interface BarRowOptions extends Partial<typeof defaultMark>, AmountOptions {
  chartHeight?: number;
  /** The part of the width that the longest bar takes. Helpers and skins may say it. */
  barFillPercent?: number;
  rectangles?: { barFillPercent?: number };
  /** Writes the amount at the end of each bar. */
  drawLabels?: boolean;
  /** The outline of the default mark, at the upper edge of the bar */
  mark?: string;
}

/** The shortest bar that can be seen, as a share of the width between names and amounts. */
const minShare = 0.01;

const thickness = 5;
/** From one bar to the next. Amounts at their ends need more space. */
const plainStep = 9;
const labelledStep = 18;
/** Between two months, in addition to their bars. */
const rowGap = 6;
/** The largest text size in the style sheet, and the distance between the lines of a name at that size. */
const largestText = 16;
const lineHeight = 19;
/** In font sizes: the widest line of a name, and the distance between a bar and the texts beside it. */
const widestName = 7;
const textGap = 0.5;
/** The width that bars need beside their texts, in font sizes. */
const minBarsWidth = 3;

/** The flow decides the colour of a series. Of two series without a flow, the first is shown as money in. */
function flowOf(names: readonly unknown[], series: number, seriesCount: number) {
  const flow = names.map(String).find((name) => /^(in|out)$/i.test(name));
  return flow ?? (series === 0 && seriesCount > 1 ? "In" : "Out");
}

/** Rows with a bar for each series, the newest on top. Names may need several lines. */
export function layOutBarRows(data: BarRowData, options: BarRowOptions, nameLines = 1) {
  const { categories = [], series = [], seriesLabels = [] } = data;
  const months = sortBars<RowBar>(series, seriesLabels, categories);
  const seriesCount = months[0]?.length ?? 0;
  const largest = Math.max(...months.flat().map((bar) => Math.abs(bar?.value ?? 0)));
  const share = options.rectangles?.barFillPercent || options.barFillPercent || 1;
  const shareOf = (value: number) => value && Math.max(minShare, (value / largest) * share);
  const barStep = options.drawLabels ? labelledStep : plainStep;
  const rowHeight = Math.max(barStep * seriesCount + rowGap, lineHeight * nameLines);
  const height = Math.max(options.chartHeight ?? 0, rowHeight * categories.length);
  const last = categories.length - 1;

  const rows = categories.map((name, i) => {
    // The first and the last row are at the edges, and a single one in the middle.
    const middle = rowHeight / 2 + (height - rowHeight) * (last ? 1 - i / last : 0.5);
    const inRow = (months[i] ?? []).flatMap((bar, series) => (bar ? { bar, series } : []));
    const top = middle - (barStep * (seriesCount - 1) + thickness) / 2;
    return {
      name: String(name ?? ""),
      middle,
      isChosen: inRow.some(({ bar }) => bar.selected),
      bars: inRow.map(({ bar, series }) => {
        const value = Math.abs(bar.value ?? 0);
        return {
          ...bar,
          flow: flowOf([bar.mode, seriesLabels[series]], series, seriesCount),
          top: top + barStep * series,
          /** Shares of the width: how long the bar is, and where on it the same day is. */
          length: shareOf(value),
          sameDay: shareOf(Math.min(Math.abs(bar.indicator ?? 0), value)),
        };
      }),
    };
  });
  return { rows, rowHeight, height };
}

/**
 * The lines of the names, and the widths that names and amounts need, in font sizes. Names are shortened if the element
 * is narrow.
 */
function fitTexts(container: Element, { categories = [], series = [] }: BarRowData, options: BarRowOptions) {
  const written = categories.map((name) => String(name ?? ""));
  const { size, measure } = findTextStyle(container);
  const layOutNames = (names: readonly string[]) => {
    const lines = names.map((name) => wrapText(name, widestName, measure));
    return { names: lines, nameWidth: Math.max(0, ...lines.flat().map(measure)) + textGap };
  };
  if (!options.drawLabels) return { ...layOutNames(written), amountWidth: 0, hasCents: true };

  const width = findWidth(container) / Math.min(largestText, size);
  const labels = (series.flat(2) as RowBar[]).map(({ label }) => label);
  const amounts = measureAmounts(labels, measure);
  const fits = (...texts: number[]) =>
    texts.reduce((sum, text) => sum + text, minBarsWidth + textGap) <= width;
  const full = layOutNames(written);
  const shown = fits(full.nameWidth, amounts.all) ? full : layOutNames(written.map(shorten));
  const hasCents = fits(shown.nameWidth, amounts.all);
  return { ...shown, amountWidth: (hasCents ? amounts.all : amounts.whole) + textGap, hasCents };
}

const percent = (share: number) => `${Math.round(10_000 * share) / 100}%`;

/**
 * Draws bars across the width of their element. Their height and text size don't depend on that width. A tap on a row
 * calls back with its position.
 */
export function drawBarRows(
  container: Element,
  data: BarRowData,
  options: BarRowOptions,
  isMirrored = false,
  onTap?: MonthTap,
) {
  const { names, nameWidth, amountWidth, hasCents } = fitTexts(container, data, options);
  const nameLines = Math.max(1, ...names.map(({ length }) => length));
  const { rows, rowHeight, height } = layOutBarRows(data, options, nameLines);
  const { mark, indicatorType, indicatorMtd5Size } = { ...defaultMark, ...options };
  const drawBar = ({
    flow,
    label,
    top,
    length,
    sameDay,
    indicator,
  }: (typeof rows)[number]["bars"][number]) => {
    const series = `quorv-chart-rect ${flow}`;
    const drawIndicator = () => {
      const kind = `${series} quorv-indicator`;
      if (indicatorType !== defaultMark.indicatorType)
        return html`<rect class="${kind} ${indicatorType}" y="${top}" width="${percent(sameDay)}" height="${thickness}"/>`;
      const scale = indicatorMtd5Size / defaultMark.indicatorMtd5Size;
      return drawOnBar(sameDay, top, html`<path class="${kind}" d="${mark}" transform="scale(${scale})"/>`);
    };
    const amount = drawText(
      textGap,
      thickness / 2,
      html`<text class="quorv-label" dy="0.35em">${svgLabel(label)}</text>`,
    );
    return html`
      <rect class="${series}" y="${top}" width="${percent(length)}" height="${thickness}"/>
      ${when(indicator !== undefined, drawIndicator)}
      ${when(options.drawLabels, () => drawOnBar(length, top, amount))}`;
  };
  const drawn = rows.map(
    ({ middle, bars }, i) => html`
      <g class="quorv-bar-row">
        ${when(onTap, () => html`<rect y="${middle - rowHeight / 2}" width="100%" height="${rowHeight}" fill-opacity="0"/>`)}
        <g class="tick">${(names[i] ?? []).map((line, position, { length }) => {
          const offset = 0.32 + 1.2 * (position - (length - 1) / 2);
          return drawText(-nameWidth, middle, html`<text dy="${offset}em">${line}</text>`);
        })}</g>
        ${bars.map(drawBar)}
      </g>`,
  );
  const kind = `quorv-svg-chart-container multiHorizontal${isMirrored ? " quorv-mirrored" : ""}`;
  const svg = drawSvg(container, { height }, drawn, kind);
  const { style } = svg.ownerSVGElement as SVGSVGElement;
  // The bars get the width that names and amounts leave, in any text size and on any screen.
  style.paddingLeft = `${nameWidth}em`;
  style.paddingRight = `${amountWidth}em`;
  style.setProperty("--quorv-texts-width", `${nameWidth + amountWidth}em`);
  if (!hasCents) leaveOutCents(svg, options);
  bindMonths(svg, rows, onTap);
  return svg;
}

/** The text begins here, also in a mirrored drawing, where it is mirrored back around its own zero point. */
const drawText = (x: number, y: number, text: MarkupValue) => html`
  <svg x="${x}em" y="${y}" overflow="visible">${text}</svg>`;

const drawOnBar = (share: number, top: number, drawing: MarkupValue) => html`
  <svg x="${percent(share)}" y="${top}" overflow="visible">${drawing}</svg>`;
