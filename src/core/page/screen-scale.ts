/** The sizes of pinned blocks and of parts of blocks are those of a narrow phone. Wider widgets multiply them. */
export const screenRatios = { ratio_medium: 1.08, ratio_large: 1.23 } as const;

/** From this width on, widgets have the layout of a desktop. */
export const desktopWidth = 790;

/** The size of a pinned block for this width of the widgets. */
export function scalePinnedBlock(size: number, width: number) {
  if (width < 347) return size;
  return size * (width < 396 ? screenRatios.ratio_medium : screenRatios.ratio_large);
}

/** The size of texts and marks in a block for this width of the widgets. On a desktop it is that of a medium phone. */
export const scaleBlockPart = (size: number, width: number) =>
  width < desktopWidth ? scalePinnedBlock(size, width) : size * screenRatios.ratio_medium;
