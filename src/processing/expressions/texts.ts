import { storySettings } from "#core";
import { toText } from "./operators";

/** Cuts a text that is too long and ends it with "...". The result has exactly the maximum length. */
export function limitString(text: string | null | undefined, maxLength?: unknown) {
  const limit = maxLength
    ? Number(maxLength)
    : Number.parseInt(String(storySettings.configMap.stringMaxLength), 10);
  if (!text || !(text.length > limit)) return text;
  // An emoji is two units long, and half of one is a broken character.
  return `${text.slice(0, Math.max(0, limit - 3)).replace(/[\ud800-\udbff]$/, "")}...`;
}

/** Emphasises a text, which may be formatted itself, such as an amount. */
export const highlightText = (value: unknown) => `<span class="quorv-highlight">${toText(value)}</span>`;
