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

const knownNames = /^(const (?:html|svg|mathMl|xml)[\w$]* = freeze\(\[)([^\]]+)/gm;

/**
 * Removes the names of all elements and attributes that the library knows: core always passes short lists of its own, in
 * which no name belongs to a drawing or a formula. What prints needs the names, since it also cleans whole covers.
 * @type {import("vite").Plugin}
 */
export const withoutKnownNames = {
  name: "without-known-names",
  transform: {
    filter: { id: /dompurify/ },
    handler: (code) => ({
      code: code.replace(knownNames, (_all, start, names) => start + names.replace(/.+/g, "")),
      map: null,
    }),
  },
};
