import type { PlainMap } from "#core";
import { readText } from "../expressions";
import { TypedTable } from "../tables";
import { BlockProcessor, noText } from "./block-processor";

/** The first column of a table: its values are shown in this order. */
export interface ListedValues {
  column: string;
  values: unknown[];
}

/** The `span` elements of a formatted amount, as a chart can draw them. */
export const asSvgText = (text: string) => text.replaceAll("<span", "<tspan").replaceAll("</span", "</tspan");

/** The name of a month, series or account in a row. A table without column types may give it in each language. */
export const readName = (row: PlainMap | undefined, column: string) => readText(row?.[column]);

/** What the processors of all charts need to read tables. */
export abstract class ChartProcessor extends BlockProcessor {
  /** The table that is the value of an expression, or `undefined`. */
  protected fetchTable(src: unknown) {
    const table = this.readSource(src);
    return table instanceof TypedTable ? table : undefined;
  }

  protected fetchList(src: unknown): ListedValues | undefined {
    const table = this.fetchTable(src);
    const column = table?.getData().cols?.[0];
    if (!table || column === undefined) return undefined;
    return { column, values: table.getObjArray().map((row) => readName(row, column)) };
  }

  /** The text beside a bar, point or slice. Its tokens read the row first, then the story. */
  protected makeLabel(textId: unknown, row: PlainMap) {
    const text = textId ? this.processText(textId, row, this.model) : noText;
    return text === noText || text === "" ? undefined : asSvgText(text);
  }

  /**
   * The flow that decides the colour of the chart, such as "in" or "out". It is an expression, since it may depend on a
   * choice.
   */
  protected fetchMode() {
    const mode = this.readSource(this.config.mode);
    return Object(mode).length > 0 ? mode : "";
  }
}
