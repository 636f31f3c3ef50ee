import { build } from "vite";

/** The oldest web views that banks still have to serve. For Chrome 90 every `?.` would be written out at length. */
export const oldestWebViews = ["chrome91", "safari15"];

/**
 * Compiles a module or a style sheet for web views, with all that it imports, into one text. Nothing is written.
 * @param {string} entry @param {"iife" | "es"} format "iife" for a script inside a page
 */
export async function compile(entry, format) {
  const result = await build({
    configFile: false,
    logLevel: "warn",
    publicDir: false,
    build: {
      write: false,
      target: oldestWebViews,
      minify: false,
      assetsInlineLimit: 100_000,
      modulePreload: false,
      // A library keeps its exports; a page's script has none.
      rolldownOptions: {
        input: entry,
        output: { format },
        preserveEntrySignatures: "strict",
      },
    },
  });
  const outputs = [result].flat().flatMap((each) => ("output" in each ? each.output : []));
  const texts = outputs.map((output) => (output.type === "chunk" ? output.code : String(output.source)));
  return texts.join("").trim();
}

/**
 * A script as an element of a page: inline, since a page from a file may load no modules.
 * @param {string} code
 */
export const inlineScript = (code) => `<script>\n${code.replaceAll("</script", "<\\/script")}\n</script>`;
