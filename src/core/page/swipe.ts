export type SwipeDirection = "left" | "right";

/** The least way of a swipe, in pixels. */
const shortest = 30;

/** So far, in pixels, a pointer may tremble before its click is no click. */
const tremble = 5;

/** The way to the side; nothing where the pointer rather goes up or down. */
function wayOf(start: PointerEvent, { clientX, clientY }: PointerEvent) {
  const [across, along] = [clientX - start.clientX, clientY - start.clientY];
  return Math.abs(across) >= Math.abs(along) ? across : 0;
}

/**
 * Calls a handler while a pointer draws something to the side, with its way from the start in pixels, and once more
 * when it has left. What a mouse has drawn is not clicked.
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
      drag.abort();
      way = lastWay;
      handler(way, true);
      // A click that belongs to the way comes at once.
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
      if (Math.abs(way) <= tremble) return;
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

/** Lets a mouse draw a row that scrolls. Fingers do that by themselves. */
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
