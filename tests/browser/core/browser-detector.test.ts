/*
 * Keeps the detected data first, then overrides the device type and resets it with null, to show
 * that no other field changes. The expected values hold for Chrome on Linux.
 */
import { expect, test } from "vitest";
import { browserDetector } from "#core";

test("a host may override the device class of its widgets, and reset it", () => {
  const before = browserDetector.getBrowserData();
  expect(before).toMatchObject({
    browser: "Chrome",
    os: "Linux",
    deviceType: "quorv-desktop",
    isMSIE: false,
  });
  browserDetector.setDeviceType("quorv-mobile");
  expect(browserDetector.getBrowserData()).toEqual({ ...before, deviceType: "quorv-mobile" });
  browserDetector.setDeviceType(null);
  expect(browserDetector.getBrowserData()).toEqual(before);
});
