import { after, append, html, spokenText } from "#core";

/** In milliseconds after a choice. What has the focus by then is read anyway, and needs no announcement. */
const pause = 700;

/** How long an announcement stays on the page, in milliseconds: nobody should come across it later. */
const stay = 5000;

const isText = ({ nodeType, nodeValue }: Node) => nodeType === Node.TEXT_NODE && Boolean(nodeValue?.trim());

/** The texts of an element, one by one as a screen reader comes to them. */
function readLines(element: Element): string[] {
  if (element.ariaHidden === "true" || (element as HTMLElement).hidden) return [];
  const lines = [...element.childNodes].some(isText)
    ? [spokenText(element).trim()]
    : [...element.children].flatMap(readLines);
  return element.ariaLabel ? [element.ariaLabel, ...lines] : lines;
}

/** Tells screen readers what a choice has changed below it: the first line that is new, once and politely. */
export class Announcer {
  private readonly region: HTMLElement | null;
  private timer?: ReturnType<typeof after>;

  constructor(
    frame: HTMLElement,
    private readonly signal: AbortSignal,
  ) {
    this.region = append(frame, html`<div class="quorv-accessibility-read" aria-live="polite"></div>`);
  }

  /** Called with the dialogs below the choice, as they were and as they are now. */
  announce(before: readonly Element[], now: readonly Element[]) {
    this.tell("");
    this.wait(pause, () => {
      if (now.some((dialog) => dialog.contains(document.activeElement))) return;
      const known = new Set(before.flatMap(readLines));
      this.tell(now.flatMap(readLines).find((line) => !known.has(line)) ?? "");
      this.wait(stay, () => this.tell(""));
    });
  }

  private tell(line: string) {
    if (this.region) this.region.textContent = line;
  }

  private wait(time: number, step: () => void) {
    clearTimeout(this.timer);
    this.timer = after(time, this.signal, step);
  }
}
