import { storySettings } from "#core";

/** Cuts a text that is too long and ends it with "...", so that it has exactly the greatest length. */
export function limitString(text: string, maxLength?: unknown) {
  const limit = maxLength
    ? Number(maxLength)
    : Number.parseInt(String(storySettings.configMap.stringMaxLength), 10);
  return text.length > limit ? `${text.slice(0, Math.max(0, limit - 3))}...` : text;
}

/** Emphasises a text, which may be formatted itself, such as an amount. */
export const highlightText = (value: unknown) => `<span class="quorv-highlight">${value}</span>`;
