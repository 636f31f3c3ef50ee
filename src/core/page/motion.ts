/** How long a motion may take, in milliseconds: no time for customers who asked their device for less of it. */
export const motionTime = (time: number) =>
  matchMedia("(prefers-reduced-motion: reduce)").matches ? 0 : time;

/** Scrolls so that the eye can follow. */
export const scrollSmoothly = (element: Element, top: number) =>
  element.scrollTo({ top, behavior: motionTime(1) ? "smooth" : "auto" });
