/**
 * Removes the indentation of markup, which makes the scripts 1 KB smaller, gzipped. Line breaks are kept, since they
 * count as spaces.
 * @type {import("vite").Plugin}
 */
export const leanMarkup = {
  name: "lean-markup",
  transform: {
    filter: { id: /\/src\/.*\.ts$/ },
    // The line numbers do not change.
    handler: (code) => ({ code: code.replace(/\n +/g, "\n"), map: null }),
  },
};
