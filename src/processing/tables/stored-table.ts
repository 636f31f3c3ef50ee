import { isPlainMap, logger, type PlainMap, readOwn } from "#core";
import type { FactTable } from "../contracts";
import { Columns, type Row } from "./columns";
import { NamedData } from "./named-data";
import { cached } from "./story-cache";

/** A call of a method. It is the name of the resulting table, and the key of the cached result. */
export type Call = readonly [operation: string, ...args: unknown[]];

/** Logs a result and returns it. */
export function traceResult<T>(result: T) {
  if (logger.prints("VERBOSE")) logger.verbose(`Result: ${result}`);
  return result;
}

/** The valid rows of a table. Throws if it has entries, but none of them is a row. */
function findRows<Found>(entries: unknown, isRow: (entry: unknown) => entry is Found): Found[] {
  if (Array.isArray(entries)) {
    if (entries.every(isRow)) return entries;
    const rows = entries.filter(isRow);
    if (rows.length > 0 || !entries.some(Boolean)) return rows;
  }
  throw new Error("The rows of a table can't be read");
}

/** The rows of a fact, and the methods to read them. The rows are not copied, so changes of the fact are seen here. */
export class StoredTable extends NamedData<FactTable> {
  name?: string;
  readonly attributesTypes: FactTable["attributesTypes"];
  protected columns = new Columns([]);
  /** The latest slow call, and its result. */
  private latest?: { call: Call; result: unknown };

  constructor(data?: FactTable | null, columns?: Columns) {
    super({ cols: [], rows: [] });
    this.name = data?.name;
    this.attributesTypes = data?.attributesTypes;
    this.loadTable(data, columns);
  }

  /** Ignores data that is still loading or has no columns. */
  loadTable(data?: FactTable | null, columns?: Columns) {
    if (!data?.cols || data.future) return;
    const { cols } = data;
    if (!Array.isArray(cols)) throw new Error("The columns of a table can't be read");
    const rows = findRows(data.rows ?? [], Array.isArray);
    this.data = rows === data.rows ? data : { ...data, rows };
    this.columns = columns ?? new Columns(cols, data.attributesTypes);
    this.latest = undefined;
  }

  /** Fills the table from maps. It gets a column for every key in any of them. */
  loadObjArray(objects?: readonly PlainMap[] | null) {
    if (!objects) return;
    const rows = findRows(objects, isPlainMap);
    const cols = [...new Set(rows.flatMap((row) => Object.keys(row)))];
    this.loadTable({ cols, rows: rows.map((row) => cols.map((column) => readOwn(row, column))) });
  }

  /** Column name to position. */
  get colMap() {
    return this.columns.positions;
  }

  getColIndex(column: string): number | undefined {
    return this.colMap[column];
  }

  /** If two columns have the same name, this is the type of the first. */
  getColAttrType(column: string) {
    return this.data.attributesTypes?.[this.columns.names.indexOf(column)];
  }

  size() {
    return this.rows.length;
  }

  getRowCount() {
    return this.rows.length;
  }

  /** One cell, read by the type of its column; null if there is none. */
  getValue(rowIndex: number, column: string): unknown {
    const call = this.traceCall("getValue", rowIndex, column);
    return traceResult(
      this.remember(call, () => {
        const row = this.rows[rowIndex];
        return row ? this.columns.readCell(row, this.colMap[column]) : null;
      }),
    );
  }

  /** The cells of a row, read by the types of their columns. */
  getRow(rowIndex: number) {
    return this.columns.readRow(this.rows[rowIndex] ?? []);
  }

  /** The rows as maps from column to value, read by the types of the columns. */
  getObjArray() {
    return this.rows.map((row) => this.columns.readAsMap(row));
  }

  /** A row as a map from column to cell, as it is stored. */
  getRowAsObject(rowIndex: number): PlainMap | "" {
    const row = this.rows[rowIndex];
    return row
      ? Object.fromEntries(this.columns.names.map((column, position) => [column, row[position]]))
      : "";
  }

  /** The cells of a column, as they are stored. */
  getColumn(column: string) {
    this.traceCall("getColumn", column);
    const position = this.colMap[column];
    return position === undefined ? null : this.rows.map((row) => row[position]);
  }

  override toString() {
    const { cols, rows, attributesTypes, type } = this.data;
    return JSON.stringify({ name: this.name, cols, rows, attributesTypes, type });
  }

  protected get rows(): Row[] {
    return this.data.rows ?? [];
  }

  /**
   * The texts of a story often make the same call, and a table exists until a fact or a choice of the customer changes.
   */
  protected remember<T>(call: Call, compute: () => T): T {
    const { latest } = this;
    if (latest && call.every((part, i) => part === latest.call[i])) return latest.result as T;
    const [operation, ...args] = call;
    const result = this.name === undefined ? compute() : cached([operation, this.name, ...args], compute);
    this.latest = { call, result };
    return result;
  }

  /** Logs a call and returns it. */
  protected traceCall(...call: Call): Call {
    if (logger.prints("VERBOSE")) {
      const [operation, ...args] = call;
      logger.verbose(`Calling '${this.name}'.${operation}(${args.join(", ")})`);
    }
    return call;
  }
}
