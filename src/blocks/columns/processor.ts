import { hasOwn, isGiven, logger, mapsOf, monthName, type PlainMap, storySettings } from "#core";
import {
  type BlockLayout,
  ChartProcessor,
  Expression,
  isAbsent,
  type ListedValues,
  looselyEqual,
  readAmount,
  readName,
  readText,
  type TypedTable,
  toFixed,
} from "#processing";

/** One bar or pin. */
export interface BarLayout {
  /** Markup in which every `span` is written as `tspan`. */
  label?: string;
  /** Null where the story's data gives no number. */
  value: number | null;
  /** The amount of the mark beside the bar, such as last year's; `indicatorDisplay` comes with it. */
  indicator?: number;
  indicatorDisplay?: true;
  /** The name of the series that the bar belongs to. */
  mode?: unknown;
  /** What the customer chooses with this bar, and whether it is chosen. */
  category?: unknown;
  selected?: boolean;
}

export interface BenchmarkLine {
  label: string;
  benchmarks: { label: string; value: number }[];
}

/** What bars, pins and lines have in common. */
export interface AxisChartLayout extends BlockLayout {
  series: unknown[];
  /** The labels along the axis. */
  categories: unknown[];
  /** "vertical" unless the story says otherwise. */
  direction: string;
  mode?: unknown;
  /** The names of the series; one empty text when the chart has a single series without a name. */
  seriesLabels: unknown[];
  seriesNamesForDisplay?: string[];
  indicatorLegend?: string;
  /** What a screen reader says for each category. */
  accessibilityCategories: unknown[];
  benchmarkLines?: BenchmarkLine[];
}

/** "bar-chart", "new-bar-chart", "pin-graph", "pin-chart" and "new-pin-chart" */
export interface ColumnChartLayout<Entry = BarLayout | BarLayout[]> extends AxisChartLayout {
  /** The bars; in a chart with several series one list for each category, with a bar for each series. */
  series: Entry[];
}

/** The expressions that give a row's position on the axis and its value. */
export interface ChartAxes {
  x: Expression;
  y: Expression;
}

/** Keys of a definition that only the processing reads. */
const readKeys = "src x y label varSource default selected seriesNames indicator benchmarkLines".split(" ");

const nameOrEmpty = (name: unknown) => (isGiven(name) ? name : "");

/** What a screen reader says for a category that is a month. */
function monthOfCategory(category: unknown) {
  const month = Number.parseInt(String(category), 10);
  return month >= 1 && month <= 12 ? monthName(month, storySettings.configMap.lang) : null;
}

/** Gives each row the amount of the last indicator that has the same values in these columns. */
function mergeIndicators(
  rows: PlainMap[],
  indicators: readonly PlainMap[] = [],
  columns: readonly string[] = [],
) {
  for (const row of rows) {
    for (const indicator of indicators) {
      if (columns.every((column) => looselyEqual(indicator[column], row[column])))
        row.indicator = indicator.amount;
    }
  }
}

/**
 * Bars and pins. Without `series` there is a bar for each row, or for each category where the story lists them; with
 * `series` each category has a bar for each series.
 */
export class ColumnChartProcessor extends ChartProcessor {
  /** The labels along the axis: each bar adds its own. */
  protected axis: unknown[] = [];
  /** A second amount beside each bar, such as last year's, by month. */
  private indicators?: PlainMap[];
  private table?: TypedTable;

  override processData(): AxisChartLayout {
    const { src, x, y, series, categories: listed, direction, indicator, benchmarkLines } = this.config;
    const { indicatorSrc, indicatorLegend } = Object(indicator) as PlainMap;
    const layout = this.startLayout(...readKeys);
    const axes = { x: new Expression(x as string), y: new Expression(y as string) };

    this.axis = [];
    this.indicators = indicatorSrc ? (this.fetchTable(indicatorSrc)?.getObjArray() ?? []) : undefined;
    const table = this.fetchTable(src);
    this.table = table;
    const categories = listed ? this.fetchList(listed) : undefined;
    let bars: Pick<AxisChartLayout, "series" | "seriesLabels"> = { series: [], seriesLabels: [""] };
    if (table) {
      bars = series ? this.makeGroups(table, categories, axes) : this.makeSeries(table, categories, axes);
    }
    this.chooseShown(bars.series.flat() as BarLayout[]);

    return {
      ...layout,
      ...bars,
      direction: String(direction || "vertical"),
      categories: this.axis,
      accessibilityCategories: categories ? categories.values.map(monthOfCategory) : [...this.axis],
      ...(indicatorLegend ? { indicatorLegend: this.processText(indicatorLegend) } : {}),
      ...(benchmarkLines ? { benchmarkLines: this.makeBenchmarkLines(mapsOf(benchmarkLines)) } : {}),
    };
  }

  /** If the default is none of the months, charts show the last one as chosen. The story continues with it too. */
  private chooseShown(bars: readonly BarLayout[]) {
    const { category } = bars[bars.length - 1] ?? {};
    if (this.config.default && category != null && bars.every(({ selected }) => selected === false)) {
      this.setDefaultSelectedValue(category);
    }
  }

  private makeSeries(table: TypedTable, categories: ListedValues | undefined, axes: ChartAxes) {
    const rows = table.getObjArray();
    mergeIndicators(rows, this.indicators, ["month"]);
    const series = categories
      ? this.prepareDataByCategories(rows, categories, axes)
      : rows.map((row) => this.prepareRow(row, axes));
    return { series, seriesLabels: [""], ...(this.config.mode ? { mode: this.fetchMode() } : {}) };
  }

  /** A bar for each category, also if the data has none. */
  protected prepareDataByCategories(rows: PlainMap[], categories: ListedValues, axes: ChartAxes): object[] {
    return this.findRows(rows, categories).map((row) => this.prepareRow(row, axes));
  }

  /** The first row of each category, or an empty one. */
  protected findRows(rows: readonly PlainMap[], { column, values }: ListedValues) {
    return values.map(
      (value) =>
        rows.find((row) => looselyEqual(readName(row, column), value)) ??
        this.makeEmptyRow({ [column]: value }),
    );
  }

  /**
   * The row of a month without data. It has every column, since texts print the names of those that are missing. Only
   * "amount" and "sum" are 0: a column such as "balance" is unknown in that month.
   */
  private makeEmptyRow(fields: PlainMap): PlainMap {
    const { table, indicators } = this;
    const row = Object.fromEntries((table?.getData().cols ?? []).map((column) => [column, null]));
    const currencyCd = table?.getValue(0, "currencyCd");
    return { ...row, currencyCd, ...fields, amount: 0, sum: 0, ...(indicators && { indicator: 0 }) };
  }

  private makeGroups(table: TypedTable, categories: ListedValues | undefined, axes: ChartAxes) {
    const { series, varSource, x, seriesNamesForDisplay } = this.config;
    const seriesColumn = String(series);
    const groupColumn = categories?.column ?? String(varSource ?? x);
    const groups = table.groupByExpression(groupColumn).map((group) => {
      const rows = group.table.getObjArray();
      return { key: group.groupedKey, category: readName(rows[0], groupColumn), rows };
    });
    const shown = categories?.values.length
      ? categories.values.map((category) => {
          const group = groups.find(({ key }) => looselyEqual(key, category));
          return { category, rows: group?.rows ?? [] };
        })
      : groups;

    const seriesOf = (row: PlainMap) => nameOrEmpty(readName(row, seriesColumn));
    const seriesLabels = this.findSeriesNames(table, seriesOf, axes);
    const bars = shown.map(({ category, rows }) => {
      const indicators = this.indicators?.filter(
        (row) => !categories || looselyEqual(row[groupColumn], category),
      );
      mergeIndicators(rows, indicators, ["month", "mode"]);
      const found = seriesLabels.map((name) => rows.find((row) => looselyEqual(seriesOf(row), name)));
      const position = this.axis.length;
      const group = found.map((row, i) => {
        const keys = { month: category, [groupColumn]: category, [seriesColumn]: seriesLabels[i] };
        return this.prepareRow(row ?? this.makeEmptyRow(keys), axes);
      });
      // One label for each group. An empty row may have no label.
      const labels = this.axis.splice(position);
      this.axis.push(labels[Math.max(0, found.findIndex(Boolean))]);
      return group;
    });
    return {
      series: bars,
      seriesLabels,
      ...(Array.isArray(seriesNamesForDisplay) && {
        seriesNamesForDisplay: seriesNamesForDisplay.map((textId) => this.processText(textId)),
      }),
    };
  }

  /** The series in the order that the story lists, else in the order of the data. */
  private findSeriesNames(table: TypedTable, seriesOf: (row: PlainMap) => unknown, { y }: ChartAxes) {
    const { seriesNames } = this.config;
    if (!seriesNames) {
      logger.debug("Quorvane.processor.BarBlockProcessor - Error: missing 'seriesNames' block property");
    }
    const rows = table.getObjArray();
    const listed = seriesNames ? this.fetchList(seriesNames)?.values.map(nameOrEmpty) : undefined;
    const names = [...new Set(listed ?? rows.map(seriesOf))];
    const named = names.filter((name) => name !== "");
    if (named.length === names.length) return named;
    // Amounts without a name are the last series, since charts read from the first name whether they have several.
    const message =
      "BarBlockProcessor.prepareRow() Error: failed to evaluate block.y expression. Error message: ";
    const hasAmount = rows.some(
      (row) => seriesOf(row) === "" && this.evaluateAmount(y, message, 2, row, this.model),
    );
    return hasAmount || named.length === 0 ? [...named, ""] : named;
  }

  private prepareRow(row: PlainMap, { x, y }: ChartAxes): BarLayout {
    const { config } = this;
    const failureText = "BarBlockProcessor.prepareRow() Error: failed to evaluate block";
    const name = this.evaluate(x, `${failureText}.x expression. Error message: `, row, this.model);
    // If the name is made from the date of a payment, it is NaN for a month without payments.
    this.axis.push(isAbsent(name) ? null : readText(name));
    const bar: BarLayout = {
      label: this.makeLabel(config.label, row),
      value: this.evaluateAmount(y, `${failureText}.y expression. Error message: `, 2, row, this.model),
    };
    const indicator = readAmount(row.indicator);
    if (Number.isFinite(indicator)) Object.assign(bar, { indicator, indicatorDisplay: true });
    if (config.series) bar.mode = readName(row, String(config.series));
    if (hasOwn(config, "var") && hasOwn(config, "default")) {
      const selected = readText(config.selected);
      bar.category = readName(row, String(config.varSource));
      bar.selected = selected != null && looselyEqual(bar.category, selected);
    }
    return bar;
  }

  /** A rounded amount, or null where the expression gives no number. */
  protected evaluateAmount(
    y: Expression,
    message: string,
    decimals: number,
    row: PlainMap,
    parent?: unknown,
  ) {
    const value = this.evaluate(y, message, row, parent);
    if (value == null) return null;
    const amount = readAmount(value);
    if (Number.isFinite(amount)) return toFixed(amount, decimals);
    this.report(message, "The value is no number");
    return null;
  }

  private makeBenchmarkLines(lines: readonly PlainMap[]): BenchmarkLine[] {
    const message =
      "BarBlockProcessor.prepareBenchmarkLines() Error: failed to evaluate value. Error message: ";
    return lines.map(({ label, value, innerLabel }) => {
      const values = [value ? (this.evaluate(value, message) ?? []) : []].flat();
      const benchmarks = values.map((point) => ({
        label: this.processText(innerLabel),
        value: readAmount(point),
      }));
      return { label: this.processText(label), benchmarks };
    });
  }
}
