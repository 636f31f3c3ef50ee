export type SwipeDirection = "left" | "right";

/** The least way of a swipe, in pixels. */
const shortest = 30;

/**
 * Calls a handler when a finger has swiped to the side, and on the way says how far it has gone, in pixels; 0 when it
 * has left. Up and down it still scrolls the page, and two fingers zoom. A mouse does not swipe: its click at the end
 * would open what lies under it.
 */
export function onSwipe(
  element: HTMLElement,
  handler: (direction: SwipeDirection) => void,
  onDrag?: (way: number) => void,
) {
  element.style.touchAction = "pan-y pinch-zoom";
  let start: PointerEvent | undefined;
  const wayOf = ({ clientX, clientY }: PointerEvent) => {
    const [across, along] = start ? [clientX - start.clientX, clientY - start.clientY] : [0, 0];
    return Math.abs(across) >= Math.abs(along) ? across : 0;
  };
  const end = () => {
    if (start) onDrag?.(0);
    start = undefined;
  };
  element.addEventListener("pointerdown", (event) => {
    end();
    if (event.isPrimary && event.pointerType !== "mouse") start = event;
  });
  element.addEventListener("pointermove", (event) => {
    if (start) onDrag?.(wayOf(event));
  });
  element.addEventListener("pointercancel", end);
  element.addEventListener("pointerup", (event) => {
    const way = wayOf(event);
    end();
    if (Math.abs(way) >= shortest) handler(way < 0 ? "left" : "right");
  });
}
