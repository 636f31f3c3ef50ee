import { snapdom } from "@zumer/snapdom";
import { jsPDF } from "jspdf";
import { prepareForSafari } from "./for-safari";
import { findEnd, findPieces, showOnly } from "./page-breaks";

/** Pixels for each point on paper, so that text is sharp. */
const density = 2.5;
/** The scale of hosts refers to a picture with this number of pixels for each CSS pixel. */
const hostDensity = 3;
/** The white edge of the paper, in points. */
const margin = 28;
/** The greatest width of the text of a story, in CSS pixels. On wider screens it has empty edges. */
const widestStory = 680;

interface DrawingOptions {
  /** Pixels of the host's picture for each point on paper. By default, the element is as wide as the paper allows. */
  scale?: number;
  /** Where the drawing starts inside the margins, in points. */
  x?: number;
  y?: number;
  /** The full height of the element in CSS pixels, including the part that is only visible after scrolling. */
  contentHeight?: number;
}

/** Adds a copy after an element, outside the screen, with the styles for paper. */
function copyForPaper(element: HTMLElement, contentHeight?: number) {
  const copy = element.cloneNode(true) as HTMLElement;
  copy.setAttribute("aria-hidden", "true");
  copy.classList.add("quorv-on-paper");
  // Radio buttons with the same name would deselect those in the story.
  for (const input of copy.querySelectorAll("input")) input.name = "";
  // Pinned blocks return to their position in the story.
  for (const pinned of copy.querySelectorAll(".pstory-collapse-enabled.pstory-fixed")) {
    pinned.classList.remove("pstory-fixed");
    pinned.removeAttribute("style");
  }
  for (const space of copy.querySelectorAll(".quorv-pinned-place")) space.remove();
  for (const frame of copy.querySelectorAll(".quorv-collapsed")) frame.classList.remove("quorv-collapsed");
  for (const counting of copy.querySelectorAll<HTMLElement>("[data-written]"))
    counting.textContent = counting.dataset.written ?? "";
  const frame = ".pstory-frame";
  const story = element.matches(frame) ? element : element.querySelector<HTMLElement>(frame);
  const edges = Math.max(0, (story?.offsetWidth ?? 0) - widestStory);
  const width = `${element.offsetWidth - edges}px`;
  // The content may need less height than the element has on the screen, or than the host says.
  const maxHeight = contentHeight ? `${contentHeight}px` : "none";
  Object.assign(copy.style, { position: "fixed", top: "0", left: "-300vw", overflow: "visible" });
  Object.assign(copy.style, { width, height: "auto", minHeight: "0", maxHeight });
  element.after(copy);
  prepareForSafari(copy);
  if (!contentHeight) copy.style.height = `${copy.scrollHeight}px`;
  return copy;
}

/** Skips all animations to their end. */
function finishAnimations(copy: Element) {
  for (const animation of copy.getAnimations({ subtree: true }))
    if (animation.effect?.getComputedTiming().endTime !== Infinity) animation.finish();
}

/** Creates a PDF file of A4 pages with elements drawn on them. */
export class PrintedPages {
  private readonly pdf = new jsPDF({ orientation: "portrait", unit: "pt", format: "a4" });
  private isEmpty = true;

  /** Draws an element on new pages, as many as it needs. The page still reacts to the customer meanwhile. */
  async add(element: HTMLElement, { scale, x = 0, y = 0, contentHeight }: DrawingOptions = {}) {
    if (!element.offsetWidth) throw new Error("the element is hidden, or not on the page");
    const copy = copyForPaper(element, contentHeight);
    try {
      const { width: paperWidth, height: paperHeight } = this.pdf.internal.pageSize;
      const { top, bottom, width } = copy.getBoundingClientRect();
      /** Points on paper for each CSS pixel. */
      const zoom = Math.min((paperWidth - 2 * margin - x) / width, scale ? hostDensity / scale : Infinity);
      const pageHeight = (paperHeight - 2 * margin) / zoom;
      if (!(zoom > 0 && pageHeight > y / zoom)) throw new Error("its position is outside the paper");
      const pieces = findPieces(copy, pageHeight);
      for (let start = top, above = y; start < bottom; above = 0) {
        const lowest = start + pageHeight - above / zoom;
        const end = lowest < bottom ? findEnd(pieces, start, lowest) : bottom;
        const offset = showOnly(pieces, start, end);
        finishAnimations(copy);
        const part = { y: start - top - offset, height: end - start };
        const picture = await this.draw(copy, part, density * zoom);
        if (!this.isEmpty) this.pdf.addPage();
        this.isEmpty = false;
        this.fillPage(getComputedStyle(copy).backgroundColor);
        this.pdf.addImage(picture, "JPEG", margin + x, margin + above, width * zoom, (end - start) * zoom);
        // The next page begins with the next piece, without the space or the line above it.
        const rest = pieces.filter((piece) => piece.bottom > end + 0.5).map((piece) => piece.top);
        start = Math.max(end, Math.min(...rest));
      }
    } finally {
      copy.remove();
    }
  }

  /** Fills the whole page with the background colour of a dark story. */
  private fillPage(background: string) {
    const [red = 255, green = 255, blue = 255] = /^rgb\(/.test(background)
      ? (background.match(/\d+/g) ?? []).map(Number)
      : [];
    if (red + green + blue === 3 * 255) return;
    const { width, height } = this.pdf.internal.pageSize;
    this.pdf.setFillColor(red, green, blue).rect(0, 0, width, height, "F");
  }

  /** Draws a part of an element, from one height to another. */
  private async draw(element: HTMLElement, { y, height }: { y: number; height: number }, scale: number) {
    const drawing = await snapdom(element, { fast: false });
    if (!element.isConnected) throw new Error("it was removed from the page");
    const { contentX, contentY, w0: width } = drawing.meta;
    const crop = { x: contentX, y: contentY + y, width, height };
    const picture = await drawing.toCanvas({ scale, dpr: 1, backgroundColor: "#fff", crop });
    return picture.toDataURL("image/jpeg", 0.8);
  }

  save(fileName: string) {
    this.pdf.save(fileName);
  }
}
