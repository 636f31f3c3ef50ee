/*
 * Feeds the detectors plain maps that stand for a web view's navigator. Browser, version and
 * system come from several of its texts, the device type from the user agent together with the
 * number of touch points.
 */
import { expect, test } from "vitest";
import { detectBrowser, detectDeviceType } from "#core";

/**
 * Fields left out become empty texts and zero touch points, so a row names just what matters for
 * its result.
 */
const webView = (
  userAgent: string,
  { vendor = "", platform = "", appVersion = "", maxTouchPoints = 0 } = {},
) => ({ userAgent, vendor, platform, appVersion, maxTouchPoints });

const android =
  "Mozilla/5.0 (Linux; Android 12; Pixel 6; wv) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/101.0.4951 Mobile Safari/537.36";
const safari = "AppleWebKit/605.1.15 (KHTML, like Gecko) Version/15.4 Mobile/15E148";

test.each([
  [webView(android, { vendor: "Google Inc.", platform: "Linux aarch64" }), "Chrome", 101, "Linux"],
  [
    webView(`Mozilla/5.0 (iPhone; CPU iPhone OS 15_4 like Mac OS X) ${safari}`, {
      vendor: "Apple Computer, Inc.",
      platform: "iPhone",
    }),
    "Safari",
    15.4,
    "iPhone/iPod/iPad",
  ],
  [webView("Mozilla/4.0 (compatible; MSIE 10.0)", { platform: "Win32" }), "Explorer", 10, "Windows"],
  [webView("A reader"), "An unknown browser", "an unknown version", "an unknown OS"],
])("the browser, version and system are detected for %j", (texts, browser, version, os) => {
  expect(detectBrowser(texts)).toMatchObject({ browser, version, os, isMSIE: browser === "Explorer" });
});

// The user agent alone is not enough: the same Macintosh text means a tablet with 5 touch points
// and a desktop with 0, while Windows stays a desktop even with 10. For Android, the word "Mobile"
// separates phones from tablets.
test.each([
  [android, 5, "quorv-mobile"],
  [android.replace("Mobile ", ""), 5, "quorv-tablet"],
  [`Mozilla/5.0 (iPhone; CPU iPhone OS 15_4 like Mac OS X) ${safari}`, 5, "quorv-mobile"],
  [`Mozilla/5.0 (iPad; CPU OS 15_4 like Mac OS X) ${safari}`, 5, "quorv-tablet"],
  ["Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 Safari/605.1.15", 5, "quorv-tablet"],
  [
    "Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 Safari/605.1.15",
    0,
    "quorv-desktop",
  ],
  ["Mozilla/5.0 (Windows NT 10.0; Win64; x64) Chrome/101.0 Safari/537.36", 10, "quorv-desktop"],
])("the device type is detected for %s with %i touch points", (userAgent, maxTouchPoints, expected) => {
  expect(detectDeviceType(webView(userAgent, { maxTouchPoints }))).toBe(expected);
});
