import { build } from "vite";

/** The oldest web views that we support. With Chrome 90, every `?.` would be compiled to longer code. */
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
      // Modules keep their exports. Scripts of pages have none.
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
 * Writes a script as an inline element, since pages that are opened from a file can't load modules.
 * @param {string} code
 */
export const inlineScript = (code) => `<script>\n${code.replaceAll("</script", "<\\/script")}\n</script>`;
