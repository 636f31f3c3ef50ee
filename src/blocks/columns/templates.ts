/*
 * Turns a completed layout into the markup of a column chart. For each version, `chart` first
 * settles the months and then draws the parts that the version lists, in that order, by looking
 * each one up in `drawPart`. A part is a function of the layout and the version, so versions
 * differ by their data in `columnVersions` and not by code of their own. The month picker and the
 * flat benchmark line are called through `partTemplate`, under the names that the table at the end
 * gives them.
 */
import { chartTitle, columns } from "#charts";
import { html, type MarkupValue, markup, partTemplate, type Template, texts, when } from "#core";
import type { BlockLayout } from "#processing";
import { blockFrame, buildFrame, type PreparedLayout, versionTemplates } from "#story";
import type { ShownChart } from "./chart";
import { drawLines, flatLine } from "./lines-across";
import { describeMonth, monthPicker } from "./month-picker";
import { type Month, monthsOf, type ShownEntry, seriesNames, type seriesTexts } from "./months";
import type { ColumnChartLayout } from "./processor";
import {
  type ChartPart,
  type ColumnConfig,
  type ColumnVersion,
  columnVersions,
  hasFigures,
} from "./versions";

/** The completed layout data. Hosts may use all of it except `chart`. */
export interface ShownColumns extends ColumnChartLayout<ShownEntry>, PreparedLayout {
  /** With several series there are several columns for each month. */
  isSeries: boolean;
  /**
   * Two series give the keys text1, text1Mode, text2 and text2Mode. The figures rely on this
   * naming and on its order.
   */
  staticTexts: ReturnType<typeof seriesTexts>;
  config: ColumnConfig;
  chart: ShownChart;
}

/**
 * A layout whose months are settled. Parts read `months` from here and not from `chart`, where
 * they may be absent.
 */
interface DrawnColumns extends ShownColumns {
  months: readonly Month[];
}

/** Hosts call the templates with series alone. */
const findMonths = ({ chart, series }: { chart: Partial<ShownChart>; series: ShownColumns["series"] }) =>
  chart.months ?? monthsOf(series);

/**
 * Undefined when no month is chosen, so callers must allow for that.
 */
const chosenOf = ({ months }: DrawnColumns) => months.find(({ isChosen }) => isChosen);

/** How the chosen month is read in the chart. */
export const describeChoice = (month: Month) => `${describeMonth(month, true)},`;

type DrawPart = (chart: DrawnColumns, version: ColumnVersion) => MarkupValue;

/**
 * A missing or empty mode counts as out, and case is ignored: "OUT" gives true, "in" gives false.
 */
const isOutflow = ({ mode }: ShownColumns) => String(mode || "out").toLowerCase() === "out";

/**
 * `kind` is appended straight to a class name, so it must begin with a space.
 */
const legend = (layout: ShownColumns, kind = "") =>
  when(
    layout.indicatorLegend,
    (text) => html`
      <div class="quorv-legend-wrapper${kind}">
        <div class="quorv-bar-chart-legend${when(isOutflow(layout), () => " quorv-negative-legend")} quorv-indicator-type-${layout.config.indicatorType}"></div>
        <div class="quorv-bar-chart-legend-txt">${markup(text)}</div>
      </div>`,
  );

/** An amount for each series, with the name of the series. */
const figures: DrawPart = (layout, { isAmountFirst, hasMovingFigures }) => {
  // Without a chosen month the figures are still drawn, with their names but no label from a bar.
  const chosen = chosenOf(layout)?.bars;
  // Dropping the keys that end in "Mode" leaves text1, text2 and so on in series order. Index 0 is
  // therefore text1 and takes its amount from the first bar of the chosen month.
  const names = Object.keys(layout.staticTexts).filter((name) => !name.endsWith("Mode"));
  const drawn = names.map((name, i) => {
    const mode = layout.staticTexts[`${name}Mode`];
    const parts = [
      html`<div class="quorv-static-tooltip-text quorv-${mode}">${markup(layout.staticTexts[name])}</div>`,
      html`<div class="quorv-static-tooltip-amount quorv-amount-${mode}">${markup(chosen?.[i]?.label)}</div>`,
    ];
    // The first figure is on the left and later ones are on the right. `parts` is made anew for
    // each figure, so reversing it in place affects no other.
    return html`
      <div class="quorv-static-tooltip ${i === 0 ? "quorv-left-col" : "quorv-right-col"} quorv-col-mode-${mode}">
        ${isAmountFirst ? parts.reverse() : parts}
      </div>`;
  });
  return html`
    <div class="quorv-tooltip-container${indicatorClass(layout)}" aria-hidden="true">
      ${hasMovingFigures ? html`<div class="quorv-tooltip-wrapping-el">${drawn}</div>` : drawn}
    </div>`;
};

/**
 * An indicator of 0 does not count. Months without data get 0 when the story has indicators, so a
 * chart in which all of them are 0 stays without this class.
 */
const indicatorClass = ({ months }: DrawnColumns) =>
  months.some(({ bars }) => bars.some(({ indicator }) => indicator)) ? " quorv-indicators-mode" : "";

/**
 * With several series the element is left empty, since one label could not stand for all the bars
 * of a month.
 */
const amount: DrawPart = (layout) =>
  layout.isSeries
    ? html`<div class="quorv-month-amount is-series quorv-is-series"></div>`
    : html`<div class="quorv-month-amount${indicatorClass(layout)}" aria-hidden="true">${markup(chosenOf(layout)?.bars[0]?.label)}</div>`;

/** The amounts of a month, in a bubble over its columns */
const bubble = ({ bars, isChosen }: Month, names: readonly unknown[]) => {
  const labels = bars.map(({ label = "", mode = "" }, i) => {
    // `mode` is used only where `names` has no entry at this index; an empty name stays empty.
    // With the name "In", "<ul><li>5" becomes "<ul><li>In 5". The replacement is a function so
    // that a "$" in the name is taken literally.
    const name = names[i] ?? mode;
    // If the label is a list, the name goes into its first line.
    const text = label.startsWith("<ul")
      ? label.replace(/<li.*?>/, (line) => `${line}${name} `)
      : `${name} ${label}`;
    return html`<span class="quorv-tooltip-label">${markup(text)}</span>`;
  });
  return html`<span class="quorv-tooltip${isChosen ? " quorv-selected" : ""}">${labels}</span>`;
};

/** The amount over a column. It is shifted towards the middle of the chart. */
const columnAmount = (
  { category, bars: [bar], isChosen }: Month,
  isInFirstHalf: boolean,
  isAligned: boolean,
) => {
  // The side applies to null too: only a value of exactly 0 gets "zero".
  const side = isInFirstHalf ? "left" : "right";
  const kinds = [
    `quorv-month-${String(category ?? "")}`,
    isAligned && `quorv-tooltip-type-${bar?.value === 0 ? "zero" : side}`,
    isChosen && "quorv-selected",
  ];
  const state = when(isChosen, () => html` aria-selected="true"`);
  return html`
    <div class="quorv-bar-chart-tooltip-container ${kinds.filter(Boolean).join(" ")}"${state}>${markup(bar?.label)}</div>`;
};

/** The amounts above the columns of each month */
function amountsAbove(layout: DrawnColumns, version: ColumnVersion) {
  // Gives one entry for each month or an empty list, in which case the frame finds nothing at any
  // index.
  const { months } = layout;
  if (layout.isSeries) {
    const names = seriesNames(layout, { in: texts.getText("lblIn"), out: texts.getText("lblOut") });
    return hasFigures(version) ? [] : months.map((month) => bubble(month, names));
  }
  // Positions count from 1 here. Of 6 months the first 3 are in the first half; of 5 only the
  // first 2, as 3 is more than 2.5.
  return version.hasColumnAmounts
    ? months.map((month, i) =>
        columnAmount(month, i + 1 <= months.length / 2, layout.config.addTooltipAlignment),
      )
    : [];
}

/** The class of a chart whose columns have the colour of money that went out. */
export const negativeClass = (layout: ShownColumns, version: ColumnVersion) =>
  !hasFigures(version) && isOutflow(layout) ? "quorv-negative" : "";

const benchmark = partTemplate("tmpl-pstory-benchmark");

/** The budgets or averages that are drawn across the columns. */
export function linesAcross({ chart: { lines, height }, series }: ShownColumns, version: ColumnVersion) {
  // Counts months, not bars: 6 months with 2 series give 6.
  const count = series.length;
  return hasFigures(version)
    ? when(lines, () => drawLines(lines, count, height))
    : lines.map(({ label }) => benchmark({ label, numOfBars: count }));
}

const columnsFrame: DrawPart = (layout, version) => {
  const { months, isSeries, config, indicatorLegend } = layout;
  const showsFigures = hasFigures(version);
  // Worked out once for all months, before `columns` asks for each entry by its index.
  const above = amountsAbove(layout, version);
  const kinds = [
    isSeries && "quorv-comparable-chart",
    showsFigures && "quorv-with-static-tooltip",
    indicatorLegend && version.markedClass,
  ];
  return html`
    <div class="quorv-bar-chart-wrapper quorv-accessibility-wrapper ${kinds.filter(Boolean).join(" ")}" role="text"${when(isSeries && !showsFigures, () => html` aria-hidden="true"`)}>
      <span class="quorv-accessibility-read quorv-accessibility-bar-selected-text quorv-accessibility-bar-seleced-text">${when(chosenOf(layout), describeChoice)}</span>
      <div class="quorv-bar-chart-container ${negativeClass(layout, version)}">
        ${columns(months, { hasSeries: isSeries, indicatorType: config.indicatorType, above: (i) => above[i] })}
        ${linesAcross(layout, version)}
        ${when(isSeries && version.parts.includes("singleLegend"), () => legend(layout, " quorv-series-legend"))}
      </div>
      ${version.below && drawPart[version.below](layout, version)}
    </div>`;
};

/**
 * `columnsFrame` looks up the part below it in this table, and the table holds `columnsFrame`.
 * That works because the lookup happens while a chart is drawn, when both exist.
 */
const drawPart: Record<ChartPart, DrawPart> = {
  amount,
  figures,
  // Wrapped so that the version, the second argument of a part, does not land in `kind`.
  legend: (layout) => legend(layout),
  // With several series `columnsFrame` draws this legend inside its container, so drawing it here
  // as well would show it twice.
  singleLegend: (layout) => when(!layout.isSeries, () => legend(layout)),
  columns: columnsFrame,
  picker: partTemplate("pstory-block-month-picker"),
};

export const title = () => chartTitle(texts.getText("accessibilityBarChartPureTitle"));

const chart = (shown: ShownColumns, version: ColumnVersion) => {
  // A copy, so the layout passed in does not gain `months`.
  const layout = { ...shown, months: findMonths(shown) };
  const className = `quorv-pure-bar-chart ${layout.class ?? ""} quorv-${layout.direction}`;
  const parts = version.parts.map((part) => drawPart[part](layout, version));
  const content = html`${title()}<div class="pstory-block-content"><div class="${version.scope}">${parts}</div></div>`;
  return blockFrame("bar-chart", className, content, "pstory-block-container");
};

/** For skins of hosts: a title that opens a picture. */
const foldedChart = ({ class: className, txt }: BlockLayout) =>
  buildFrame(
    "bar-chart-collapse",
    `pstory-inner-${className ?? ""}`,
    html`
      <div class="pstory-block-content">
        <div class="pstory-button-collapse"><div class="pstory-inner-title">${String(txt ?? "")}</div><div class="pstory-button-collapse-icon"></div></div>
        <div class="pstory-bar-chart-collapse-content"><div class="quorv-image"></div></div>
      </div>`,
  );

/**
 * Two versions share the template name "multi-bar-chart-static-tooltip". Their scope and parts are
 * equal, so `chart` draws the same for both; a change to one of them must be made to the other.
 */
export const columnTemplates: Record<string, Template> = {
  ...versionTemplates(columnVersions, chart),
  "pstory-block-month-picker": (shown: ShownColumns) => monthPicker(findMonths(shown)),
  "pstory-block-bar-chart-collapse": foldedChart,
  "tmpl-pstory-benchmark": flatLine,
};
