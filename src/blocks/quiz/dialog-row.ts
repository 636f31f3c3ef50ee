import { putFocusAttr, scrollSmoothly } from "#core";
import { quizClasses } from "#story";

/** The next question is in full view after this time, in milliseconds. Earlier taps were aimed at the one before. */
const arrivalTime = 800;

/**
 * Each page of the row ends with a question. Dialogs before it, such as a greeting, are above it. Pages that were
 * answered can't be reached by keys, also after the story has drawn them again.
 */
export function arrangeDialogs(row: HTMLElement) {
  const { page: shown = 1 } = row.dataset;
  let [page, line] = [1, 1];
  for (const dialog of row.children as HTMLCollectionOf<HTMLElement>) {
    const isQuestion = dialog.querySelector(".quorv-question-text") !== null;
    const end = isQuestion || !dialog.nextElementSibling ? -1 : "auto";
    dialog.style.gridArea = `${line} / ${page} / ${end}`;
    if (page < Number(shown)) {
      dialog.setAttribute("inert", "");
      dialog.ariaHidden = "true";
    }
    [page, line] = isQuestion ? [page + 1, 1] : [page, line + 1];
  }
}

/**
 * Slides the row of dialogs from an answered one to those that have just been drawn, and returns the first of them. The
 * move is a share of the row's width, so it stays correct when the phone is turned.
 */
export function slideToNext(answered: HTMLElement) {
  const row = answered.closest<HTMLElement>(`.${quizClasses.row}`);
  const first = row?.firstElementChild as HTMLElement | null;
  const next = answered.nextElementSibling as HTMLElement | null;
  if (!row || !first || !next) return undefined;
  arrangeDialogs(row);
  answered.classList.remove("quorv-trivia-animate-in");
  answered.classList.add("quorv-trivia-animate-out");
  for (let shown: Element | null = next; shown; shown = shown.nextElementSibling) {
    shown.classList.add("quorv-trivia-animate-in");
  }
  const distance = first.offsetLeft - next.offsetLeft;
  row.style.transform = `translateX(${(100 * distance) / row.offsetWidth}%)`;
  row.animate({ pointerEvents: ["none", "none"] }, arrivalTime);
  const story = row.closest(".pstory-frame");
  if (story) scrollSmoothly(story, 0);
  return next;
}

/** Moves the focus to the new page, and makes the old one unreachable. */
export function moveFocusTo(next: HTMLElement) {
  const text =
    next.querySelector<HTMLElement>(".quorv-question-text") ??
    next.querySelector<HTMLElement>(".pstory-block-text .pstory-block-content");
  if (text) {
    putFocusAttr(text);
    text.focus({ preventScroll: true });
  }
  const row = next.parentElement;
  if (!row) return;
  row.dataset.page = next.style.gridColumnStart;
  arrangeDialogs(row);
}
