import { readdirSync, readFileSync } from "node:fs";
import { expect, test } from "vitest";

test("no two animations have the same name, since only the later one would run", () => {
  const sheets = readdirSync("src", { recursive: true, encoding: "utf8" }).filter((file) =>
    /\.css$/.test(file),
  );
  const names = sheets.flatMap((file) => readFileSync(`src/${file}`, "utf8").match(/@keyframes \S+/g) ?? []);
  expect(names.filter((name, i) => names.indexOf(name) < i)).toEqual([]);
});
