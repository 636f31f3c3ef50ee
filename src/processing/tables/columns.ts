import { hasOwn, type PlainMap, storySettings } from "#core";
import type { FactTable } from "../contracts";

export type Row = unknown[];
type CellReader = (cell: unknown) => unknown;

/** The text of a cell that holds one for each language; without one for the story's language, the first it has. */
export const readText: CellReader = (cell) => {
  if (typeof cell !== "object" || cell === null || Array.isArray(cell)) return cell;
  const { lang } = storySettings.configMap;
  return hasOwn(cell, lang) ? (cell as PlainMap)[lang] : Object.values(cell)[0];
};

/** The number at the start of a text; a cell without one stays as it is. */
const readNumber: CellReader = (cell) => {
  if (typeof cell !== "string") return cell;
  const number = Number.parseFloat(cell);
  return Number.isFinite(number) ? number : cell;
};

/** How cells are read, by the type of their column. Cells of any other column are taken as they are stored. */
export const PTableTypes: ReadonlyMap<unknown, CellReader> = new Map([
  ["PText", readText],
  ["PNumber", readNumber],
  ["PAmount", readNumber],
]);

/** The columns of a table: where each one stands and how its cells are read. Derived tables share those of their source. */
export class Columns {
  /** Of two columns with one name, the later answers. */
  readonly positions: Record<string, number> = Object.create(null);
  private readonly readers: (CellReader | undefined)[];

  constructor(
    readonly names: readonly string[],
    types?: FactTable["attributesTypes"],
  ) {
    this.readers = names.map((name, position) => {
      this.positions[name] = position;
      return PTableTypes.get(types?.[position]);
    });
  }

  /** Reads the cell of one column from any row; null when there is no such column. */
  cellReader(name: string): (row: Row) => unknown {
    const position = this.positions[name];
    if (position === undefined) return () => null;
    const read = this.readers[position];
    return read ? (row) => read(row[position]) : (row) => row[position];
  }

  readCell(row: Row, name: string): unknown {
    const position = this.positions[name];
    if (position === undefined) return null;
    const read = this.readers[position];
    return read ? read(row[position]) : row[position];
  }

  /** The row with every cell read by its type: the stored row itself where that changes nothing. */
  read(row: Row): Row {
    let result = row;
    for (let position = 0; position < this.readers.length; position++) {
      const read = this.readers[position];
      if (!read) continue;
      const cell = row[position];
      const value = read(cell);
      if (value === cell) continue;
      if (result === row) result = [...row];
      result[position] = value;
    }
    return result;
  }

  readAsMap(row: Row): PlainMap {
    const map: PlainMap = {};
    this.names.forEach((name, position) => {
      const read = this.readers[position];
      map[name] = read ? read(row[position]) : row[position];
    });
    return map;
  }
}
