import { logger, logLevels, type PlainMap } from "#core";
import type { FactTable } from "../contracts";
import { type CellReader, PTableTypes } from "./cells";
import { PDataSource } from "./data-source";
import { isRemembering, remembered } from "./story-cache";

export type Row = unknown[];

/** Rows that belong together, and the text of what they share. */
export interface TableGroup {
  table: PTable;
  groupedKey: string;
}

/** A fact table. It works on the rows of the fact itself: a cell that is written there shows up in the next reading. */
export class PTable extends PDataSource<FactTable> {
  name?: string;
  readonly attributesTypes: FactTable["attributesTypes"];
  /** Where each column stands; of two columns with one name, the later. */
  colMap: Record<string, number> = Object.create(null);
  /** How the cells of each column are read; nothing where they are taken as they are stored. */
  private readers: (CellReader | undefined)[] = [];

  constructor(data?: FactTable | null) {
    super({ cols: [], rows: [] });
    this.name = data?.name;
    this.attributesTypes = data?.attributesTypes;
    this.loadTable(data);
  }

  /** Data that is still to come, or has no columns, leaves the table as it is. */
  loadTable(data?: FactTable | null) {
    if (!data || data.future || !Array.isArray(data.cols)) return;
    this.data = data;
    this.colMap = Object.create(null);
    this.readers = data.cols.map((column, index) => {
      this.colMap[column] = index;
      return PTableTypes.get(data.attributesTypes?.[index]);
    });
  }

  /** Fills the table from maps: a column for every key that any of them has. */
  loadObjArray(objects?: readonly PlainMap[] | null) {
    if (!objects) return;
    const cols = [...new Set(objects.flatMap((object) => Object.keys(object)))];
    this.loadTable({ cols, rows: objects.map((object) => cols.map((column) => object[column])) });
  }

  size() {
    return this.rows.length;
  }

  getRowCount() {
    return this.rows.length;
  }

  getColIndex(column: string): number | undefined {
    return this.colMap[column];
  }

  getColAttrType(column: string) {
    return this.data.attributesTypes?.[this.cols.indexOf(column)];
  }

  /** One cell, read by the type of its column; null where there is none. */
  getValue(rowIndex: number, column: string): unknown {
    if (isTracing()) this.trace("getValue", rowIndex, column);
    const value = isRemembering()
      ? remembered(["getValue", this.name, rowIndex, column], () => this.readCell(rowIndex, column))
      : this.readCell(rowIndex, column);
    if (isTracing()) traceResult(value);
    return value;
  }

  /** The cells of a row, read by the types of their columns. */
  getRow(rowIndex: number) {
    const row = this.rows[rowIndex] ?? [];
    return this.readers.map((read, index) => (read ? read(row[index]) : row[index]));
  }

  /** The rows as maps from column to value. */
  getObjArray() {
    return this.rows.map((row) => this.readRow(row));
  }

  /** A row as a map from column to cell, as it is stored. */
  getRowAsObject(rowIndex: number): PlainMap | "" {
    const row = this.rows[rowIndex];
    return row ? Object.fromEntries(this.cols.map((column, index) => [column, row[index]])) : "";
  }

  /** The cells of a column as they are stored. */
  getColumn(column: string) {
    if (isTracing()) this.trace("getColumn", column);
    const index = this.colMap[column];
    return index === undefined ? null : this.rows.map((row) => row[index]);
  }

  /** Groups the rows by the value that an expression gives for each of them. */
  groupByExpression(expression: string): TableGroup[] {
    throw new Error(`Not built yet: ${expression}`);
  }

  override toString() {
    const { cols, rows, attributesTypes, type } = this.data;
    return JSON.stringify({ name: this.name, cols, rows, attributesTypes, type });
  }

  private get cols() {
    return this.data.cols ?? [];
  }

  private get rows() {
    return this.data.rows ?? [];
  }

  private readCell(rowIndex: number, column: string) {
    const index = this.colMap[column];
    const row = this.rows[rowIndex];
    if (index === undefined || !row) return null;
    const read = this.readers[index];
    return read ? read(row[index]) : row[index];
  }

  private readRow(row: Row): PlainMap {
    const map: PlainMap = {};
    this.cols.forEach((column, index) => {
      const read = this.readers[index];
      map[column] = read ? read(row[index]) : row[index];
    });
    return map;
  }

  private trace(operation: string, ...args: unknown[]) {
    logger.verbose(`Calling '${this.name}'.${operation}(${args.join(", ")})`);
  }
}

const isTracing = () => logger.mode <= logLevels.VERBOSE.value;

const traceResult = (result: unknown) => logger.verbose(`Result: ${result}`);
