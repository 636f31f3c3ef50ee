/*
 * Tests TypedTable on one small table of payments: grouping its rows, logging each step, and
 * handling a row that gives no group value. The table is shared by the tests, so none may change
 * it, and the log level and story settings are reset after each.
 */
import { afterEach, expect, test, vi } from "vitest";
import { logger, logLevels, storySettings } from "#core";
import { TypedTable } from "#processing";
import { resetStorySettings } from "./story-settings";

const payments = new TypedTable({
  type: "PTable",
  name: "payments",
  cols: ["shop", "amount"],
  rows: [
    ["Food & Drinks ", 2],
    ["Food & Drinks", 3],
    ["Fuel", null],
  ],
});

afterEach(() => {
  logger.mode = logLevels.ERROR.value;
  resetStorySettings();
});

test("scripts can group rows by a computed text, and change the resulting copies", () => {
  const groups = payments.getAsGroupedTable(([shop]) => String(shop));
  expect(groups.map(({ encValue, value, rows }) => [encValue, value, rows.length])).toEqual([
    ["Food--Drinks", "Food & Drinks", 2],
    ["Fuel", "Fuel", 1],
  ]);
  // Emptying a row of the group must leave the amount 2 in the source table.
  groups[0]?.rows[0]?.splice(0);
  expect(payments.getValue(0, "amount")).toBe(2);
});

test("the most detailed log names the table of each step, and how derived tables were made", () => {
  const print = vi.spyOn(console, "log").mockReturnValue();
  logger.mode = logLevels.VERBOSE.value;
  // Only Fuel matches, and its amount is null, so the sum is 0. The second step is logged under a
  // name that contains the first.
  payments.filterIn("shop", ["Fuel", "Rent"]).sum("amount");
  expect(print.mock.calls.flat()).toEqual([
    "Calling 'payments'.filterIn(shop, Fuel,Rent)",
    "Calling 'payments.filterIn(shop, Fuel,Rent)'.sum(amount)",
    "Result: 0",
  ]);
});

test("a row without a value is left out and logged; on the server it throws", () => {
  const print = vi.spyOn(console, "error").mockReturnValue();
  expect(payments.groupByExpression("amount").map(({ groupedKey }) => groupedKey)).toEqual(["2", "3"]);
  const failure = "payments'.groupByExpression(amount) Error: Failed to evaluate row 2, ignoring row";
  expect(print.mock.calls).toEqual([[`<< ERROR >>: ${failure}`]]);

  // The same failure on row 2, which was skipped above, now stops the whole grouping.
  storySettings.configMap.context = "server";
  expect(() => payments.groupByExpression("amount")).toThrow(failure);
});
