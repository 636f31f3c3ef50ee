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
  /** The dialogs below the latest choice, before and after it, until something new in them is announced. */
  private before: readonly Element[] = [];
  private now: readonly Element[] = [];

  constructor(
    frame: HTMLElement,
    private readonly signal: AbortSignal,
  ) {
    this.region = append(frame, html`<div class="quorv-accessibility-read" aria-live="polite"></div>`);
  }

  announce(before: readonly Element[], now: readonly Element[]) {
    this.before = before;
    this.now = now;
    this.setText("");
    this.announceSoon();
  }

  /** Also called when data come late: a list may be all that is new. */
  announceSoon() {
    if (this.now.length > 0) this.startTimer(announceDelay, () => this.announceNews());
  }

  private announceNews() {
    const { before, now } = this;
    const oldLines = new Set(before.flatMap(readLines));
    const news = now.flatMap(readLines).find((line) => !oldLines.has(line));
    if (!news) return;
    this.before = [];
    this.now = [];
    if (now.some((dialog) => dialog.contains(document.activeElement))) return;
    this.setText(news);
    this.startTimer(removeDelay, () => this.setText(""));
  }

  private setText(line: string) {
    if (this.region) this.region.textContent = line;
  }

  private startTimer(time: number, callback: () => void) {
    clearTimeout(this.timer);
    this.timer = after(time, this.signal, callback);
  }
}
