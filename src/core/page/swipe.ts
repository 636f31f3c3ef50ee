import { abort } from "../tools/abort";

export type SwipeDirection = "left" | "right";

/** The least way of a swipe, in pixels. */
const shortest = 30;

/** A pointer that has moved further than this, in pixels, has dragged and not clicked. */
const longestClick = 5;

/** How far a pointer has moved sideways, in pixels; 0 if it has moved further up or down. */
function wayOf(start: PointerEvent, { clientX, clientY }: PointerEvent) {
  const [horizontal, vertical] = [clientX - start.clientX, clientY - start.clientY];
  return Math.abs(horizontal) >= Math.abs(vertical) ? horizontal : 0;
}

/**
 * Calls a handler while a pointer drags an element sideways, with the distance in pixels, and once more at the end. The
 * click with which a mouse ends its drag is ignored.
 */
export function onDrag(
  element: HTMLElement,
  accepts: (pointerType: string) => boolean,
  handler: (way: number, hasLeft: boolean) => void,
) {
  let way = 0;
  element.addEventListener("pointerdown", (start) => {
    way = 0;
    if (!start.isPrimary || start.button > 0 || !accepts(start.pointerType)) return;
    const drag = new AbortController();
    const { signal } = drag;
    const leave = (lastWay: number) => {
      abort(drag);
      way = lastWay;
      handler(way, true);
      // The click of this drag, if any, comes before the timer.
      setTimeout(() => {
        way = 0;
      });
    };
    const { ownerDocument: page } = element;
    page.addEventListener(
      "pointermove",
      (event) => {
        way = wayOf(start, event);
        handler(way, false);
      },
      { signal },
    );
    page.addEventListener("pointerup", (event) => leave(wayOf(start, event)), { signal });
    page.addEventListener("pointercancel", () => leave(0), { signal });
  });
  element.addEventListener("dragstart", (event) => event.preventDefault());
  element.addEventListener(
    "click",
    (event) => {
      if (Math.abs(way) <= longestClick) return;
      event.preventDefault();
      event.stopPropagation();
    },
    { capture: true },
  );
}

/**
 * Calls a handler when a finger or a mouse has swiped to the side, and on the way reports how far it has gone, in
 * pixels; 0 when it has left. Up and down a finger still scrolls the page, and two fingers zoom.
 */
export function onSwipe(
  element: HTMLElement,
  handler: (direction: SwipeDirection) => void,
  follow?: (way: number) => void,
) {
  element.style.touchAction = "pan-y pinch-zoom";
  onDrag(
    element,
    () => true,
    (way, hasLeft) => {
      follow?.(hasLeft ? 0 : way);
      if (hasLeft && Math.abs(way) >= shortest) handler(way < 0 ? "left" : "right");
    },
  );
}

/** Lets the arrow keys do what swipes in their direction do. */
export function onArrowKeys(element: HTMLElement, handler: (direction: SwipeDirection) => void) {
  element.addEventListener("keydown", ({ key }) => {
    if (key === "ArrowLeft") handler("left");
    if (key === "ArrowRight") handler("right");
  });
}

/** Lets a mouse scroll a row by dragging it. For fingers the browser does that. */
export function scrollByMouse(row: HTMLElement) {
  let start: number | undefined;
  onDrag(
    row,
    (pointerType) => pointerType === "mouse",
    (way, hasLeft) => {
      start ??= row.scrollLeft;
      row.scrollLeft = start - way;
      if (hasLeft) start = undefined;
    },
  );
}
