import type { PlainMap } from "#core";
import type { FactTable } from "../contracts";
import { leadingNumber } from "../expressions/numbers";
import { readText } from "../expressions/operators";

export type Row = unknown[];

/** The types of columns whose cells are read in a way of their own. All other cells are taken as they are stored. */
export const columnTypes = ["PText", "PNumber", "PAmount"];

/** The digits of an account or card: as a number they would change. */
const digitsThatCount = /^\s*\d{16}/;

/** The number at the start of a text; a text without one stays as it is. */
function readNumber(cell: unknown) {
  if (typeof cell !== "string" || digitsThatCount.test(cell)) return cell;
  const number = leadingNumber(cell);
  return Number.isFinite(number) ? number : cell;
}

type Read = (cell: unknown) => unknown;

const readers = new Map<string | null | undefined, Read>([
  ["PText", readText],
  ["PNumber", readNumber],
  ["PAmount", readNumber],
]);

/** The columns of a table: the position of each and how its cells are read. Derived tables share those of their source. */
export class Columns {
  /** Of two columns with one name, the later answers. */
  readonly positions: Record<string, number> = Object.create(null);
  /** By position; most columns have none, and their cells are what is stored. */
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
    // A stored number is one in every column.
    if (typeof cell === "number") return cell;
    const read = this.readers[position];
    return read ? read(cell) : cell;
  }

  /** The amount in a cell: of a text the number with which it begins. An empty cell counts as 0, unless told otherwise. */
  readAmount(row: Row, position: number | undefined, empty = 0) {
    const cell = this.readCell(row, position);
    if (typeof cell === "number") return cell;
    if (cell == null || cell === "") return empty;
    return typeof cell === "string" ? leadingNumber(cell) : Number(cell);
  }

  /** The row with every cell read: the stored row itself where that changes nothing. */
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
