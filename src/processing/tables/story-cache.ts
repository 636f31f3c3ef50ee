import { storySettings } from "#core";

/**
 * Results of table operations, by what was asked. Only a runner that works a story out for every combination of its
 * variables asks the same again and again; it switches the memo on through the settings.
 */
export const storyCache = new Map<string, unknown>();

/** The result kept for a question, or else worked out now. Empty results are not worth keeping. */
export function remembered<T>(question: readonly unknown[], workOut: () => T): T {
  if (!storySettings.configMap.isPermutations) return workOut();
  const key = question.join(".");
  const known = storyCache.get(key) as T | undefined;
  if (known) return known;
  const result = workOut();
  storyCache.set(key, result);
  return result;
}
