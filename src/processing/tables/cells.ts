import { hasOwn, type PlainMap, storySettings } from "#core";

export type CellReader = (cell: unknown) => unknown;

/** The text of a cell that holds one text per language; without one for the story's language, the first it has. */
export const getTextByLanguage: CellReader = (cell) => {
  if (typeof cell !== "object" || cell === null || Array.isArray(cell)) return cell;
  const { lang } = storySettings.configMap;
  return hasOwn(cell, lang) ? (cell as PlainMap)[lang] : Object.values(cell)[0];
};

/** The number at the start of a text; a cell without one stays as it is. */
export const getNumberValue: CellReader = (cell) => {
  if (typeof cell !== "string") return cell;
  const number = Number.parseFloat(cell);
  return Number.isFinite(number) ? number : cell;
};

/** How the cells of a column are read, by the column's type. Cells of any other type are taken as they are stored. */
export const PTableTypes: ReadonlyMap<unknown, CellReader> = new Map([
  ["PText", getTextByLanguage],
  ["PNumber", getNumberValue],
  ["PAmount", getNumberValue],
]);
