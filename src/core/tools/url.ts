/** Decodes percent escapes. A text with a bare "%" ("Save 10% now") is returned unchanged. */
export function decodePercents(text: string, decode = decodeURIComponent) {
  try {
    return decode(text);
  } catch {
    return text;
  }
}

export const escapePattern = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, "\\$&");

/** The value of a query parameter of the page's address, or null. */
export function getUrlParameter(name: string, query = location.search) {
  const value = new RegExp(`[?&]${escapePattern(name)}=([^&#]*)`).exec(query)?.[1];
  return value === undefined ? null : decodePercents(value.replaceAll("+", " "));
}
