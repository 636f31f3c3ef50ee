import { isPlainMap, storySettings } from "#core";
import type { FactTable } from "../contracts";

/**
 * Writes into a fact, for every table that is built on it. A cell with a text for each language gets the new one for
 * the story's language. Let the story's model forget its values before the story is drawn again.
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
