/*
 * Checks the files of both builds in dist, which must be built first: the compressed size of their
 * scripts, and that scripts and styles contain only ASCII characters.
 */
import { execFileSync } from "node:child_process";
import { readdirSync, readFileSync } from "node:fs";
import { expect, test } from "vitest";

const builds = ["primary", "second"];

test.each(builds)("customers load at most 180,000 bytes of scripts in the %s build", (build) => {
  const scripts = ["quorvane-api", "quorvane-widgets", "event-delegate"];
  // The library in Node.js compresses a little less than the command.
  const sizes = scripts.map(
    (name) => execFileSync("gzip", ["-9", "--stdout", `dist/${build}/${name}.js`]).length,
  );
  // Each file is compressed on its own, and the limit is for their sum.
  expect(sizes.reduce((sum, size) => sum + size)).toBeLessThanOrEqual(180_000);
});

test.each(builds)("the pages of a bank need not be in UTF-8 for the %s build", (build) => {
  const files = readdirSync(`dist/${build}`).filter((name) => /\.(js|css)$/.test(name));
  // Without this, a folder with no matching files would pass, as the loop would check nothing.
  expect(files).toContain("quorvane.css");
  for (const name of files)
    expect(readFileSync(`dist/${build}/${name}`, "utf8").match(/[^\0-\x7f]+/g), name).toBe(null);
});
