import { isPlainMap, storySettings } from "#core";
import type { FactTable } from "../contracts";

/**
 * Changes a cell of a fact. In a cell with a text for each language, only the text in the story's language changes.
 * Call `forgetValues` of the story's model before the story is drawn again.
 */
export function writeCell(
  { cols = [], rows = [] }: FactTable,
  rowIndex: number,
  column: string,
  value: unknown,
) {
  const position = cols.lastIndexOf(column);
  const row = rows[rowIndex];
  if (position < 0 || !row) return;
  const cell = row[position];
  row[position] = isPlainMap(cell) ? { ...cell, [storySettings.configMap.lang]: value } : value;
}
