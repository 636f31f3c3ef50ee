import { animationTime } from "#core";

/** Formats a number with the separators of a given text: 1200 in the form of "1.234" is "1.200". */
function formatLike(pattern: string, value: number) {
  const digits = [...String(value)];
  let text = "";
  for (const character of [...pattern].reverse()) {
    if (digits.length === 0) break;
    text = (/\d/.test(character) ? digits.pop() : character) + text;
  }
  return text;
}

/** Counts the whole part of an amount up from 0 to the original text. */
export function countUp(amount: Element, duration: number, signal: AbortSignal) {
  const number = amount.querySelector<HTMLElement>(".quorv-int-num");
  const written = number?.textContent ?? "";
  const target = Number(written.replace(/\D/g, ""));
  const time = animationTime(duration);
  if (!number || !target || !time) return;
  for (const part of amount.querySelectorAll(".quorv-int-num, .quorv-currency"))
    part.classList.add("quorv-fade-in");
  // Printed pages show the final amount.
  number.dataset.written = written;
  const start = performance.now();
  const step = () => {
    // The customer may have chosen another month, which replaces this amount.
    if (signal.aborted || !number.isConnected) return;
    const share = Math.min(1, (performance.now() - start) / time);
    const value = Math.ceil(target * (0.5 - Math.cos(Math.PI * share) / 2));
    number.textContent = share < 1 ? formatLike(written, value) : written;
    if (share < 1) requestAnimationFrame(step);
  };
  step();
}
