import { isPlainMap, isUnsafeKey, type PlainMap } from "./own-entries";

const entriesOf = (source: unknown) =>
  typeof source === "object" && source !== null
    ? Object.entries(source).filter(([key, value]) => value !== undefined && !isUnsafeKey(key))
    : [];

/**
 * Merges sources into a target, later ones winning: maps key by key, while a list takes the place of an earlier one.
 * Everything else (a page element, an instance, a callback) is shared. An absent value never overwrites. Into `{}` it
 * makes a deep copy.
 */
export function deepMerge<T extends object>(target: T, ...sources: readonly unknown[]): T {
  const merged = target as PlainMap;
  for (const [key, value] of sources.flatMap(entriesOf)) {
    const present = merged[key];
    if (Array.isArray(value)) merged[key] = deepMerge([], value);
    else if (isPlainMap(value)) merged[key] = deepMerge(isPlainMap(present) ? present : {}, value);
    else merged[key] = value;
  }
  return target;
}

/**
 * Lays configuration layers over a target: defaults, then the catalog's, the project's, the block's. Maps merge key
 * by key; a list replaces the earlier one whole, so that a layer can shorten it; null leaves what is there.
 */
export function mergeLayers<T extends object>(
  target: T | null | undefined,
  ...layers: readonly unknown[]
): T {
  const merged = (target ?? {}) as PlainMap;
  for (const [key, value] of layers.flatMap(entriesOf)) {
    const present = merged[key];
    if (Array.isArray(value)) merged[key] = [...value];
    else if (value === null) merged[key] = present ?? {};
    else if (isPlainMap(value)) merged[key] = mergeLayers(isPlainMap(present) ? present : {}, value);
    else merged[key] = value;
  }
  return merged as T;
}
