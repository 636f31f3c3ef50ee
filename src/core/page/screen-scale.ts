/** Sizes are drawn for a narrow phone and grow with the widgets. Style sheets do the same for drawn charts. */
export const screenRatios = { ratio_medium: 1.08, ratio_large: 1.23 } as const;

/** Widgets count as wide from here on, as on a desktop. */
export const desktopWidth = 790;

/** What stays in view of a pinned block, by the width of the widgets. */
export function growPinnedBlock(size: number, width: number) {
  if (width < 347) return size;
  return size * (width < 396 ? screenRatios.ratio_medium : screenRatios.ratio_large);
}

/** Texts and marks in a block. On a desktop they are as on a medium phone. */
export const growBlockPart = (size: number, width: number) =>
  width < desktopWidth ? growPinnedBlock(size, width) : size * screenRatios.ratio_medium;
