/*
 * Pins the widths at which a container moves to the next size class, which differ by device class;
 * a device class without a table gives undefined.
 */
import { expect, test } from "vitest";
import { sizeClassOf } from "#core";

test.each([
  ["quorv-mobile", { 347: "quorv-small", 348: "quorv-medium", 395: "quorv-medium", 1200: "quorv-large" }],
  [
    "quorv-tablet",
    { 347: "quorv-small", 348: "quorv-large", 999: "quorv-large", 1000: "quorv-xl", 2000: "quorv-xl" },
  ],
  ["quorv-desktop", { 399: "quorv-small", 400: "quorv-large", 1200: "quorv-large" }],
  ["a host's own", { 400: undefined }],
])("on %s each container has the size class for its width", (deviceClass, sizes) => {
  for (const [width, expected] of Object.entries(sizes)) {
    // Object.entries returns the widths as strings, so they are turned back into numbers.
    expect(sizeClassOf(Number(width), deviceClass)).toBe(expected);
  }
});
