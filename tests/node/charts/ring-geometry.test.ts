import { expect, test } from "vitest";
import { layOutRing, type RingShape } from "../../../src/charts/ring-geometry";

const shape: RingShape = { ring: [20, 30], chosenRing: [18, 32], gap: 0, cornerRadius: 0 };
const degrees = ({ angle }: { angle: number }) => Math.round((180 * angle) / Math.PI);

test("the largest slice starts at the top in any order, and small ones can still be tapped", () => {
  // 80 and 20, each plus a twentieth of the total: 85 and 25 parts of 110
  expect(layOutRing([20, -80], shape).map(degrees)).toEqual([319, 139]);
  expect(layOutRing([1000, 1], shape).map(degrees)).toEqual([172, 352]);
});

test("a chosen slice has its own outline", () => {
  const [slice] = layOutRing([1], shape);
  expect(slice?.path).toContain("A30,30");
  expect(slice?.chosenPath).toContain("A32,32");
});

test("half a ring runs from left to right in the given order", () => {
  expect(layOutRing([1, 1, 2], { ...shape, isArch: true }).map(degrees)).toEqual([-67, -22, 45]);
});
