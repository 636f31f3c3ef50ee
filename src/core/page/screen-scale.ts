/**
 * Sizes are drawn for a narrow phone and grow with the screen. Each kind of part has widths of its own at which it
 * does so, and some go by the window, others by the root of the widgets: they stand here side by side because they look
 * alike, and stay apart because customers would see charts and texts change size.
 */
export interface ScreenRatios {
  ratio_medium: number;
  ratio_large: number;
}

export const screenRatios: Readonly<ScreenRatios> = { ratio_medium: 1.08, ratio_large: 1.23 };

/** Widgets count as wide from here on, as on a desktop. */
export const desktopWidth = 790;

function grow(size: number, width: number, largeFrom: number, ratios: ScreenRatios = screenRatios) {
  if (width < 347) return size;
  return size * (width < largeFrom ? ratios.ratio_medium : ratios.ratio_large);
}

/** Texts and marks in a block, by the width of the root. On a desktop they are as on a medium phone. */
export const growBlockPart = (size: number, rootWidth: number) =>
  rootWidth < desktopWidth ? grow(size, rootWidth, 396) : size * screenRatios.ratio_medium;

/** What stays in view of a pinned block, by the width of the root. */
export const growPinnedBlock = (size: number, rootWidth: number) => grow(size, rootWidth, 396);

/** Columns and pins, by the width of the window. From the desktop's width on they don't grow, if they know it. */
export const growColumns = (
  size: number,
  windowWidth: number,
  ratios: ScreenRatios,
  unscaledFrom = Number.POSITIVE_INFINITY,
) => (windowWidth < unscaledFrom ? grow(size, windowWidth, 414, ratios) : size);

/** Time lines and grouped horizontal bars, by the width of the window. */
export const growTimeLine = (size: number, windowWidth: number, ratios: ScreenRatios) =>
  growColumns(size, windowWidth, ratios, desktopWidth);

/** Lines over months grow on phones only, by the width of the root. */
export const growMonthLine = (size: number, rootWidth: number, deviceType: string, ratios: ScreenRatios) =>
  /tablet|desktop/.test(deviceType) ? size : grow(size, rootWidth, 396, ratios);
