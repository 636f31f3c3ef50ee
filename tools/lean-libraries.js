/** The names of elements and attributes that markup may contain by default. We always pass shorter lists of our own. */
const defaultLists = /^(const (?:html(?:\$1)?|svg|mathMl|xml) = freeze\(\[)([^\]]+)/gm;

/**
 * Removes code that two libraries run while they load and that we never use, but that a bundler has to keep: curves and
 * symbols in the library for outlines, default lists and a leftover helper in the one that cleans markup.
 * @type {import("vite").Plugin}
 */
export const leanLibraries = {
  name: "lean-libraries",
  transform: {
    filter: { id: /d3-shape|dompurify/ },
    handler: (code) => ({
      code: code
        .replace(/= (?=\(function custom|curveRadial\(|sqrt\(|sin\()/g, "= /* @__PURE__ */ ")
        .replace(/^AsyncGenerator\.prototype/m, "if (false) $&")
        .replace(defaultLists, (_all, start, names) => start + names.replace(/.+/g, "")),
      // The line numbers do not change.
      map: null,
    }),
  },
};
