/**
 * Leaves out what two libraries set up while they load and we never use, which a bundler has to keep: of that for outlines
 * the curves that nobody draws, and of the cleaner of markup a helper that its own compiler has left behind.
 * @type {import("vite").Plugin}
 */
export const leanLibraries = {
  name: "lean-libraries",
  transform: {
    filter: { id: /d3-shape|dompurify/ },
    handler: (code) => ({
      code: code
        .replaceAll("= (function custom(", "= /* @__PURE__ */ (function custom(")
        .replace(/^AsyncGenerator\.prototype/m, "if (false) $&"),
      // Lines stay where they are.
      map: null,
    }),
  },
};
