import { storySettings } from "#core";

/**
 * Results of table operations, by their calls. Only tools that compute a story for every combination of its variables
 * need this cache. They switch it on with the setting `isPermutations`.
 */
export const storyCache = new Map<string, unknown>();

/** The cached result for these keys, or a new one. Empty results are not cached. */
export function cached<T>(keys: readonly unknown[], compute: () => T): T {
  if (!storySettings.configMap.isPermutations) return compute();
  const key = keys.join(".");
  const known = storyCache.get(key) as T | undefined;
  if (known) return known;
  const result = compute();
  storyCache.set(key, result);
  return result;
}
