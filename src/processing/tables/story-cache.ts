import { storySettings } from "#core";

/**
 * Results of table operations, by what was asked. Only a runner that works a story out for every combination of its
 * variables asks the same again and again; it switches the memo on through the settings.
 */
export const storyCache = new Map<string, unknown>();

/** The result kept under these keys, or else a new one. Empty results are not worth keeping. */
export function cached<T>(keys: readonly unknown[], compute: () => T): T {
  if (!storySettings.configMap.isPermutations) return compute();
  const key = keys.join(".");
  const known = storyCache.get(key) as T | undefined;
  if (known) return known;
  const result = compute();
  storyCache.set(key, result);
  return result;
}
