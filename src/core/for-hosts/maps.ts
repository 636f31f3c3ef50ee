import { hasOwn, isPlainMap, type PlainMap } from "../tools/own-entries";

/**
 * Merges two maps. With `overrideDefinedVals` false, only entries that are absent or null in the first map are
 * replaced.
 */
export function overrideObjectProperties(
  base?: PlainMap,
  override?: PlainMap | null,
  overrideDefinedVals = true,
) {
  const kept = overrideDefinedVals ? [] : Object.entries(base ?? {}).filter(([, value]) => value != null);
  return { ...base, ...override, ...Object.fromEntries(kept) };
}

export const hasItem = (map: unknown, key: string, nullable?: boolean) =>
  typeof map === "object" &&
  key !== "" &&
  hasOwn(map, key) &&
  (nullable === true || (map as PlainMap)[key] != null);

/** Does the map have a value at this path of keys? */
export function exists(map: unknown, ...keys: string[]) {
  let value = map;
  return keys.every((key) => {
    if (!value || !hasOwn(value, key)) return false;
    value = (value as PlainMap)[key];
    return true;
  });
}

/** Removes undefined and null entries from a map, at any depth. Lists are not changed. */
export const removeInvalids = (map?: PlainMap | null): PlainMap =>
  Object.fromEntries(
    Object.entries(map ?? {})
      .filter(([, value]) => value != null)
      .map(([key, value]) => [key, isPlainMap(value) ? removeInvalids(value) : value]),
  );
