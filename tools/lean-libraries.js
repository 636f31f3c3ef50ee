/**
 * Removes code that two libraries run while they load and that we never use, but that a bundler has to keep: curves and
 * symbols in the library for outlines, and a leftover helper in the one that cleans markup.
 * @type {import("vite").Plugin}
 */
export const leanLibraries = {
  name: "lean-libraries",
  transform: {
    filter: { id: /d3-shape|dompurify/ },
    handler: (code) => ({
      code: code
        .replace(/= (?=\(function custom|curveRadial\(|sqrt\(|sin\()/g, "= /* @__PURE__ */ ")
        .replace(/^AsyncGenerator\.prototype/m, "if (false) $&"),
      // The line numbers do not change.
      map: null,
    }),
  },
};

const defaultLists = /^(const (?:html(?:\$1)?|svg|mathMl|xml) = freeze\(\[)([^\]]+)/gm;

/**
 * Removes the names of elements and attributes that cleaned markup may contain by default. Core always passes shorter
 * lists of its own. What prints needs the default, since it also cleans whole covers.
 * @type {import("vite").Plugin}
 */
export const withoutDefaultLists = {
  name: "without-default-lists",
  transform: {
    filter: { id: /dompurify/ },
    handler: (code) => ({
      code: code.replace(defaultLists, (_all, start, names) => start + names.replace(/.+/g, "")),
      map: null,
    }),
  },
};
