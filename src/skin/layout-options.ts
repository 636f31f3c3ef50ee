import { desktopWidth, readOwn, screenRatios } from "#core";

/** What blocks ask about the space on the screen, apart from its current width. Each call returns a new object. */

export const getScreenOptions = () => ({ ...screenRatios });

/** The widgets use larger text too when the phone's text size reaches one of these, in pixels. */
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

function shareOf(shares: Shares, blockType: string) {
  const share = readOwn(shares, blockType) ?? 1;
  return typeof share === "number" ? share : { ...share };
}

/** How much of a block must be in view before it animates, by the kind of chart. */
export const getBlockPercentInViewportToStartAnimate = (blockType: string) => shareOf(phoneShares, blockType);

export const getBlockPercentInViewportToStartAnimateDesktop = (blockType: string) =>
  shareOf(desktopShares, blockType);
