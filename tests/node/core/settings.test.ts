/*
 * Checks how settings are layered and read: a project's settings, the request contexts derived
 * from them, the type check on reading, and the settings a story may set for itself. Each test
 * makes its own settings object, so no value passes from one test to the next.
 */
import { expect, test, vi } from "vitest";
import { ProjectSettings, StorySettings } from "#core";

test("a later layer replaces a whole setting, also with null", () => {
  const settings = new ProjectSettings();
  settings.setConfig({ pieChartConfigs: { doAnimations: false }, indicatorType: null });
  // A call without an argument must leave the earlier layer as it is.
  settings.setConfig();
  expect(settings.getConfig("pieChartConfigs")).toEqual({ doAnimations: false });
  expect(settings.getConfig("indicatorType")).toBeNull();
  // A plain property lookup would find the constructor inherited from Object.prototype, so
  // undefined shows that inherited members don't count as settings.
  expect(settings.getConfig("constructor")).toBeUndefined();
});

test.each([
  ["getInsights", "agent", "agent"],
  ["getInsights", "", "sampleTopRelevant"],
  ["getInsights", 5, "sampleTopRelevant"],
  ["getInsights", "branch", "branch"],
  ["getStoryQueryData", undefined, "dashboard"],
  ["emptied", undefined, "dashboard"],
])("the request %s of a start with the context %j has the context %s", (type, override, context) => {
  const settings = new ProjectSettings();
  // An empty context counts as none, so this type still gets dashboard.
  settings.setConfig({ emptied: "" });
  expect(settings.getApiCtxId(type, override)).toBe(context);
});

test("a setting of the wrong type is logged, and the reader's default is used", () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  const settings = new ProjectSettings();
  settings.setConfig({ showASIcon: "false" });
  expect(settings.verifyConfig("showASIcon", true)).toBe(true);
  expect(settings.verifyConfig("neverSet", 500)).toBe(500);
  // Two settings were read, but one message is expected: the setting that was never set falls back
  // to 500 in silence.
  expect(log.mock.calls).toEqual([
    [
      "Wrong assignment in projectConfiguration.setConfig to the config showASIcon, value must be a boolean type.",
    ],
  ]);
});

test("a story can set only known settings", () => {
  const settings = new StorySettings();
  for (const [key, value] of [
    ["lang", "he"],
    ["currencySymbol", null],
    ["dateFormat", "undefined"],
    ["amountFormat", ""],
    ["supportCollapse", true],
  ] as const) {
    settings.setConfig(key, value);
  }
  // Null and the text "undefined" leave the defaults in place, while an empty string is a value of
  // its own and is stored.
  expect(settings.configMap).toMatchObject({ currencySymbol: "$", dateFormat: "MM/DD/YY", amountFormat: "" });
  expect(settings.getConfig("supportCollapse")).toBeNull();
  expect(settings.isRtl()).toBe(true);
});
