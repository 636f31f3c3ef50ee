/** The bridges of native apps use Base64 of UTF-8 text. */

const beyondAscii = /[\u0080-\uffff]/g;

/**
 * The UTF-8 bytes of a text, one character for each byte. The bridges expect the two halves of a surrogate pair encoded
 * separately.
 */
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

/** Decodes UTF-8 bytes. Characters beyond 16 bits may come as one sequence, or as two surrogate halves. */
function fromUtf8(bytes: string) {
  return bytes.replace(sequence, (found) => {
    // A missing byte at the end counts as 0.
    const bits = (at: number) => found.charCodeAt(at) & 0x3f;
    const lead = found.charCodeAt(0);
    if (lead < 0xe0) return String.fromCharCode(((lead & 0x1f) << 6) | bits(1));
    if (lead < 0xf0) return String.fromCharCode(((lead & 0x0f) << 12) | (bits(1) << 6) | bits(2));
    const code = ((lead & 0x07) << 18) | (bits(1) << 12) | (bits(2) << 6) | bits(3);
    return code <= 0x10ffff ? String.fromCodePoint(code) : "\ufffd";
  });
}

/** The bytes of a Base64 text, one character for each byte. Line breaks and other invalid characters are ignored. */
export function base64Bytes(text: string) {
  const digits = text.replace(/[^A-Za-z0-9+/]/g, "");
  return atob(digits.length % 4 === 1 ? digits.slice(0, -1) : digits);
}

export const encodeBase64 = (text: string) => btoa(toUtf8(text));

export const decodeBase64 = (text: string) => fromUtf8(base64Bytes(text));
