/*
 * Reads the import statements of the source files as text and checks the structure they form:
 * which folder may use which, the order inside core, what processors and the widget script may
 * reach, and that no circle exists. The map of imports is built once on loading, and the tests
 * just read it. The folders are relative paths, so the tests must run from the root of the
 * project.
 */
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { join, normalize } from "node:path";
import { expect, test } from "vitest";

/** What each folder may import from others, through their index files. Only builds may import everything. */
const borders: Record<string, string> = {
  "src/core/": "",
  "src/processing/": "#core",
  "src/charts/": "#core",
  "src/story/": "#core #processing",
  "src/blocks/": "#core #processing #charts #story",
  "src/enrichment/": "#core #processing #story #blocks",
  "src/teasers/": "#core #processing #charts",
  "src/budgets/": "#core #processing",
  "src/widgets/": "#core #story",
  "src/print/": "#core",
  "src/skin/": "#core #processing #charts #story #blocks #teasers #budgets #widgets",
  "host/": "#core",
  "extension-launcher/": "",
  "editor-page/": "",
};

/**
 * Matches statements that begin at the start of a line, also those that run over several lines,
 * since \s covers line breaks. The part up to "from" is optional, so imports for their effect
 * count too. Dynamic imports don't match.
 */
const statement = /^(?:import|export)\s(?:[\w\s{},*$]+\sfrom\s)?"([^"]+)"/gm;

/** The imports between our files: the text of the import, and the imported file. */
const imports = new Map(
  [...Object.keys(borders), "src/builds/"].flatMap((folder) => {
    if (!existsSync(folder)) return [];
    const files = readdirSync(folder, { recursive: true, encoding: "utf8" });
    return files
      .filter((file) => /\.[jt]s$/.test(file))
      .map((file) => [folder + file, importsOf(folder + file)]);
  }) as [string, { name: string; file: string }[]][],
);

/**
 * Turns each import into the file it leads to: #core gives src/core/index.ts, and a relative name
 * is resolved from the importing file. Names of packages are left out, so the borders don't apply
 * to them.
 */
function importsOf(file: string) {
  const names = [...readFileSync(file, "utf8").matchAll(statement)].map(([, name = ""]) => name);
  return names.flatMap((name) => {
    if (name.startsWith("#")) return { name, file: `src/${name.slice(1)}/index.ts` };
    if (!name.startsWith(".")) return [];
    // join takes the file name as one more folder, and ".." removes it again: ./b in src/core/a.ts
    // gives src/core/b.
    const path = normalize(join(file, "..", name));
    // All folders may use the build tools.
    if (path.startsWith("tools/")) return [];
    return { name, file: /\.[a-z]+$/.test(path) ? path : `${path}.ts` };
  });
}

test("folders import only from the folders below them", () => {
  const forbiddenImports = [...imports].flatMap(([importer, imported]) => {
    const folder = Object.keys(borders).find((start) => importer.startsWith(start));
    // Files of the builds have no entry in the borders, so they are passed over here.
    if (!folder) return [];
    const allowed = borders[folder]?.split(" ");
    // An import passes if its name is listed or its file lies in the same folder. A relative path
    // into another folder fails even where that folder's index is allowed.
    const forbidden = imported.filter(
      ({ name, file }) => !allowed?.includes(name) && !file.startsWith(folder),
    );
    return forbidden.map(({ name }) => `${importer} imports ${name}`);
  });
  expect(forbiddenImports).toEqual([]);
});

test("inside core, folders and files import only from those before them", () => {
  const order = "tools settings log messenger texts session markup page reports api for-hosts index".split(
    " ",
  );
  // The first part of the path after src/core/ decides, be it a folder or a file:
  // src/core/settings/a.ts gives 1. Files outside core give -1 and so never count as upward.
  const positionOf = (file: string) => order.indexOf(/^src\/core\/([\w-]+)/.exec(file)?.[1] ?? "");
  const upward = [...imports]
    .filter(([importer]) => importer.startsWith("src/core/"))
    .flatMap(([importer, imported]) => {
      const forbidden = imported.filter(({ file }) => positionOf(file) > positionOf(importer));
      return forbidden.map(({ name }) => `${importer} imports ${name}`);
    });
  expect(upward).toEqual([]);
  // A part of core that is not in the order would also get -1, and imports of it would go
  // unnoticed, so each file needs a place in the list.
  expect([...imports.keys()].filter((file) => file.startsWith("src/core/") && positionOf(file) < 0)).toEqual(
    [],
  );
});

test("processors of blocks import nothing that draws", () => {
  const processors = [...imports].filter(([file]) => file.endsWith("/processor.ts"));
  // Besides core and processing, a processor may import other processors, found by the end of
  // their path.
  const forbidden = processors.flatMap(([file, imported]) =>
    imported
      .filter(({ name }) => !/^#(core|processing)$|\/processor$/.test(name))
      .map(({ name }) => `${file} imports ${name}`),
  );
  expect(forbidden).toEqual([]);
});

test("only the API script contains core: the widget script uses the one on the page", () => {
  const bundled = new Set(["src/builds/primary/widgets.ts", "src/builds/second/widgets.ts"]);
  for (const importer of bundled) {
    // A set also visits entries that are added during the loop, so this follows the imports to
    // their end and takes each file once. #core itself is not followed, but a file of core reached
    // by a relative path is caught below.
    for (const { name, file } of imports.get(importer) ?? []) if (name !== "#core") bundled.add(file);
  }
  expect([...bundled].filter((file) => file.startsWith("src/core/"))).toEqual([]);
});

test("no files import each other in a circle", () => {
  const circles: string[] = [];
  const done = new Set<string>();
  const follow = (file: string, path: string[]) => {
    // The path holds the files that led here. If the file is already among them, the part from
    // there on is the circle: c importing b after a > b > c gives b > c > b.
    const start = path.indexOf(file);
    if (start >= 0) circles.push([...path.slice(start), file].join(" > "));
    if (start >= 0 || done.has(file)) return;
    for (const next of imports.get(file) ?? []) follow(next.file, [...path, file]);
    // A file is done when all its imports have been followed. This keeps files that many others
    // import from being walked again.
    done.add(file);
  };
  for (const file of imports.keys()) follow(file, []);
  expect(circles).toEqual([]);
});
