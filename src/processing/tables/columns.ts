import { hasOwn, type PlainMap, storySettings } from "#core";
import type { FactTable } from "../contracts";

export type Row = unknown[];

/** The types of columns whose cells are read in a way of their own. All other cells are taken as they are stored. */
export const PTableTypes = ["PText", "PNumber", "PAmount"];

/** The text of a cell that holds one for each language; without one for the story's language, the first it has. */
function readText(cell: unknown) {
  if (typeof cell !== "object" || cell === null || Array.isArray(cell)) return cell;
  const { lang } = storySettings.configMap;
  return hasOwn(cell, lang) ? (cell as PlainMap)[lang] : Object.values(cell)[0];
}

/** The number at the start of a text; a text without one stays as it is. */
function readNumber(text: string) {
  const number = Number.parseFloat(text);
  return Number.isFinite(number) ? number : text;
}

/** The columns of a table: where each one stands and how its cells are read. Derived tables share those of their source. */
export class Columns {
  /** Of two columns with one name, the later answers. */
  readonly positions: Record<string, number> = Object.create(null);
  // Worked out beforehand, since every cell asks.
  private readonly holdsNumbers: boolean[];
  private readonly holdsTexts: boolean[];

  constructor(
    readonly names: readonly string[],
    types?: FactTable["attributesTypes"],
  ) {
    names.forEach((name, position) => {
      this.positions[name] = position;
    });
    this.holdsNumbers = names.map((_, i) => types?.[i] === "PNumber" || types?.[i] === "PAmount");
    this.holdsTexts = names.map((_, i) => types?.[i] === "PText");
  }

  /** The cell at a position, read by the type of its column; null where there is no position. */
  readCell(row: Row, position: number | undefined): unknown {
    if (position === undefined) return null;
    const cell = row[position];
    if (typeof cell === "string") return this.holdsNumbers[position] ? readNumber(cell) : cell;
    return typeof cell === "object" && this.holdsTexts[position] ? readText(cell) : cell;
  }

  /** The row with every cell read: the stored row itself where that changes nothing. */
  readRow(row: Row): Row {
    let result = row;
    for (let position = 0; position < this.names.length; position++) {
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
