/*
 * Guards the names that the builds publish. For both builds, `namesOf` loads the scripts into an
 * empty page and walks through what they added to the global object. The test merges the two
 * lists, marks names that one build lacks, and looks up the lines of a text file in the result.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { expect, test } from "vitest";
import { builds, useHost } from "./host";

const host = useHost();

/**
 * All names that a build adds to the page: operations, classes with their members ("Block#render"), template ids, and
 * the entries of maps such as `utils`.
 */
async function namesOf(build: string) {
  const page = await host.newPage();
  await page.route("**/empty.html", (route) => route.fulfill({ body: "", contentType: "text/html" }));
  await page.goto(`/${build}/empty.html`);
  // The browser's own globals are noted before the scripts run, so that they can be left out
  // later.
  const before = await page.evaluate(() => Object.keys(globalThis));
  for (const name of ["quorvane-api", "quorvane-widgets", "event-delegate"]) {
    await page.addScriptTag({ url: `${name}.js` });
  }
  return page.evaluate((known) => {
    const names: string[] = [];
    // Accepts plain objects and objects without a prototype. Arrays, functions and class instances
    // are not walked through.
    const isFamily = (value: unknown) =>
      Object(value) === value && [Object.prototype, null].includes(Object.getPrototypeOf(value));
    const list = (map: object, path: string, depth: number) => {
      for (const [name, value] of Object.entries(map)) {
        if (value === undefined || path + name === "Quorvane.core") continue;
        names.push(path + name);
        // Members may move to a base class.
        let members = typeof value === "function" ? value.prototype : undefined;
        for (; members && members !== Object.prototype; members = Object.getPrototypeOf(members)) {
          names.push(...Object.getOwnPropertyNames(members).map((member) => `${path}${name}#${member}`));
        }
        if (isFamily(value) && depth < 4) list(value, `${path}${name}.`, depth + 1);
      }
    };
    const added = Object.entries(globalThis).filter(([name]) => !known.includes(name));
    const page = Object.fromEntries(added);
    // `quorvane` is copied into a plain object, so that `isFamily` accepts it and its own
    // properties are listed even if it is a class instance.
    list({ ...page, quorvane: { ...page.quorvane } }, "", 0);
    return names;
  }, before);
}

test("every build has all names that hosts and older scripts use", async () => {
  const [first = [], second = []] = await Promise.all(builds.map(namesOf));
  const lines = [...new Set([...first, ...second])].map((name) => {
    if (!first.includes(name)) return `${name} (second build only)`;
    return second.includes(name) ? name : `${name} (first build only)`;
  });
  const known = await readFile(join(import.meta.dirname, "published-names.txt"), "utf8");
  // New names do not fail the test, but a lost one does. So does a name listed as "(first build
  // only)" once the second build has it too, because its line then has no such ending.
  expect(
    known
      .trim()
      .split("\n")
      .filter((name) => !lines.includes(name)),
  ).toEqual([]);
});
