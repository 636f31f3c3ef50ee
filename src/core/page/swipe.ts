import { abort } from "../tools/abort";

export type SwipeDirection = "left" | "right";

/** The shortest swipe, in pixels. */
const minSwipe = 30;

/**
 * How far a pointer may move during a click, in pixels. Fingers and pens slide a little during a tap, but a swipe never
 * opens what is under it.
 */
const maxClickMove = (pointerType: string) => (pointerType === "mouse" ? 5 : minSwipe - 1);

/** How far a pointer has moved sideways, in pixels, or 0 if it has moved further up or down. */
function sidewaysDistance(start: PointerEvent, { clientX, clientY }: PointerEvent) {
  const [horizontal, vertical] = [clientX - start.clientX, clientY - start.clientY];
  return Math.abs(horizontal) >= Math.abs(vertical) ? horizontal : 0;
}

/**
 * Calls a handler while a pointer drags an element sideways, with the distance in pixels, and once more at the end. The
 * click after a drag is ignored.
 */
export function onDrag(
  element: HTMLElement,
  accepts: (pointerType: string) => boolean,
  handler: (distance: number, hasEnded: boolean) => void,
) {
  let hasDragged = false;
  element.addEventListener("pointerdown", (start) => {
    hasDragged = false;
    if (!start.isPrimary || start.button > 0 || !accepts(start.pointerType)) return;
    const drag = new AbortController();
    const { signal } = drag;
    const finish = (distance: number) => {
      abort(drag);
      handler(distance, true);
      hasDragged = Math.abs(distance) > maxClickMove(start.pointerType);
      // The click after this drag comes before the timer.
      setTimeout(() => {
        hasDragged = false;
      });
    };
    const { ownerDocument: page } = element;
    page.addEventListener("pointermove", (event) => handler(sidewaysDistance(start, event), false), {
      signal,
    });
    page.addEventListener("pointerup", (event) => finish(sidewaysDistance(start, event)), { signal });
    page.addEventListener("pointercancel", () => finish(0), { signal });
  });
  element.addEventListener("dragstart", (event) => event.preventDefault());
  element.addEventListener(
    "click",
    (event) => {
      if (!hasDragged) return;
      event.preventDefault();
      event.stopPropagation();
    },
    { capture: true },
  );
}

/**
 * Calls a handler after a swipe to the side. During the swipe, `onMove` gets its distance in pixels, and at the end 0.
 * A finger can still scroll the page up and down, and two fingers can zoom.
 */
export function onSwipe(
  element: HTMLElement,
  handler: (direction: SwipeDirection) => void,
  onMove?: (distance: number) => void,
) {
  element.style.touchAction = "pan-y pinch-zoom";
  onDrag(
    element,
    () => true,
    (distance, hasEnded) => {
      onMove?.(hasEnded ? 0 : distance);
      if (hasEnded && Math.abs(distance) >= minSwipe) handler(distance < 0 ? "left" : "right");
    },
  );
}

/** Makes the left and right arrow keys work like swipes. */
export function onArrowKeys(element: HTMLElement, handler: (direction: SwipeDirection) => void) {
  element.addEventListener("keydown", ({ key }) => {
    if (key === "ArrowLeft") handler("left");
    if (key === "ArrowRight") handler("right");
  });
}

/** Lets a mouse scroll a row by dragging it. For fingers the browser does so itself. */
export function scrollByMouse(row: HTMLElement) {
  let start: number | undefined;
  onDrag(
    row,
    (pointerType) => pointerType === "mouse",
    (distance, hasEnded) => {
      start ??= row.scrollLeft;
      row.scrollLeft = start - distance;
      if (hasEnded) start = undefined;
    },
  );
}
