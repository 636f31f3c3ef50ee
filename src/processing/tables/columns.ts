import type { PlainMap } from "#core";
import type { FactTable } from "../contracts";
import { leadingNumber, numberInOwnCurrency, writtenCurrency } from "../expressions/numbers";
import { readText } from "../expressions/operators";

export type Row = unknown[];

/** The types of columns whose cells are converted. Cells of all other columns are used as they are stored. */
export const columnTypes = ["PText", "PNumber", "PAmount"];

/** The number of an account or card: as a JavaScript number its last digits would change. */
const accountDigits = /^\s*\d{16}/;

/** The number at the start of a text. A text without one is returned unchanged, and so is "$51.00", to keep its sign. */
function readNumber(cell: unknown) {
  if (typeof cell !== "string" || accountDigits.test(cell) || writtenCurrency(cell)) return cell;
  const number = leadingNumber(cell);
  return Number.isFinite(number) ? number : cell;
}

type Read = (cell: unknown) => unknown;

const readers = new Map<string | null | undefined, Read>([
  ["PText", readText],
  ["PNumber", readNumber],
  ["PAmount", readNumber],
]);

/**
 * The columns of a table: the position of each, and how its cells are read. Tables that are made from this one share
 * them.
 */
export class Columns {
  /** If two columns have the same name, the later one is used. */
  readonly positions: Record<string, number> = Object.create(null);
  /** By position. Most columns have none: their cells are used as they are stored. */
  private readonly readers: (Read | undefined)[];
  private readonly readPositions: number[];

  constructor(
    readonly names: readonly string[],
    types?: FactTable["attributesTypes"],
  ) {
    names.forEach((name, position) => {
      this.positions[name] = position;
    });
    this.readers = names.map((_, i) => readers.get(types?.[i]));
    this.readPositions = [...this.readers.keys()].filter((position) => this.readers[position]);
  }

  /** The cell at a position, read by the type of its column; null where there is no position. */
  readCell(row: Row, position: number | undefined): unknown {
    if (position === undefined) return null;
    const cell = row[position];
    // Numbers are never converted.
    if (typeof cell === "number") return cell;
    const read = this.readers[position];
    return read ? read(cell) : cell;
  }

  /** The amount in a cell, or the number at the start of its text. An empty cell counts as 0, or as `empty`. */
  readAmount(row: Row, position: number | undefined, empty = 0) {
    const cell = this.readCell(row, position);
    if (typeof cell === "number") return cell;
    if (cell == null || cell === "") return empty;
    return typeof cell === "string" ? numberInOwnCurrency(cell) : Number(cell);
  }

  /** The row with every cell read. If that changes nothing, it is the stored row itself. */
  readRow(row: Row): Row {
    let result = row;
    for (const position of this.readPositions) {
      const value = this.readCell(row, position);
      if (value === row[position]) continue;
      if (result === row) result = [...row];
      result[position] = value;
    }
    return result;
  }

  readAsMap(row: Row): PlainMap {
    const map: PlainMap = {};
    this.names.forEach((name, position) => {
      map[name] = this.readCell(row, position);
    });
    return map;
  }
}
