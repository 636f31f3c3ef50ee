import { latestInput } from "./focus";

/** How long after the next screen is drawn, in milliseconds. On a slow phone, taps wait until then. */
const ignoredTime = 300;

/** The taps of a double tap are closer together, in pixels. */
const tapDistance = 30;

/**
 * Called when a tap or key brings something else under the finger. The second tap of a double tap does not reach that,
 * nor does the same key if it is pressed twice. Swipes, and taps elsewhere, work at once.
 */
export function ignoreSecondTap() {
  const first = latestInput();
  const listeners = new AbortController();
  const isSecond = ({ type, key, clientX = 0, clientY = 0 }: Partial<KeyboardEvent & MouseEvent>) =>
    type === "keydown"
      ? key === first.key
      : Math.hypot(clientX - Number(first.clientX), clientY - Number(first.clientY)) < tapDistance;
  let until = Number.POSITIVE_INFINITY;
  let isIgnored = false;
  const ignore = (event: KeyboardEvent | MouseEvent) => {
    // A click has the place of its press. Those of scripts have none.
    if (event.type !== "click") isIgnored = performance.now() < until && isSecond(event);
    if (isIgnored) {
      event.preventDefault();
      event.stopImmediatePropagation();
    } else listeners.abort();
  };
  const options = { capture: true, signal: listeners.signal };
  for (const type of ["keydown", "mousedown", "click"] as const) addEventListener(type, ignore, options);
  requestAnimationFrame(() => {
    until = performance.now() + ignoredTime;
    // The click of the last press that is ignored comes later.
    setTimeout(() => listeners.abort(), 2 * ignoredTime);
  });
}
