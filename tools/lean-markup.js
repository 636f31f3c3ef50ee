/**
 * Leaves out the indentation of markup, which is a tenth of what the templates weigh. The line breaks stay: to a browser
 * they are blanks all the same.
 * @type {import("vite").Plugin}
 */
export const leanMarkup = {
  name: "lean-markup",
  transform: {
    filter: { id: /\/src\/.*\.ts$/ },
    // Lines stay where they are.
    handler: (code) => ({ code: code.replace(/\n +/g, "\n"), map: null }),
  },
};
