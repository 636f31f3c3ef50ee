/*
 * Compares two ways to combine maps: deepMerge, called with an empty target so that its sources
 * stay intact, and mergeLayers, which changes and returns its target.
 */
import { expect, test } from "vitest";
import { deepMerge, mergeLayers } from "#core";

test("merging keeps missing values, replaces lists, and does not copy instances", () => {
  const bridge = new (class Bridge {})();
  const first = { requestHeaders: { a: "1" }, list: [{ x: 1 }, 2] };
  const merged = deepMerge({}, first, {
    requestHeaders: { b: "2" },
    list: [{ y: 3 }],
    lang: undefined,
    bridge,
  });
  expect(merged).toEqual({ requestHeaders: { a: "1", b: "2" }, list: [{ y: 3 }], bridge });
  expect(merged).toHaveProperty("bridge", bridge);
  // Both the nested headers and the list must have been copied, or the merge would show up here.
  expect(first).toEqual({ requestHeaders: { a: "1" }, list: [{ x: 1 }, 2] });
});

test("layers merge maps and replace lists, and null changes nothing", () => {
  const target = { arcs: { pad: 1 }, colors: ["a", "b"], title: { on: true } };
  const merged = mergeLayers(
    target,
    { arcs: { radius: 2 }, colors: ["c"], title: null, empty: null },
    null,
    true,
  );
  expect(merged).toBe(target);
  // A null leaves an existing title alone but creates an empty map for a new key. The layers null
  // and true are skipped.
  expect(merged).toEqual({ arcs: { pad: 1, radius: 2 }, colors: ["c"], title: { on: true }, empty: {} });
});

test.each([deepMerge, mergeLayers])("data can't change the prototype of maps", (merge) => {
  // JSON.parse makes "__proto__" an ordinary own key; in an object literal it would set the
  // prototype and the merge would never meet it.
  merge({}, JSON.parse('{"__proto__": {"stolen": 1}, "constructor": {"prototype": {"stolen": 1}}}'));
  expect(Object.prototype).not.toHaveProperty("stolen");
});
