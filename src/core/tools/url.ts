import { encodeBase64 } from "./base64";
import { toJSON } from "./json";
import type { PlainMap } from "./own-entries";

/** Undoes percent escapes; a text with a bare "%" ("Save 10% now") is taken as it stands. */
export function decodePercents(text: string, decode = decodeURIComponent) {
  try {
    return decode(text);
  } catch {
    return text;
  }
}

export const escapePattern = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, "\\$&");

/** The value of a parameter in the query of the page's address, or null. */
export function getUrlParameter(name: string, query = location.search) {
  const value = new RegExp(`[?&]${escapePattern(name)}=([^&#]*)`).exec(query)?.[1];
  return value === undefined ? null : decodePercents(value.replaceAll("+", " "));
}

export const getAbsoluteUrl = (address: string) =>
  /^(https?|ftps?|file|mailto|javascript|data):/i.test(address)
    ? address
    : new URL(address, location.href).href;

export const urlCheck = (text: string) => /(ftp|https?):\/\/\S/.test(text);

/** Writes the values whose key says "64" as Base64 text, into the same map. */
export function encodePostParams(params: PlainMap) {
  for (const [key, value] of Object.entries(params)) {
    if (key.includes("64")) params[key] = encodeBase64(toJSON(value));
  }
  return params;
}
