/** Builds all scripts into dist/, and copies the host pages and pictures. */
import { createHash } from "node:crypto";
import { cpSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { basename, extname, join } from "node:path";
import { build } from "vite";
import { buildEditorPage } from "../editor-page/build.js";
import { buildExtensionLauncher } from "../extension-launcher/build.js";
import { oldestWebViews } from "./compile.js";
import { coreOnPage } from "./core-on-page.js";

export const root = join(import.meta.dirname, "..");

/** The builds: what differs between them is in src/builds/, under these names. */
const builds = ["primary", "second"];

const sources = ["src", "host"].flatMap((folder) => {
  const entries = readdirSync(join(root, folder), { recursive: true, withFileTypes: true });
  return entries.filter((entry) => entry.isFile()).map(({ parentPath, name }) => join(parentPath, name));
});

/** The version of the scripts: a hash of everything that they are built from. */
const version = (() => {
  const hash = createHash("sha256");
  for (const file of [...sources.sort(), join(root, "package-lock.json")]) hash.update(readFileSync(file));
  return hash.digest("hex").slice(0, 8);
})();

/**
 * The first statements of a script. The API script sets its build and version, and the others compare theirs with them:
 * after an update, a phone may still have some older files, and a host may mix the files of both builds, which leads to
 * errors that are hard to explain.
 *
 * Sites that load a part of their page anew add its scripts again. These run only once: a second copy would not know the
 * widgets, requests and customer of the first, and both would react to the browser's Back.
 * @param {string} build @param {string} name
 */
function beginScript(build, name) {
  const expected = `${build} ${version}`;
  const check =
    name === "quorvane-api"
      ? `(globalThis.Quorvane ??= {}).version = "${expected}";`
      : `if (globalThis.Quorvane?.version !== "${expected}")
           console.error("<< ERROR >>: ${name}.js needs quorvane-api.js before it, of the same build and version: ${expected}, not " + globalThis.Quorvane?.version);`;
  return `if (globalThis.Quorvane?.loaded?.["${name}"]) return;\n${check}`;
}

/** Makes Chromium compile all functions in another thread while the script loads, not when a story opens. */
const compileAll = "//# allFunctionsCalledOnLoad";

/**
 * Builds one script of a page. Only the API script contains core. Demo pages work with both builds, or without any.
 * @param {string} folder @param {string} name @param {string} entry
 */
async function buildScript(folder, name, entry) {
  const isDemo = folder === "demo";
  await build({
    root,
    configFile: false,
    logLevel: "warn",
    publicDir: false,
    plugins: name === "quorvane-api" ? [] : [coreOnPage(sources)],
    build: {
      outDir: join(root, "dist", folder),
      emptyOutDir: false,
      target: oldestWebViews,
      sourcemap: true,
      minify: !isDemo,
      chunkSizeWarningLimit: 1000,
      cssCodeSplit: false,
      assetsInlineLimit: 100_000,
      rolldownOptions: {
        input: join(root, entry),
        checks: { pluginTimings: false },
        // The PDF library would load these two for SVG and HTML, which we never pass to it.
        external: ["canvg", "html2canvas"],
        // Property reads whose result is not used can be left out.
        treeshake: { propertyReadSideEffects: false },
        // Classic scripts have no `import.meta`, but a helper for optional parts of libraries uses it.
        transform: { define: { "import.meta": "{}" } },
        output: {
          format: "iife",
          // For pages that are not in UTF-8
          charset: "ascii",
          // As modules are. It also lets the minifier write less.
          strict: true,
          postBanner: compileAll,
          ...(!isDemo && {
            intro: beginScript(folder, name),
            outro: `(Quorvane.loaded ??= {})["${name}"] = true;`,
          }),
          entryFileNames: `${name}.js`,
          assetFileNames: "quorvane.[ext]",
        },
      },
    },
  });
}

/** Copies the pages of a folder and their styles. @param {string} from @param {string} to */
function copyPages(from, to) {
  const isScript = (/** @type {string} */ file) => extname(file) === ".ts";
  cpSync(join(root, from), join(root, "dist", to), { recursive: true, filter: (file) => !isScript(file) });
}

/** @param {string} name */
async function buildLibrary(name) {
  copyPages("host/pages", name);
  await Promise.all([
    buildScript(name, "quorvane-api", `src/builds/${name}/api.ts`),
    buildScript(name, "quorvane-widgets", `src/builds/${name}/widgets.ts`),
    buildScript(name, "quorvane-print", "src/builds/print.ts"),
    buildScript(name, "event-delegate", `src/builds/${name}/event-delegate.ts`),
    buildScript(name, "host-page", "host/pages/host-page.ts"),
  ]);
}

/** The demo pages use the scripts of the second build; each script of their own has the name of its page. */
async function buildDemo() {
  copyPages("host/demo", "demo");
  const scripts = readdirSync(join(root, "host/demo")).filter((file) => extname(file) === ".ts");
  await Promise.all(scripts.map((file) => buildScript("demo", basename(file, ".ts"), `host/demo/${file}`)));
}

/** The folders that a build replaces. Others stay in dist/, where developers try pages of their own. */
const written = [...builds, "demo", "extension-launcher", "editor-page", "quorvane-zev"];

export async function buildAll() {
  for (const folder of written) rmSync(join(root, "dist", folder), { recursive: true, force: true });
  await Promise.all([
    ...builds.map(buildLibrary),
    buildDemo(),
    buildExtensionLauncher(join(root, "dist/extension-launcher")),
    buildEditorPage(join(root, "dist/editor-page")),
  ]);
  cpSync(join(root, "assets"), join(root, "dist/quorvane-zev/resources/assets"), { recursive: true });
}

if (process.argv[1] === import.meta.filename) await buildAll();
