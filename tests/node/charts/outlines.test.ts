/*
 * Compares the project's curves and slice outlines with those of d3-shape, which serves as the
 * reference. The inputs come from a generator with a fixed start, so a failure can be repeated.
 * Curves must give the same path text, while outlines may differ slightly in each number.
 */
import { arc, curveCardinal, curveLinear, curveMonotoneX, line } from "d3-shape";
import { expect, test } from "vitest";
import { drawCurve, type Point } from "../../../src/charts/curves";
import { outlineSlice, type Ring } from "../../../src/charts/slice-outline";

/** Numbers from 0 to 1 that look random, but are the same in each run. */
function makeNumbers(state = 1) {
  return () => {
    // The state must not be 0, as it would stay 0. The product stays below 2^53, so it is exact.
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}

const numbersIn = (path: string) => (path.match(/-?[\d.]+/g) ?? []).map(Number);

// "basis" is compared with d3's cardinal curve, not with its curveBasis.
test.each([
  ["linear", curveLinear],
  ["monotone", curveMonotoneX],
  ["basis", curveCardinal.tension(0.1)],
])("the curve %s runs as that of a well-known library for charts", (name, curve) => {
  const next = makeNumbers();
  for (let count = 1; count < 40; count++) {
    const points = Array.from({ length: count }, (_, i): Point => [10 * i, Math.round(100 * next())]);
    expect(drawCurve(points, name)).toBe(line().curve(curve)(points));
  }
});

test("slices that have room for their corners have the same outline as in that library", () => {
  const next = makeNumbers();
  for (let i = 0; i < 500; i++) {
    const startAngle = 6 * next();
    // Slices are 1.1 to 6.1 radians wide: room enough for the corners, and less than a full turn.
    const slice = { startAngle, endAngle: startAngle + 1.1 + 5 * next() };
    const ring: Ring = [10 + 20 * next(), 40 + 20 * next()];
    const shape = { gap: 0.1 * next(), cornerRadius: 6 * next() };
    const [inner, outer] = ring;
    const draw = arc().cornerRadius(shape.cornerRadius).padAngle(shape.gap);
    const expected = numbersIn(draw({ ...slice, innerRadius: inner, outerRadius: outer }) ?? "");
    const drawn = numbersIn(outlineSlice(slice, ring, shape));
    // The index is compared too, so that a failure shows which slice it was.
    expect([i, drawn.length]).toEqual([i, expected.length]);
    for (const [place, number] of drawn.entries())
      expect(number).toBeCloseTo(expected[place] ?? Number.NaN, 1);
  }
});
