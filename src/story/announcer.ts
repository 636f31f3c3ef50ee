import { after, append, html, spokenText } from "#core";

/**
 * Time from a choice to its announcement, in milliseconds. If the focus has moved to the new content by then, screen
 * readers read that anyway.
 */
const announceDelay = 700;

/** An announcement is removed after this time, in milliseconds, so that nobody finds it later. */
const removeDelay = 5000;

const isText = ({ nodeType, nodeValue }: Node) => nodeType === Node.TEXT_NODE && Boolean(nodeValue?.trim());

/** The texts of an element, as a screen reader reads them. */
function readLines(element: Element): string[] {
  if (element.ariaHidden === "true" || (element as HTMLElement).hidden) return [];
  const lines = [...element.childNodes].some(isText)
    ? [spokenText(element).trim()]
    : [...element.children].flatMap(readLines);
  return element.ariaLabel ? [element.ariaLabel, ...lines] : lines;
}

/** Announces to screen readers what a choice has changed in the dialogs below it: the first new line. */
export class Announcer {
  private readonly region: HTMLElement | null;
  private timer?: ReturnType<typeof after>;

  constructor(
    frame: HTMLElement,
    private readonly signal: AbortSignal,
  ) {
    this.region = append(frame, html`<div class="quorv-accessibility-read" aria-live="polite"></div>`);
  }

  /** Called with the dialogs below the choice, before and after it. */
  announce(before: readonly Element[], now: readonly Element[]) {
    this.setText("");
    this.startTimer(announceDelay, () => {
      if (now.some((dialog) => dialog.contains(document.activeElement))) return;
      const oldLines = new Set(before.flatMap(readLines));
      this.setText(now.flatMap(readLines).find((line) => !oldLines.has(line)) ?? "");
      this.startTimer(removeDelay, () => this.setText(""));
    });
  }

  private setText(line: string) {
    if (this.region) this.region.textContent = line;
  }

  private startTimer(time: number, callback: () => void) {
    clearTimeout(this.timer);
    this.timer = after(time, this.signal, callback);
  }
}
