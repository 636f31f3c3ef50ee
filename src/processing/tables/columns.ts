import { hasOwn, type PlainMap, storySettings } from "#core";
import type { FactTable } from "../contracts";

export type Row = unknown[];

/** The types of columns whose cells are read in a way of their own. Cells of all others are taken as they are stored. */
export const PTableTypes = ["PText", "PNumber", "PAmount"];

/** The text of a cell that holds one for each language; without one for the story's language, the first it has. */
export function readText(cell: unknown) {
  if (typeof cell !== "object" || cell === null || Array.isArray(cell)) return cell;
  const { lang } = storySettings.configMap;
  return hasOwn(cell, lang) ? (cell as PlainMap)[lang] : Object.values(cell)[0];
}

/** The number at the start of a text; a cell without one stays as it is. */
function readNumber(cell: unknown) {
  if (typeof cell !== "string") return cell;
  const number = Number.parseFloat(cell);
  return Number.isFinite(number) ? number : cell;
}

// A switch, not a table of functions: this runs for every cell, and only calls that are known beforehand are fast.
function readAs(type: unknown, cell: unknown) {
  switch (type) {
    case "PText":
      return readText(cell);
    case "PNumber":
    case "PAmount":
      return readNumber(cell);
    default:
      return cell;
  }
}

/** The columns of a table: where each one stands and how its cells are read. Derived tables share those of their source. */
export class Columns {
  /** Of two columns with one name, the later answers. */
  readonly positions: Record<string, number> = Object.create(null);

  constructor(
    readonly names: readonly string[],
    readonly types: FactTable["attributesTypes"] = [],
  ) {
    names.forEach((name, position) => {
      this.positions[name] = position;
    });
  }

  /** The cell at a position, read by its column's type; null where there is no position. */
  readCell(row: Row, position: number | undefined): unknown {
    if (position === undefined) return null;
    const cell = row[position];
    return typeof cell === "number" ? cell : readAs(this.types?.[position], cell);
  }

  /** The row with every cell read by its type: the stored row itself where that changes nothing. */
  readRow(row: Row): Row {
    let result = row;
    for (let position = 0; position < this.names.length; position++) {
      const cell = row[position];
      if (typeof cell === "number") continue;
      const value = readAs(this.types?.[position], cell);
      if (value === cell) continue;
      if (result === row) result = [...row];
      result[position] = value;
    }
    return result;
  }

  readAsMap(row: Row): PlainMap {
    const map: PlainMap = {};
    this.names.forEach((name, position) => {
      map[name] = readAs(this.types?.[position], row[position]);
    });
    return map;
  }
}
