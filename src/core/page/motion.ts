/** The duration of an animation, in milliseconds: 0 for customers who have asked their device for less motion. */
export const animationTime = (time: number) =>
  matchMedia("(prefers-reduced-motion: reduce)").matches ? 0 : time;

const scrollBehavior = () => (animationTime(1) ? "smooth" : "auto");

/** Scrolls with an animation. */
export const scrollSmoothly = (element: Element, top: number) =>
  element.scrollTo({ top, behavior: scrollBehavior() });

/** Scrolls sideways by a distance in pixels, with an animation. */
export const scrollSideways = (element: Element, distance: number) =>
  element.scrollBy({ left: distance, behavior: scrollBehavior() });

/** Scrolls until an element is in view, if it is not. */
export const bringIntoView = (element: Element) =>
  element.scrollIntoView({ block: "nearest", behavior: scrollBehavior() });
