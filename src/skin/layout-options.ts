import { desktopWidth, readOwn, screenRatios } from "#core";

/** Options for the size of the screen. Each call returns a new object. */

export const getScreenOptions = () => ({ ...screenRatios });

/** The widgets enlarge their text when the text size of the phone reaches one of these, in pixels. */
export const getAccessibilityFontSizes = () => ({
  base_text_size: 17,
  medium_text_size: 19,
  large_text_size: 21,
});

export const getDesktopScreenWidth = () => desktopWidth;
export const getMobileMaxScreenWidth = () => 598;
export const hasLayout = (screenWidth: number) => screenWidth <= 375 || screenWidth >= desktopWidth;

type Shares = Readonly<Record<string, number | Readonly<Record<string, number>>>>;

const phoneShares: Shares = {
  "bar-chart": { multiVertical: 0.7, vertical: 0.7, horizontal: 0.8 },
  "pin-graph": { pinGraph: 0.7, "pin-graph": 0.7 },
  "line-chart": 0.5,
  "pie-chart": 0.2,
  "pure-bar-chart": { "pure-bar-chart": 0.5 },
};

const desktopShares: Shares = {
  "bar-chart": { multiVertical: 0.6, vertical: 0.6, horizontal: 0.6 },
  "pin-graph": { pinGraph: 0.6 },
  "line-chart": 0.6,
  "pie-chart": 0.5,
};

function getShare(shares: Shares, blockType: string) {
  const share = readOwn(shares, blockType) ?? 1;
  return typeof share === "number" ? share : { ...share };
}

/** The share of a block that must be in view before it animates, from 0 to 1. For charts it depends on their type. */
export const getBlockPercentInViewportToStartAnimate = (blockType: string) =>
  getShare(phoneShares, blockType);

export const getBlockPercentInViewportToStartAnimateDesktop = (blockType: string) =>
  getShare(desktopShares, blockType);
