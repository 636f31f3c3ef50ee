import { logger, stripSpecialChars, withoutZone } from "#core";
import type { DataSource, FactTable } from "../contracts";
import { Expression } from "../expressions/expression";
import { readAmount } from "../expressions/numbers";
import { isEqual, looselyEqual, toText } from "../expressions/operators";
import type { Row } from "./columns";
import { aggregateRows } from "./grouping";
import { allowedNames } from "./named-data";
import {
  beginAfterGap,
  byDifference,
  byOrder,
  type Compare,
  isDescending,
  leadingWholeNumber,
  sortKey,
  sortRows,
  timeOf,
} from "./sorting";
import { type Call, StoredTable, traceResult } from "./stored-table";

/** The rows with the same value, and this value as a text. */
export interface TableGroup {
  table: TypedTable;
  groupedKey: string;
}

type Names = string | readonly string[];

/** Every row is read once for each name, so a long list would block the page. */
const maxNames = 1000;

function toList(names: Names) {
  const list = typeof names === "string" ? [names] : names;
  if (list.length > maxNames) throw new Error(`No table has ${list.length} columns`);
  return list;
}

/** Does a cell equal the value, or one of the values of a list? */
function matcher(values: unknown) {
  if (Array.isArray(values)) return (cell: unknown) => values.some((value) => isEqual(cell, value));
  // Comparing two texts with `===` is much faster, and has the same result.
  return (cell: unknown) =>
    typeof cell === "string" && typeof values === "string" ? cell === values : isEqual(cell, values);
}

/** The start of the day that is this many days later. */
function startOfDay(time: number, days: number) {
  const date = new Date(time);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days).getTime();
}

/** Methods that stories and scripts also call in lower case. */
const alsoInLowerCase =
  "getRowCount getRow getRowAsObject getColumn getValue getFirstRows getLastRows groupBy sortByDate sortByMonth " +
  "sortBy selectColumns";

const tableNames = allowedNames(
  "data name colMap attributesTypes getType getData get getChild getColIndex getColAttrType size getObjArray " +
    "toString filter filterIn filterOut specialFilter filterByNumber filterbynumber filterByDays groupByExpression " +
    `max min addComputedCol sum avg first last abs mod floor ${alsoInLowerCase} ${alsoInLowerCase.toLowerCase()}`,
);

/** A fact table with the methods that stories call. None changes the table: each returns a new table or a value. */
export class TypedTable extends StoredTable {
  /** Does a row of a sorted table have a value to sort by? */
  private hasSortValue = (_row: Row) => true;

  getFirstRows(count: number) {
    if (!(this.rows.length > count)) return this;
    return this.derive(["getFirstRows", count], this.rows.slice(0, count));
  }

  /** A count below zero leaves out that many rows at the start. */
  getLastRows(count: number) {
    const call = this.traceCall("getLastRows", count);
    if (!(this.rows.length > count)) return this;
    return this.derive(call, this.rows.slice(count < 0 ? -count : this.rows.length - count));
  }

  /** The rows with this value in the column; all rows if the value is empty or "all". */
  filter(column: string, value: unknown): TypedTable {
    const call = this.traceCall("filter", column, value);
    if (!value || looselyEqual(value, "all")) return this;
    return this.remember(call, () => this.select(call, column, matcher(value)));
  }

  filterIn(column: string, values: unknown) {
    return this.specialFilter(column, values, "In");
  }

  filterOut(column: string, values: unknown) {
    return this.specialFilter(column, values, "Out");
  }

  /** The rows with one of the values; with the kind "Out", all others. */
  specialFilter(column: string, values: unknown, kind: string): TypedTable {
    const call = this.traceCall(`filter${kind}`, column, values);
    if (!values) return this;
    const matches = matcher(values);
    return this.select(call, column, kind === "Out" ? (cell) => !matches(cell) : matches);
  }

  /** Compares numbers for equality only; with an operator the result is `undefined`. */
  filterByNumber(column: string, value: unknown, operator?: unknown) {
    return operator == null ? this.filter(column, value) : undefined;
  }

  /** The rows dated from one day to another, counted from the current date: -30 and 0 are the last 31 days. */
  filterByDays(column: string, currentDate: unknown, from?: unknown, to?: unknown) {
    const today = typeof currentDate === "string" ? withoutZone(currentDate) : currentDate;
    const call = this.traceCall("filterByDays", column, today, from, to);
    const start = startOfDay(timeOf(today), Number(from ?? 0));
    const end = startOfDay(timeOf(today), Number(to ?? 0) + 1);
    return this.select(call, column, (cell) => {
      const time = timeOf(cell);
      return start <= time && time < end;
    });
  }

  /** One row for each combination of the keys, with what the aggregator computes from the value column. */
  groupBy(keys: Names, valueColumn: string, aggregator?: string) {
    const call = this.traceCall("groupBy", keys, valueColumn, aggregator);
    return this.remember(call, () => {
      const positions = toList(keys).map((key) => this.findColumn(key));
      const rows = aggregateRows(
        this.rows,
        this.columns,
        positions,
        this.findColumn(valueColumn),
        aggregator,
      );
      return this.deriveColumns(call, [...toList(keys), valueColumn], rows);
    });
  }

  /**
   * Groups by the value of an expression for each row. Whole numbers come first, in ascending order, so that months are
   * in order.
   */
  groupByExpression(expression: string): TableGroup[] {
    const call = this.traceCall("groupByExpression", expression);
    const groups: Record<string, Row[]> = Object.create(null);
    this.evaluateRows(
      expression,
      `groupByExpression(${expression}) Error: Failed to evaluate`,
      (row, value) => {
        const key = toText(value);
        groups[key] ??= [];
        groups[key].push(row);
      },
    );
    return Object.entries(groups).map(([groupedKey, rows]) => ({
      table: this.derive(call, rows),
      groupedKey,
    }));
  }

  sortByDate(columns: Names, direction?: string) {
    const call = this.traceCall("sortByDate", columns, direction);
    return this.sort(call, columns, timeOf, byDifference, direction);
  }

  /** Sorts by the numbers of months. Across the turn of a year, November comes before January. */
  sortByMonth(columns: Names, direction?: string) {
    const call = this.traceCall("sortByMonth", columns, direction);
    return this.remember(call, () => {
      const [column = ""] = toList(columns);
      const position = this.getColIndex(column);
      const monthOf = (row: Row) => leadingWholeNumber(this.columns.readCell(row, position));
      const sorted = this.sort(call, column, leadingWholeNumber, byDifference);
      const withoutMonth = sorted.rows.filter((row) => !sorted.hasSortValue(row));
      const months = beginAfterGap(sorted.rows.filter(sorted.hasSortValue), monthOf);
      return sorted.derive(call, [...(isDescending(direction) ? months.reverse() : months), ...withoutMonth]);
    });
  }

  sortBy(columns: Names, direction?: string) {
    const call = this.traceCall("sortBy", columns, direction);
    return this.remember(call, () => this.sort(call, columns, sortKey, byOrder, direction));
  }

  /** Groups copies of the rows by a text that the callback gives for each; `encValue` is that text as an id. */
  getAsGroupedTable(textOf: (row: Row) => string) {
    this.traceCall("getAsGroupedTable");
    const groups = new Map<string, { encValue: string; value: string; rows: Row[] }>();
    for (const row of this.rows) {
      const value = textOf(row).trim();
      const group = groups.get(value) ?? { encValue: stripSpecialChars(value), value, rows: [] };
      group.rows.push([...row]);
      groups.set(value, group);
    }
    return traceResult([...groups.values()]);
  }

  /** A table of the one row with the greatest amount or the latest date; if there are several, the first. */
  max(column: string) {
    this.traceCall("max", column);
    return traceResult(this.extremum(column, (greatest, value) => greatest < value, "max"));
  }

  /** A table of the one row with the least amount or the earliest date; if there are several, the first. */
  min(column: string) {
    this.traceCall("min", column);
    return traceResult(this.extremum(column, (least, value) => least > value, "min"));
  }

  extremum(column: string, isReplaced: (candidate: number, value: number) => boolean, operation: string) {
    const position = this.findColumn(column);
    const { columns } = this;
    const readValue = (row: Row) => {
      const cell = columns.readCell(row, position);
      // The chosen row keeps its currency, so "€45.00" counts as 45 here.
      return timeOf(cell) || columns.readAmount(row, position, Number.NaN) || readAmount(cell);
    };
    // Rows without a value are only used if no row has one.
    let result = this.rows.find((row) => !Number.isNaN(readValue(row))) ?? this.rows[0];
    if (!result) return this;
    for (const row of this.rows) if (isReplaced(readValue(result), readValue(row))) result = row;
    return this.derive([operation, column, operation], [result]);
  }

  /** The table with one more column, computed by an expression for each row. */
  addComputedCol(column: string, expression: string) {
    const { names } = this.columns;
    const rows: Row[] = [];
    this.evaluateRows(
      expression,
      `addComputedCol(${column}, ${expression}) Error: Failed to valuate`,
      (row, value) => {
        const longer = row.slice(0, names.length);
        longer[names.length] = value;
        rows.push(longer);
      },
    );
    return this.deriveColumns(
      ["addComputedCol", column, expression],
      [...names, column],
      rows,
      this.data.attributesTypes?.slice(0, names.length),
    );
  }

  /**
   * Reduces the values of a column to one value. It starts with 0 by default, but an empty table then gives an empty
   * map.
   */
  map<T>(column: string, step: (accumulated: T, value: unknown) => T, start?: T): T {
    if (this.rows.length === 0) return start ?? ({} as T);
    const position = this.findColumn(column);
    const { columns } = this;
    let accumulated = start || (0 as T);
    for (const row of this.rows) accumulated = step(accumulated, columns.readCell(row, position));
    return accumulated;
  }

  sum(column: string) {
    this.traceCall("sum", column);
    const position = this.findColumn(column);
    const { columns } = this;
    let total = 0;
    for (const row of this.rows) total += columns.readAmount(row, position);
    return traceResult(total);
  }

  avg(column: string) {
    this.traceCall("avg", column);
    return traceResult(this.rows.length > 0 ? this.sum(column) / this.rows.length : 0);
  }

  /**
   * The value of the first row in a column, or the whole row as a map. An empty table gives itself, or an empty map as
   * its row. See `isAbsent`.
   */
  first(column?: string) {
    this.traceCall("first", column);
    if (this.rows.length > 0) return traceResult(this.pick(this.rows, column));
    return traceResult(column ? this : {});
  }

  /**
   * The value of the last row in a column, or the whole row as a map. For an empty table, the last month and amount are
   * 0.
   */
  last(column?: string) {
    this.traceCall("last", column);
    if (this.rows.length > 0) return traceResult(this.pick([...this.rows].reverse(), column));
    return traceResult(column === "month" || column === "amount" ? 0 : null);
  }

  abs(column: string) {
    return this.change(["abs", column], column, Math.abs);
  }

  mod(column: string, divisor: number) {
    return this.change(["mod", [column, divisor]], column, (value) => value % divisor);
  }

  /** Rounds the values towards zero, to a multiple of the step. */
  floor(column: string, step: number) {
    return this.change(["floor", [column, step]], column, (value) => value - (value % step));
  }

  /** A table with only the named columns; `undefined` for an empty list. */
  selectColumns(names?: Names | null) {
    if (!names?.length) return undefined;
    const columns = toList(names).filter((name) => name);
    const positions = columns.map((name) => this.findColumn(name));
    const rows = this.rows.map((row) => positions.map((position) => this.columns.readCell(row, position)));
    return this.deriveColumns(["selectColumns", names], columns, rows);
  }

  /** Makes a table of other data, for functions whose result is a table. */
  withData(data: FactTable) {
    return new TypedTable(data);
  }

  protected override get allowedMembers() {
    return tableNames;
  }

  /** The position of a column. A table without columns is still loading, so a missing column is not logged. */
  private findColumn(name: string) {
    const position = this.colMap[name];
    if (position === undefined && this.columns.names.length > 0) {
      logger.debug(`The table '${this.name}' has no column '${name}'`);
    }
    return position;
  }

  /** Reads the first of these rows. Of a sorted table, rows without a value are only read if no row has one. */
  private pick(rows: readonly Row[], column?: string) {
    const row = rows.find(this.hasSortValue) ?? rows[0] ?? [];
    return column ? this.columns.readCell(row, this.colMap[column]) : this.columns.readAsMap(row);
  }

  /** The rows, sorted by the keys of their cells in these columns. */
  private sort(
    call: Call,
    names: Names,
    keyOf: (cell: unknown) => unknown,
    compare: Compare,
    order?: string,
  ) {
    const positions = toList(names).map((name) => this.findColumn(name));
    const keysOf = (row: Row) => positions.map((position) => keyOf(this.columns.readCell(row, position)));
    const rows = sortRows(this.rows, keysOf, compare, order);
    const cellOf = (row: Row = []) => this.columns.readCell(row, positions[0]);
    // Payments without a date are pending, and thus the latest.
    if (isDescending(order) && !Number.isNaN(timeOf(cellOf(rows[0]))))
      rows.sort((one, other) => Number(!cellOf(other)) - Number(!cellOf(one)));
    const sorted = this.derive(call, rows);
    sorted.hasSortValue = (row) => !Number.isNaN(keyOf(cellOf(row)));
    return sorted;
  }

  /** Evaluates an expression for each row. It can use the columns, but no facts or variables of the story. */
  private evaluateRows(text: string, failure: string, use: (row: Row, value: unknown) => void) {
    const expression = new Expression(text);
    let current: Row = [];
    const columns: DataSource = { get: (name) => this.columns.readCell(current, this.colMap[name]) };
    this.rows.forEach((row, index) => {
      current = row;
      let value: unknown;
      try {
        value = expression.eval(columns);
      } catch {
        logger.error(`${this.name}'.${failure} row ${index}, ignoring row`);
        return;
      }
      use(row, value);
    });
  }

  /** The rows whose cell in the column passes, with all their cells read. */
  private select(call: Call, column: string, passes: (cell: unknown) => boolean) {
    const position = this.findColumn(column);
    const { columns } = this;
    const rows: Row[] = [];
    for (const row of this.rows) if (passes(columns.readCell(row, position))) rows.push(columns.readRow(row));
    return this.derive(call, rows);
  }

  private change(call: Call, column: string, calculate: (value: number) => number) {
    this.traceCall(call[0], column);
    const position = this.findColumn(column);
    const rows = this.rows.map((row) => {
      const values = this.columns.readRow(row);
      if (position === undefined) return values;
      const changed = [...values];
      changed[position] = calculate(this.columns.readAmount(row, position));
      return changed;
    });
    return this.derive(call, rows);
  }

  /** A table of rows with the same columns. */
  private derive(call: Call, rows: Row[]) {
    const table = new TypedTable({ ...this.data, name: this.nameResult(call), rows }, this.columns);
    table.hasSortValue = this.hasSortValue;
    return table;
  }

  /** A table with other columns. Without types, they have those of the columns with the same names. */
  private deriveColumns(
    call: Call,
    cols: string[],
    rows: Row[],
    attributesTypes = cols.map((column) => this.getColAttrType(column) ?? null),
  ) {
    return new TypedTable({ name: this.nameResult(call), type: this.data.type, cols, rows, attributesTypes });
  }

  private nameResult([operation, ...args]: Call) {
    return this.name && `${this.name}.${operation}(${args.join(", ")})`;
  }
}

const operations = TypedTable.prototype as TypedTable & Record<string, unknown>;
for (const name of alsoInLowerCase.split(" ")) operations[name.toLowerCase()] = operations[name];
operations.getasgroupedTable = operations.getAsGroupedTable;
// In lower case this method ignores the operator.
operations.filterbynumber = operations.filter;
