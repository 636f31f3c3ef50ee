import { type PlainMap, storySettings } from "#core";
import { amountFormat, isAbsent, type ListedValues, readName, readText } from "#processing";
import { type AxisChartLayout, type ChartAxes, ColumnChartProcessor } from "../columns/processor";

export interface LinePointLayout {
  label?: string;
  label2?: string;
  value: number | null;
  category: unknown;
}

/** "line-chart" with a table of categories. Without one, or with several series, it is laid out as a bar chart. */
export interface LineChartLayout extends AxisChartLayout {
  series: LinePointLayout[];
  categories: { label?: unknown; value?: unknown }[];
  /** One entry, null when nothing is highlighted. */
  highlightedCategories: [unknown];
}

/** Amounts on the line have as many decimals as the story's amounts. */
function countDecimals() {
  const format = storySettings.configMap.amountFormat;
  return format.includes("#") ? amountFormat(format).decimals : 2;
}

/** Bars as points on a line. Where the story lists the categories, the layout has both, the categories and the points. */
export class LineProcessor extends ColumnChartProcessor {
  override processData(): AxisChartLayout {
    const { label2, ...layout } = super.processData();
    const { highlightedCategory } = this.config;
    const message =
      "LineBlockProcessor.processData() Error: failed to evaluate block.highlightedCategory expression. Error message: ";
    const highlighted = highlightedCategory ? this.evaluate(highlightedCategory, message) : null;
    return { ...(layout as AxisChartLayout), highlightedCategories: [highlighted ?? null] };
  }

  protected override prepareDataByCategories(
    rows: PlainMap[],
    categories: ListedValues,
    { x, y }: ChartAxes,
  ): LinePointLayout[] {
    const { label, label2 } = this.config;
    const { column } = categories;
    const failureText = "LineBlockProcessor.prepareRow() Error: failed to evaluate block";
    this.axis = this.findRows(rows, categories).map((row) => {
      const name = this.evaluate(x, `${failureText}.x expression. Error message: `, row);
      return { label: isAbsent(name) ? null : readText(name), value: readName(row, column) };
    });
    const decimals = countDecimals();
    const makeLabel = this.makeLabel.bind(this);
    return rows.map((row) => ({
      // Most lines show the texts of one point, so each text is made only when it is read.
      get label() {
        return makeLabel(label, row);
      },
      get label2() {
        return makeLabel(label2, row);
      },
      value: this.evaluateAmount(y, `${failureText}.y expression. Error message: `, decimals, row),
      category: readName(row, column),
    }));
  }
}
