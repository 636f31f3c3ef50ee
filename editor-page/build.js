import { mkdir, readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { compile, inlineScript } from "../tools/compile.js";

/** Writes the editor as one page, with its script inside. @param {string} folder */
export async function buildEditorPage(folder) {
  const page = await readFile(join(import.meta.dirname, "index.html"), "utf8");
  const script = inlineScript(await compile(join(import.meta.dirname, "editor.ts"), "iife"));
  await mkdir(folder, { recursive: true });
  await writeFile(
    join(folder, "index.html"),
    page.replace('<script src="editor.ts"></script>', () => script),
  );
}
