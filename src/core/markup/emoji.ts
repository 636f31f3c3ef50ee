/**
 * Server texts name emojis by their code points: "{{Emoji 1F470 1F3FF}}". The result is markup. The blank before the
 * code points stays, so that an emoji keeps its distance from the word before it.
 */
export const parseEmoji = (text: string) =>
  text.replace(/\{\{Emoji((?: [0-9A-F]+)+) *\}\}/gi, (_marker, codes: string) => {
    return ` <span>${codes.replaceAll(" ", "&#x")}</span>`;
  });
