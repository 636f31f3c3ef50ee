export type SwipeDirection = "left" | "right";

/** The least way of a swipe, in pixels. */
const shortest = 30;

/**
 * Hears a finger that swipes to the side. Up and down it still scrolls the page, and two fingers zoom. A mouse does not
 * swipe: its click at the end would open what lies under it.
 */
export function onSwipe(element: HTMLElement, handler: (direction: SwipeDirection) => void) {
  element.style.touchAction = "pan-y pinch-zoom";
  let start: PointerEvent | undefined;
  element.addEventListener("pointerdown", (event) => {
    start = event.isPrimary && event.pointerType !== "mouse" ? event : undefined;
  });
  element.addEventListener("pointercancel", () => {
    start = undefined;
  });
  element.addEventListener("pointerup", ({ clientX, clientY }) => {
    if (!start) return;
    const [across, along] = [clientX - start.clientX, clientY - start.clientY];
    start = undefined;
    if (Math.abs(across) >= Math.max(shortest, Math.abs(along))) handler(across < 0 ? "left" : "right");
  });
}
