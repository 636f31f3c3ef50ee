/** Text as Base64 over UTF-8, the way it crosses the bridge of a native app. */

const beyondAscii = /[\u0080-\uffff]/g;

/** The UTF-8 bytes of a text, one character a byte. The bridges expect each half of a surrogate pair by itself. */
export function toUtf8(text: string) {
  return text.replaceAll("\r\n", "\n").replace(beyondAscii, (unit) => {
    const code = unit.charCodeAt(0);
    const last = 0x80 | (code & 0x3f);
    return code < 0x800
      ? String.fromCharCode(0xc0 | (code >> 6), last)
      : String.fromCharCode(0xe0 | (code >> 12), 0x80 | ((code >> 6) & 0x3f), last);
  });
}

const sequence = /[\xc0-\xdf].?|[\xe0-\xef].{0,2}|[\xf0-\xf4].{0,3}/gs;

/** The text of UTF-8 bytes. Halves of surrogate pairs and whole four-byte characters are both read. */
function fromUtf8(bytes: string) {
  return bytes.replace(sequence, (found) => {
    // A byte that is missing at the end counts as 0.
    const bits = (at: number) => found.charCodeAt(at) & 0x3f;
    const lead = found.charCodeAt(0);
    if (lead < 0xe0) return String.fromCharCode(((lead & 0x1f) << 6) | bits(1));
    if (lead < 0xf0) return String.fromCharCode(((lead & 0x0f) << 12) | (bits(1) << 6) | bits(2));
    const code = ((lead & 0x07) << 18) | (bits(1) << 12) | (bits(2) << 6) | bits(3);
    return code <= 0x10ffff ? String.fromCodePoint(code) : "\ufffd";
  });
}

/** The bytes of a Base64 text, one character a byte. Line breaks and other foreign characters are passed over. */
export function base64Bytes(text: string) {
  const digits = text.replace(/[^A-Za-z0-9+/]/g, "");
  return atob(digits.length % 4 === 1 ? digits.slice(0, -1) : digits);
}

export const encodeBase64 = (text: string) => btoa(toUtf8(text));

export const decodeBase64 = (text: string) => fromUtf8(base64Bytes(text));
