import { latestInput, watchInput } from "./focus";

/** The taps of a double tap follow each other within this time, in milliseconds. */
const doubleTapTime = 500;

/** The taps of a double tap are closer together, in pixels. */
const tapDistance = 30;

/** The tap or key that has brought something else under the finger, until the customer taps or presses another. */
let first: ReturnType<typeof latestInput> | undefined;

function ignoreSecond(event: KeyboardEvent | MouseEvent) {
  const input = latestInput();
  const isClick = event.type === "click";
  // Scripts and screen readers click without a press.
  if (!first || (isClick && (event.detail === 0 || input === first))) return;
  const { key, x, y, time } = input;
  const isNear = Math.hypot(x - first.x, y - first.y) < tapDistance;
  if (isNear && key === first.key && time - first.time < doubleTapTime) {
    event.preventDefault();
    event.stopImmediatePropagation();
    // Any further click before the next press comes from a screen reader.
    if (isClick) first = input;
  } else first = undefined;
}

/**
 * Called when a tap or key brings something else under the finger. The second tap of a double tap does not reach that,
 * nor does the same key if it is pressed twice or held.
 */
export function ignoreSecondTap() {
  watchInput();
  first = latestInput();
  for (const type of ["keydown", "mousedown", "click"] as const) addEventListener(type, ignoreSecond, true);
}

/**
 * The latest use of a control that ignores double taps. An empty object stands for the control: its handler would keep
 * the page of a closed story in memory.
 */
let latestUse = { control: {}, time: Number.NEGATIVE_INFINITY };

/**
 * Makes a double tap on a control count once, wherever its second tap is. It doesn't reach what the first one has
 * brought under the finger either. If the customer has used another such control in between, it is no double tap.
 */
export function ignoreDoubleTaps<Arguments extends unknown[]>(handler: (...given: Arguments) => void) {
  const control = {};
  return (...given: Arguments) => {
    const time = performance.now();
    if (latestUse.control === control && time - latestUse.time < doubleTapTime) return;
    latestUse = { control, time };
    ignoreSecondTap();
    handler(...given);
  };
}
