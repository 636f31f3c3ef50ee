import { expect, test } from "vitest";
import { PExp } from "#processing";

test("an expression reaches data and harmless operations only", () => {
  const scope = { total: 1234.5, rows: [{ constructor: "Tom" }] };
  expect(new PExp("Amount total format='@###,###.00'").eval(scope)).toBe("$1,234.50");
  expect(new PExp("rows[0].constructor").eval(scope)).toBe("Tom");
  expect(() => new PExp("rows.constructor.constructor('return 1')()").eval(scope)).toThrow();
});
