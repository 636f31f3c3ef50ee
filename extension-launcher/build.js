import { mkdir, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { compile } from "../tools/compile.js";
import { describePage, launchPages, sharedFiles } from "./pages/launch-pages.js";

/**
 * The folder in which the host app has the mobile page framework and its DOM library, as an address for the launch
 * pages.
 */
const frameworkAssets = process.env.PAGE_FRAMEWORK_PATH ?? "framework/";

/** Writes the launch pages and the client's module. @param {string} folder */
export async function buildExtensionLauncher(folder) {
  const ownFiles = launchPages.flatMap(({ ownScript, beforeFramework = [] }) =>
    [ownScript].concat(beforeFramework),
  );
  /** @type {Map<string, string>} */
  const texts = new Map();
  const compilePart = async (/** @type {string} */ file) =>
    texts.set(
      file,
      await compile(join(import.meta.dirname, "pages", file), file.endsWith(".css") ? "es" : "iife"),
    );
  const [client] = await Promise.all([
    compile(join(import.meta.dirname, "client/zint-client.ts"), "es"),
    ...[...sharedFiles, ...ownFiles].map(compilePart),
  ]);

  await mkdir(folder, { recursive: true });
  await writeFile(join(folder, "zint-client.js"), client);
  for (const page of launchPages) {
    const text = describePage(page, frameworkAssets, (file) => texts.get(file) ?? "");
    await writeFile(join(folder, `launch-${page.launchVersion}.html`), text);
  }
}
