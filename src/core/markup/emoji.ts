/**
 * Server texts contain emojis as code points: "{{Emoji 1F470 1F3FF}}". The result is markup. The space before the code
 * points is kept, as the distance to the word before.
 */
export const parseEmoji = (text: string) =>
  text.replace(/\{\{Emoji((?: [0-9A-F]+)+) *\}\}/gi, (_marker, codes: string) => {
    return ` <span>${codes.replaceAll(" ", "&#x")}</span>`;
  });
