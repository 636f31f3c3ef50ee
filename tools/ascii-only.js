/** @param {string} unit */
const escapeInScript = (unit) => `\\u${unit.charCodeAt(0).toString(16).padStart(4, "0")}`;

/** @param {string} sign */
const escapeInStyles = (sign) => `\\${sign.codePointAt(0)?.toString(16)} `;

/**
 * Escapes all characters beyond ASCII. Classic scripts and style sheets are read in the encoding of their page, which
 * for some banks is not UTF-8.
 * @type {import("vite").Plugin}
 */
export const asciiOnly = {
  name: "ascii-only",
  generateBundle: {
    order: "post",
    handler(_options, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type === "chunk") file.code = file.code.replace(/[^\0-\x7f]/g, escapeInScript);
        else if (file.fileName.endsWith(".css"))
          file.source = String(file.source).replace(/[^\0-\x7f]/gu, escapeInStyles);
      }
    },
  },
};
