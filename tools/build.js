/** Builds the scripts of every build into dist/, with the host pages and the local pictures beside them. */
import { cpSync, rmSync } from "node:fs";
import { join } from "node:path";
import { build } from "vite";
import { buildEditorPage } from "../editor-page/build.js";
import { buildExtensionLauncher } from "../extension-launcher/build.js";

export const root = join(import.meta.dirname, "..");

/** The builds: what differs between them stands in src/builds/, under these names. */
const builds = [
  { name: "primary", minify: false },
  { name: "second", minify: true },
];

/** What a script takes from the page instead of bundling it: the live core of the API script. */
const fromPage = { "#core": "Quorvane.core" };

/**
 * @param {string} entry
 * @param {{ folder: string, name: string, minify: boolean, globals?: Record<string, string> }} output
 */
async function buildScript(entry, { folder, name, minify, globals = {} }) {
  await build({
    root,
    configFile: false,
    logLevel: "warn",
    publicDir: false,
    build: {
      outDir: join(root, "dist", folder),
      emptyOutDir: false,
      target: ["chrome90", "safari15"],
      sourcemap: true,
      minify,
      chunkSizeWarningLimit: 1000,
      cssCodeSplit: false,
      assetsInlineLimit: 100_000,
      rolldownOptions: {
        input: join(root, entry),
        // The PDF writer would load the last one for drawings, which we never give it.
        external: [...Object.keys(globals), "canvg"],
        // Classic scripts have none; a helper that comes with optional parts of libraries asks for it.
        transform: { define: { "import.meta": "{}" } },
        output: { format: "iife", entryFileNames: `${name}.js`, assetFileNames: "quorvane.[ext]", globals },
      },
    },
  });
}

/** @param {(typeof builds)[number]} build */
async function buildLibrary({ name: folder, minify }) {
  const source = `src/builds/${folder}`;
  await Promise.all([
    buildScript(`${source}/api.ts`, { folder, name: "quorvane-api", minify }),
    buildScript(`${source}/widgets.ts`, { folder, name: "quorvane-widgets", minify, globals: fromPage }),
    buildScript("src/builds/print.ts", { folder, name: "quorvane-print", minify: true, globals: fromPage }),
  ]);
}

export async function buildAll() {
  rmSync(join(root, "dist"), { recursive: true, force: true });
  await Promise.all([
    ...builds.map(buildLibrary),
    buildExtensionLauncher(join(root, "dist/extension-launcher")),
    buildEditorPage(join(root, "dist/editor-page")),
  ]);
  cpSync(join(root, "assets"), join(root, "dist/quorvane-zev/resources/assets"), { recursive: true });
}

if (process.argv[1] === import.meta.filename) await buildAll();
