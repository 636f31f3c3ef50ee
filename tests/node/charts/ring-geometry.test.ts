/*
 * Checks how amounts become the slices of a ring, a half ring or a full pie. layOutRing returns
 * for each slice the angle of its middle, clockwise from the top, and its SVG paths. The results
 * keep the order of the amounts, even though slices of a full ring are placed by size.
 */
import { expect, test } from "vitest";
import { layOutRing, type RingShape } from "../../../src/charts/ring-geometry";

const shape: RingShape = { ring: [20, 30], chosenRing: [18, 32], gap: 0, cornerRadius: 0 };
const degrees = ({ angle }: { angle: number }) => Math.round((180 * angle) / Math.PI);

test("slices take their share of the ring, the largest from the top, and thin ones can still be tapped", () => {
  // The sign is ignored. 80 % covers 0° to 288° with its middle at 144°, and 20 % covers the rest
  // with its middle at 324°.
  expect(layOutRing([-20, -80], shape).map(degrees)).toEqual([324, 144]);
  // The slice of 1 has 2 % of the ring.
  expect(layOutRing([1000, 1], shape).map(degrees)).toEqual([176, 356]);
  // However many slices are thin, widening them takes at most a tenth of the ring from the others.
  expect(layOutRing([950, ...Array(50).fill(1)], shape).map(degrees)[0]).toBe(162);
  // All slices are equally thin, so each keeps its 3.6°, with middles at 1.8°, 5.4° and 9°.
  expect(layOutRing(Array(100).fill(5), shape).map(degrees).slice(0, 3)).toEqual([2, 5, 9]);
});

test("an amount of 0 takes nothing of the ring", () => {
  const [all, none] = layOutRing([500, 0], shape);
  expect([all?.angle, none?.angle]).toEqual([Math.PI, 2 * Math.PI]);
});

test("a chosen slice has its own outline", () => {
  const [slice] = layOutRing([1], shape);
  expect(slice?.path).toContain("A30,30");
  expect(slice?.chosenPath).toContain("A32,32");
});

test("half a ring runs from left to right in the given order", () => {
  // The arch spans -90° to 90°, so the shares are 45°, 45° and 90° wide. Math.round rounds halves
  // up, which turns -67.5 into -67.
  expect(layOutRing([1, 1, 2], { ...shape, isArch: true }).map(degrees)).toEqual([-67, -22, 45]);
});

test("the gap between two slices is as wide at the outer edge as at the inner one", () => {
  const [first = [], second = []] = layOutRing([50, 50], { ...shape, gap: 0.1 }).map(({ path }) =>
    [...path.matchAll(/([-\d.]+),([-\d.]+)(?=[ALZ])/g)].map(([, x, y]) => ({ x: Number(x), y: Number(y) })),
  );
  // A path lists its corners as outer start, outer end, inner end and inner start.
  const [, outerEnd, innerEnd] = first;
  const [outerStart, , , innerStart] = second;
  const distance = (one = { x: 0, y: 0 }, other = one) => Math.hypot(one.x - other.x, one.y - other.y);
  // The gap is an angle, applied at a radius of √(20² + 30²) ≈ 36, which gives about 3.6 at both
  // edges.
  expect(distance(outerEnd, outerStart)).toBeCloseTo(3.6);
  expect(distance(innerEnd, innerStart)).toBeCloseTo(3.6);
});

test("corners are round, and smaller where a slice is too thin for them", () => {
  const radii = layOutRing([95, 5], { ...shape, cornerRadius: 4 }).map(({ path }) =>
    path.match(/(?<=A)[\d.]+/g),
  );
  // In the thin slice the two inner corners shrink to 3.709 and meet, so no arc with the inner
  // radius of 20 is left between them.
  expect(radii).toEqual([
    ["4", "30", "4", "4", "20", "4"],
    ["4", "30", "4", "3.709", "3.709"],
  ]);
});

test("slices reach the middle of a ring without a hole, also with gaps and round corners", () => {
  const pie: RingShape = { ...shape, ring: [0, 30], gap: 0.1, cornerRadius: 4 };
  for (const { path } of layOutRing([70, 30], pie)) expect(path).toMatch(/^M[-\d.,A]+L0,0Z$/);
});
