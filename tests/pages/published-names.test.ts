import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { expect, test } from "vitest";
import { builds, useHost } from "./host";

const host = useHost();

/** What a build puts on the page: operations, classes, ids of templates, down to what families such as `utils` hold. */
async function namesOf(build: string) {
  const page = await host.newPage();
  await page.route("**/empty.html", (route) => route.fulfill({ body: "", contentType: "text/html" }));
  await page.goto(`/${build}/empty.html`);
  const before = await page.evaluate(() => Object.keys(globalThis));
  for (const name of ["quorvane-api", "quorvane-widgets", "event-delegate"]) {
    await page.addScriptTag({ url: `${name}.js` });
  }
  return page.evaluate((known) => {
    const names: string[] = [];
    const isFamily = (value: unknown) =>
      Object(value) === value && [Object.prototype, null].includes(Object.getPrototypeOf(value));
    const list = (place: object, path: string, depth: number) => {
      for (const [name, value] of Object.entries(place)) {
        if (value === undefined || path + name === "Quorvane.core") continue;
        names.push(path + name);
        if (isFamily(value) && depth < 4) list(value, `${path}${name}.`, depth + 1);
      }
    };
    const added = Object.entries(globalThis).filter(([name]) => !known.includes(name));
    const page = Object.fromEntries(added);
    list({ ...page, quorvane: { ...page.quorvane } }, "", 0);
    return names;
  }, before);
}

test("every name that hosts and older scripts know is on the page of its build", async () => {
  const [first = [], second = []] = await Promise.all(builds.map(namesOf));
  const lines = [...new Set([...first, ...second])].map((name) => {
    if (!first.includes(name)) return `${name} (second build only)`;
    return second.includes(name) ? name : `${name} (first build only)`;
  });
  const known = await readFile(join(import.meta.dirname, "published-names.txt"), "utf8");
  expect(
    known
      .trim()
      .split("\n")
      .filter((name) => !lines.includes(name)),
  ).toEqual([]);
});
