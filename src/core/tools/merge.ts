import { isPlainMap, isUnsafeKey, type PlainMap } from "./own-entries";

const entriesOf = (source: unknown) =>
  typeof source === "object" && source !== null
    ? Object.entries(source).filter(([key, value]) => value !== undefined && !isUnsafeKey(key))
    : [];

/**
 * Merges sources into a target. Later sources override earlier ones: maps are merged key by key, lists are replaced.
 * Page elements, class instances and functions are not copied. Undefined values are ignored. With `{}` as target, the
 * result is a deep copy.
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
 * Merges layers of configuration into a target: defaults, then those of the catalog, the project, the block. Maps are
 * merged key by key, lists are replaced, so that a layer can shorten them. Null changes nothing.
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
