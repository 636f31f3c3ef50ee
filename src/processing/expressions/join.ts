import type { Table } from "../contracts";
import { binops } from "./operators";
import { SharedLimit } from "./shared-limit";

export const tableJoinTypes = { INNER: "INNER", LEFT: "LEFT" } as const;

/**
 * "accounts.id==transactions.account": the tables are separate arguments, so only the columns and the operator are
 * used.
 */
const conditionForm = /^\w+\.(\w+)([=!]+)\w+\.(\w+)$/;

/** How many pairs of rows all joins of a story may compare, and how many rows they may return. */
const comparedPairs = new SharedLimit(1e8);
const joinedRows = new SharedLimit(5e5);

const isPresent = (value: unknown) => typeof value === "number" || Boolean(value);

const columnsOf = (table: Table) => table.getData().cols ?? [];

const valuesOf = (table: Table, column: string) =>
  Array.from({ length: table.size() }, (_, row) => table.getValue(row, column));

/**
 * Joins two tables: the result has a row for every pair of rows that fulfils the condition. If both have a column, the
 * left value is used unless it is empty. With "LEFT", the result also has left rows without a match.
 */
export function join(left: Table, right: Table, condition: string, joinType?: string): Table {
  const [, leftColumn, operator = "", rightColumn] = conditionForm.exec(condition) ?? [];
  if (leftColumn === undefined || rightColumn === undefined) return left;
  const isMatch = binops.get(operator);
  if (!isMatch) {
    const failure = "utils.join() - Error: failed to evaluate join expression";
    throw new Error(`${failure}. Error message: Unknown operator '${operator}'`);
  }
  const cols = [...new Set([...columnsOf(left), ...columnsOf(right)])];
  const leftValues = valuesOf(left, leftColumn);
  const rightValues = valuesOf(right, rightColumn);
  const pairs = leftValues.length * rightValues.length;
  if (!comparedPairs.allows(pairs)) throw new Error("utils.join() has too many rows to compare");
  comparedPairs.use(pairs);
  const rows: unknown[][] = [];
  leftValues.forEach((leftValue, leftRow) => {
    const leftCells = cols.map((column) => left.getValue(leftRow, column));
    let hasMatch = false;
    rightValues.forEach((rightValue, rightRow) => {
      if (!isMatch(leftValue, rightValue)) return;
      hasMatch = true;
      if (!joinedRows.allows(1)) throw new Error("utils.join() makes too many rows");
      joinedRows.use(1);
      rows.push(
        leftCells.map((cell, i) => (isPresent(cell) ? cell : right.getValue(rightRow, cols[i] ?? ""))),
      );
    });
    if (!hasMatch && joinType === tableJoinTypes.LEFT) {
      rows.push(leftCells.map((cell) => (isPresent(cell) ? cell : null)));
    }
  });
  return left.withData({ type: "PTable", cols, rows });
}
