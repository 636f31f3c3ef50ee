import { html, type MarkupValue, when } from "#core";
import { drawnLabel, labelLength } from "./drawn-label";
import { drawSvg } from "./svg-chart";
import { bindMonths, type MonthTap } from "./svg-months";

export interface Bar {
  value?: number | null;
  /** The amount, as markup. */
  label?: string;
  /** The name of its series. */
  mode?: unknown;
  /** The amount by the same day of the month. */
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

export interface BarRowOptions {
  chartHeight?: number;
  /** `barFillPercent` is the part of the width that the longest bar takes, beside what every bar has. */
  rectangles?: { barFillPercent?: number };
  /** Writes the amount at the end of each bar. */
  drawLabels?: boolean;
  /** The outline of the mark for the same day, at the upper edge of the bar. */
  mark?: string;
}

/** Added to every bar, so that it can be seen; as a share of the width. */
const leastShare = 0.066;
const usualShare = 0.6;

const thickness = 5;
/** What the names of the rows, and each character at the end of a bar, take of a narrow phone's width in large text. */
const nameShare = 0.18;
const characterShare = 0.04;
/** From one bar to the next. Amounts at their ends need more room. */
const bareStep = 9;
const labelledStep = 18;
/** Between two months, in addition to their bars. */
const rowGap = 6;
/** Where bars begin, beside the names of the rows. */
const barLeft = 45;

/** Rows with a bar for each series, the newest on top. A bar belongs to its series by name, whichever comes first. */
export function layOutBarRows(data: BarRowData, options: BarRowOptions) {
  const { categories = [], series = [], seriesLabels = [] } = data;
  const bars = series.flat(2) as Bar[];
  // Bars of a single series have no series name.
  const bySeries = seriesLabels.some(Boolean)
    ? seriesLabels.map((name) => bars.filter(({ mode }) => mode === name))
    : [bars];
  const largest = Math.max(...bars.map(({ value }) => Math.abs(value ?? 0)));
  const longest = options.drawLabels ? Math.max(...bars.map(({ label }) => labelLength(label))) : 0;
  const free = Math.max(0.1, 1 - nameShare - leastShare - characterShare * longest);
  const share = Math.min(options.rectangles?.barFillPercent || usualShare, free);
  const shareOf = (value: number) => (value / largest) * share;
  const barStep = options.drawLabels ? labelledStep : bareStep;
  const rowHeight = barStep * bySeries.length + rowGap;
  const height = Math.max(options.chartHeight ?? 0, rowHeight * categories.length);
  const last = categories.length - 1;

  const rows = categories.map((name, i) => {
    // The first and the last row are at the edges, and a single one in the middle.
    const middle = rowHeight / 2 + (height - rowHeight) * (last ? 1 - i / last : 0.5);
    const inRow = bySeries.flatMap((each) => each[i] ?? []);
    const top = middle - (barStep * (inRow.length - 1) + thickness) / 2;
    return {
      name: String(name ?? ""),
      middle,
      isChosen: inRow.some(({ selected }) => selected),
      bars: inRow.map((bar, position) => {
        const value = Math.abs(bar.value ?? 0);
        const soFar = Math.min(bar.indicator ?? 0, value);
        return {
          ...bar,
          top: top + barStep * position,
          /** Shares of the width: how long the bar is, and where on it the same day is. */
          length: value && shareOf(value) + leastShare,
          sameDay: soFar && shareOf(soFar) + (leastShare * soFar) / value,
        };
      }),
    };
  });
  return { rows, rowHeight, height };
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
  const { rows, rowHeight, height } = layOutBarRows(data, options);
  const drawBar = ({
    mode,
    label,
    top,
    length,
    sameDay,
    indicator,
  }: (typeof rows)[number]["bars"][number]) => {
    const series = `quorv-chart-rect ${mode ?? "Out"}`;
    const mark = html`<path class="${series} quorv-indicator" d="${options.mark}"/>`;
    const amount = html`<text class="quorv-label" x="6" y="${thickness / 2}" dy="0.35em">${drawnLabel(label)}</text>`;
    return html`
      <rect class="${series}" y="${top}" width="${percent(length)}" height="${thickness}"/>
      ${when(indicator !== undefined, () => placeOnBar(sameDay, top, mark))}
      ${when(options.drawLabels, () => placeOnBar(length, top, amount))}`;
  };
  const drawn = rows.map(
    ({ name, middle, bars }) => html`
      <g class="quorv-bar-row">
        ${when(onTap, () => html`<rect y="${middle - rowHeight / 2}" width="100%" height="${rowHeight}" fill-opacity="0"/>`)}
        <g class="tick"><text y="${middle}" dy="0.32em">${name}</text></g>
        <svg x="${barLeft}" overflow="visible">${bars.map(drawBar)}</svg>
      </g>`,
  );
  const kind = `quorv-svg-chart-container multiHorizontal${isMirrored ? " quorv-mirrored" : ""}`;
  const svg = drawSvg(container, { height }, drawn, kind);
  bindMonths(svg, rows, onTap);
  return svg;
}

const placeOnBar = (share: number, top: number, drawing: MarkupValue) => html`
  <svg x="${percent(share)}" y="${top}" overflow="visible">${drawing}</svg>`;
