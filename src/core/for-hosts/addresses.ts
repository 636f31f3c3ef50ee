import { encodeBase64 } from "../tools/base64";
import type { PlainMap } from "../tools/own-entries";
import { toJSON } from "./json";

export const getAbsoluteUrl = (address: string) =>
  /^(https?|ftps?|file|mailto|javascript|data):/i.test(address)
    ? address
    : new URL(address, location.href).href;

export const urlCheck = (text: string) => /(ftp|https?):\/\/\S/.test(text);

/** Writes the values whose key contains "64" as Base64 text, into the same map. */
export function encodePostParams(params: PlainMap) {
  for (const [key, value] of Object.entries(params)) {
    if (key.includes("64")) params[key] = encodeBase64(toJSON(value));
  }
  return params;
}
