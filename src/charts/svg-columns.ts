import { html, when } from "#core";
import { fitNames } from "./axis-names";
import { drawSvg } from "./svg-chart";
import { type AmountOptions, leaveOutCents, measureAmounts, svgLabel } from "./svg-label";
import { bindMonths, type MonthTap } from "./svg-months";
import { findTextStyle, findWidth, largestText } from "./text-style";

/** A skin's settings for drawn columns, under the names that hosts know. */
export interface SvgColumnOptions extends AmountOptions {
  svgWidth: number;
  svgHeight: number;
  /** The length of the longest column, and where that begins. */
  maxBarHeight: number;
  barTop: number;
  /** Where its amount is. Several amounts of one month are `nextLabelTop` apart. */
  labelTop: number;
  nextLabelTop?: number;
  /** Where the names of the months are. Skins that draw two series spell this setting differently. */
  xAxisTop?: number;
  xAxiaTop?: number;
  /** The line from which columns of negative values go down, if it is not the lower edge. */
  negativeBarTop?: number;
  rectangles: {
    width: number;
    /** Between two months. */
    space: number;
    /** From one column of a month to the next. */
    paddingRight?: number;
    borderRadius?: { rx: number };
  };
  /** Writes the amount of each column. */
  labels?: { drawLabels?: boolean };
  doAnimations?: boolean;
}

export interface SvgColumn {
  value?: number | null;
  /** The amount, as markup. */
  label?: string;
  selected?: boolean;
  /** The name of its series. */
  mode?: unknown;
  category?: unknown;
}

export interface SvgColumnData {
  /** The names of the months. */
  categories: readonly unknown[];
  /** The columns of a single series, or a list of them for each series. */
  series: readonly SvgColumn[] | readonly (readonly SvgColumn[])[];
  /** Lines across the columns, with a point for each month. */
  benchmarkLines?: readonly { benchmarks: readonly { value: unknown }[] }[];
}

/** Between two amounts */
const labelGap = 5;

/**
 * The smallest size of amounts, as a share of the normal one. If amounts don't fit in that size, their cents are left
 * out.
 */
const minLabelSize = 11 / 13;

/** The shortest column that can be seen. */
const minLength = 3;

export const seriesOf = ({ series }: SvgColumnData) =>
  (Array.isArray(series[0]) ? series : [series]) as readonly (readonly SvgColumn[])[];

const labelsOf = (data: SvgColumnData) =>
  seriesOf(data)
    .flat()
    .map(({ label }) => label);

/** The width of a month, and the distance from one month to the next. */
function measureMonth({ rectangles }: SvgColumnOptions, seriesCount: number) {
  const { width, space, paddingRight = width } = rectangles;
  const monthWidth = width + (seriesCount - 1) * paddingRight;
  return { monthWidth, step: monthWidth + space };
}

/**
 * Fits the options of a chart to its element: it is not wider than that, and as many months as possible are so far apart
 * that their amounts can be read in the text size of the phone.
 */
export function fitColumns(
  container: Element,
  data: SvgColumnData,
  options: SvgColumnOptions,
): SvgColumnOptions {
  const { drawnSize, growth, measure } = findTextStyle(container);
  const { rectangles, labels, nextLabelTop } = options;
  const { monthWidth, step: usualStep } = measureMonth(options, seriesOf(data).length);
  const amounts = labels?.drawLabels ? labelsOf(data) : [];
  const amount = minLabelSize * drawnSize * measureAmounts(amounts, measure).whole;
  // The amounts of the first and the last month are wider than their columns.
  const availableWidth = findWidth(container) / growth - Math.max(0, amount - monthWidth);
  const svgWidth = Math.min(options.svgWidth, availableWidth);
  const minStep = amounts.length > 0 ? amount + labelGap : usualStep;
  const steps = Math.min(data.categories.length - 1, Math.floor((svgWidth - monthWidth) / minStep));
  const step = Math.max(minStep, Math.min(usualStep, (svgWidth - monthWidth) / steps));
  return {
    ...options,
    svgWidth,
    ...(nextLabelTop && { nextLabelTop: Math.max(nextLabelTop, 1.1 * drawnSize) }),
    rectangles: { ...rectangles, space: step - monthWidth },
  };
}

/** How much of the drawing's width a month takes. */
export const monthShare = (data: SvgColumnData, options: SvgColumnOptions) =>
  measureMonth(options, seriesOf(data).length).step / options.svgWidth;

/** The latest months, as many as fit into the drawing. */
export function keepLatest<Data extends SvgColumnData>(data: Data, options: SvgColumnOptions): Data {
  const { step } = measureMonth(options, seriesOf(data).length);
  // The small addition is for rounding errors: months may fill the drawing exactly.
  const fitting = Math.max(1, Math.floor((options.svgWidth + options.rectangles.space) / step + 0.001));
  const series = seriesOf(data).map((columns) => columns.slice(-fitting));
  const benchmarkLines = data.benchmarkLines?.map(({ benchmarks }) => ({
    benchmarks: benchmarks.slice(-fitting),
  }));
  return {
    ...data,
    benchmarkLines,
    categories: data.categories.slice(-fitting),
    series: Array.isArray(data.series[0]) ? series : series[0],
  };
}

/** Positions of columns and amounts, month by month. Mirrored, the latest month is on the left. */
export function layOutSvgColumns(data: SvgColumnData, options: SvgColumnOptions, isMirrored = false) {
  const { svgWidth, svgHeight, maxBarHeight, barTop, labelTop, nextLabelTop = 0, rectangles } = options;
  const { negativeBarTop = svgHeight } = options;
  const series = seriesOf(data);
  const lines = (data.benchmarkLines ?? []).map(({ benchmarks }) =>
    benchmarks.map(({ value }) => Number(value)),
  );
  const values = [...series.flat().map(({ value }) => value ?? 0), ...lines.flat()];
  const largest = Math.max(...values.map(Math.abs));
  const lengthOf = (value: number) =>
    value && Math.max(minLength, (maxBarHeight * Math.abs(value)) / largest);

  const { monthWidth, step } = measureMonth(options, series.length);
  const count = data.categories.length;
  const left = (svgWidth - (count * step - rectangles.space)) / 2;
  const baseline = barTop + maxBarHeight;
  const labelDistance = barTop - labelTop;

  const months = data.categories.map((name, i) => {
    const x = left + step * (isMirrored ? count - 1 - i : i);
    const columns = series.flatMap((each) => each[i] ?? []);
    const tallest = lengthOf(Math.max(0, ...columns.map(({ value }) => value ?? 0)));
    return {
      name: String(name ?? ""),
      middle: x + monthWidth / 2,
      isChosen: columns.some(({ selected }) => selected),
      columns: columns.map((column, position) => {
        const value = column.value ?? 0;
        const length = lengthOf(value);
        // The last series is on the left, and its amount closest to the columns.
        const order = series.length - 1 - position;
        const isNegative = value < 0;
        return {
          ...column,
          x: x + order * (rectangles.paddingRight ?? 0),
          y: isNegative ? negativeBarTop : baseline - length,
          length,
          labelY:
            isNegative && series.length === 1
              ? negativeBarTop + length + labelDistance + 10
              : baseline - tallest - labelDistance - order * nextLabelTop,
        };
      }),
    };
  });
  const lowest = lengthOf(Math.min(0, ...values));
  // With negative columns the drawing is taller below, and has no free space above the tallest column.
  const freeHeight = lowest && maxBarHeight - lengthOf(Math.max(0, ...values));
  return {
    months,
    lines: lines.map((line) => line.map((value) => baseline - lengthOf(value))),
    step,
    freeHeight,
    height: lowest ? negativeBarTop + lowest + 2 * labelDistance - freeHeight : svgHeight,
  };
}

/** Draws columns with their amounts and months. A tap anywhere on a month calls back with its position. */
export function drawSvgColumns(
  container: Element,
  data: SvgColumnData,
  options: SvgColumnOptions,
  isMirrored = false,
  onTap?: MonthTap,
) {
  const { months, lines, step, freeHeight, height } = layOutSvgColumns(data, options, isMirrored);
  const { svgWidth: width, xAxisTop = options.xAxiaTop, rectangles, labels } = options;
  const kind = Array.isArray(data.series[0]) ? "quorv-chart-rect" : "quorv-bar";

  const { drawnSize, measure } = findTextStyle(container);
  const names = fitNames(
    months.map(({ name }) => name),
    {
      positions: months.map(({ middle }) => middle),
      chosen: months.findIndex(({ isChosen }) => isChosen),
      measure: (text) => drawnSize * measure(text),
    },
  );
  const drawMonth = ({ middle, columns }: (typeof months)[number], i: number) => {
    const isEmpty = columns.every(({ length }) => length === 0);
    const drawn = columns.map(({ x, y, length, label, labelY, mode }) => [
      html`
        <rect class="${kind} ${String(mode ?? "")}" x="${x}" y="${y}" width="${rectangles.width}"
          height="${length}" rx="${rectangles.borderRadius?.rx ?? 0}"/>`,
      when(
        labels?.drawLabels,
        () => html`<text class="quorv-label" x="${middle}" y="${labelY}">${svgLabel(label)}</text>`,
      ),
    ]);
    return html`
      <g class="quorv-month${isEmpty ? " quorv-unclickable" : ""}">
        <rect x="${middle - step / 2}" width="${step}" height="${height + freeHeight}" fill-opacity="0"/>
        ${drawn}
        <text class="quorv-xAxis-label" x="${middle}" y="${xAxisTop}" dy="0.71em">${names[i]}</text>
      </g>`;
  };
  const line = (heights: number[]) =>
    html`<path class="quorv-line" d="M${heights.map((y, i) => `${months[i]?.middle},${y}`).join("L")}"/>`;

  const svg = drawSvg(
    container,
    { width, height },
    html`
      <g transform="translate(0,${-freeHeight})" text-anchor="middle">
        ${months.map(drawMonth)}
        <g class="benchmarkLines">${lines.map(line)}</g>
      </g>`,
  );
  fitAmounts(svg, step - labelGap, measureAmounts(labelsOf(data), measure), drawnSize, options);
  bindMonths(svg, months, onTap);
  return svg;
}

/** Makes amounts as large as the space allows. If they would be too small, their cents are left out. */
function fitAmounts(
  svg: SVGGElement,
  availableWidth: number,
  { all, whole }: ReturnType<typeof measureAmounts>,
  defaultSize: number,
  options: SvgColumnOptions,
) {
  const hasCents = all * minLabelSize * defaultSize <= availableWidth;
  if (!hasCents) leaveOutCents(svg, options);
  const size = Math.min(options.nextLabelTop ?? largestText, availableWidth / (hasCents ? all : whole));
  for (const label of svg.querySelectorAll<SVGTextElement>(".quorv-label"))
    label.style.setProperty("--quorv-max-text-size", `${size}px`);
}
