/** How long a motion may take, in milliseconds: no time for customers who asked their device for less of it. */
export const motionTime = (time: number) =>
  matchMedia("(prefers-reduced-motion: reduce)").matches ? 0 : time;

const scrollBehavior = () => (motionTime(1) ? "smooth" : "auto");

/** Scrolls so that the eye can follow. */
export const scrollSmoothly = (element: Element, top: number) =>
  element.scrollTo({ top, behavior: scrollBehavior() });

/** Scrolls sideways by some pixels, so that the eye can follow. */
export const scrollAside = (element: Element, distance: number) =>
  element.scrollBy({ left: distance, behavior: scrollBehavior() });

/** Scrolls as far as it takes to see an element; not at all when it is in view. */
export const bringIntoView = (element: Element) =>
  element.scrollIntoView({ block: "nearest", behavior: scrollBehavior() });
