/**
 * The library for outlines makes all its curves while it loads, so that a bundler has to keep them. Marked as free of
 * side effects, those that nobody draws stay out of the scripts.
 * @type {import("vite").Plugin}
 */
export const leanShapes = {
  name: "lean-shapes",
  transform: {
    filter: { id: /d3-shape/ },
    handler: (code) => ({
      code: code.replaceAll("= (function custom(", "= /* @__PURE__ */ (function custom("),
      // Lines stay where they are.
      map: null,
    }),
  },
};
