import { putFocusAttr, scrollSmoothly } from "#core";
import { quizClasses } from "#story";

/**
 * Slides the row of dialogs from an answered one to the last one, which has just been drawn. The move is a share of the
 * row's width, so it stays right when the phone is turned.
 */
export function slideOn(answered: HTMLElement) {
  const row = answered.closest<HTMLElement>(`.${quizClasses.row}`);
  const first = row?.firstElementChild as HTMLElement | null;
  const next = row?.lastElementChild as HTMLElement | null;
  if (!row || !first || !next || next === answered) return undefined;
  answered.classList.remove("quorv-trivia-animate-in");
  answered.classList.add("quorv-trivia-animate-out");
  next.classList.add("quorv-trivia-animate-in");
  const distance = first.offsetLeft - next.offsetLeft;
  row.style.transform = `translateX(${(100 * distance) / row.offsetWidth}%)`;
  const story = row.closest(".pstory-frame");
  if (story) scrollSmoothly(story, 0);
  return next;
}

/** Moves the focus to the question or the score that has slid in, and takes the answered question out of reach. */
export function settleOn(next: HTMLElement, answered: HTMLElement) {
  const text =
    next.querySelector<HTMLElement>(".quorv-question-text") ??
    next.querySelector<HTMLElement>(".pstory-block-text .pstory-block-content");
  if (text) {
    putFocusAttr(text);
    text.focus({ preventScroll: true });
  }
  answered.setAttribute("inert", "");
  answered.ariaHidden = "true";
}
