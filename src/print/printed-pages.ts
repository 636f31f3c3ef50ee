import { snapdom } from "@zumer/snapdom";
import { jsPDF } from "jspdf";
import { findEnd, findPieces, showOnly } from "./page-breaks";

/** Pixels for each point on paper: text stays sharp. */
const density = 2.5;
/** Hosts count in pixels of a picture that has so many for each CSS pixel. */
const hostDensity = 3;
/** Printers leave the edges of the paper white; in points. */
const margin = 28;
/** From this width on, in CSS pixels, the text of a story gets no wider: only the edges beside it do. */
const widestStory = 680;

interface Placing {
  /** Pixels of the host's picture for each point on paper; without it the element is as wide as the paper allows. */
  scale?: number;
  /** Where the drawing starts inside the margins, in points. */
  x?: number;
  y?: number;
  /** The element's height in CSS pixels, with what can be seen by scrolling only. */
  contentHeight?: number;
}

/** Puts a copy beside an element, out of view, that looks as the element does on paper. */
function copyForPaper(element: HTMLElement, contentHeight?: number) {
  const copy = element.cloneNode(true) as HTMLElement;
  copy.setAttribute("aria-hidden", "true");
  copy.classList.add("quorv-on-paper");
  // Of two choices with the same name the page would undo the first.
  for (const input of copy.querySelectorAll("input")) input.name = "";
  // What is pinned while the story scrolls goes back into the text.
  for (const pinned of copy.querySelectorAll(".pstory-collapse-enabled.pstory-fixed")) {
    pinned.classList.remove("pstory-fixed");
    pinned.removeAttribute("style");
  }
  for (const place of copy.querySelectorAll(".quorv-pinned-place")) place.remove();
  for (const frame of copy.querySelectorAll(".quorv-collapsed")) frame.classList.remove("quorv-collapsed");
  for (const counting of copy.querySelectorAll<HTMLElement>("[data-written]"))
    counting.textContent = counting.dataset.written ?? "";
  const frame = ".pstory-frame";
  const story = element.matches(frame) ? element : element.querySelector<HTMLElement>(frame);
  const edges = Math.max(0, (story?.offsetWidth ?? 0) - widestStory);
  const width = `${element.offsetWidth - edges}px`;
  // Content may need less space than it has on the screen, or than the host thought.
  const maxHeight = contentHeight ? `${contentHeight}px` : "none";
  Object.assign(copy.style, { position: "fixed", top: "0", left: "-300vw", overflow: "visible" });
  Object.assign(copy.style, { width, height: "auto", minHeight: "0", maxHeight });
  element.after(copy);
  if (!contentHeight) copy.style.height = `${copy.scrollHeight}px`;
  return copy;
}

/** Paper shows how everything looks in the end. */
function endMotion(copy: Element) {
  for (const motion of copy.getAnimations({ subtree: true }))
    if (motion.effect?.getComputedTiming().endTime !== Infinity) motion.finish();
}

/** A PDF file in the making: A4 pages with elements drawn on them. */
export class PrintedPages {
  private readonly pdf = new jsPDF({ orientation: "portrait", unit: "pt", format: "a4" });
  private isEmpty = true;

  /** Draws an element from a new page on, over as many pages as it needs. The customer can go on meanwhile. */
  async add(element: HTMLElement, { scale, x = 0, y = 0, contentHeight }: Placing = {}) {
    if (!element.offsetWidth) throw new Error("what is to be printed is hidden, or not on the page");
    const copy = copyForPaper(element, contentHeight);
    try {
      const { width: paperWidth, height: paperHeight } = this.pdf.internal.pageSize;
      const { top, bottom, width } = copy.getBoundingClientRect();
      /** Points on paper for each CSS pixel. */
      const zoom = Math.min((paperWidth - 2 * margin - x) / width, scale ? hostDensity / scale : Infinity);
      const pageHeight = (paperHeight - 2 * margin) / zoom;
      if (!(zoom > 0 && pageHeight > y / zoom)) throw new Error("it would lie beside the paper");
      const pieces = findPieces(copy, pageHeight);
      for (let start = top, above = y; start < bottom; above = 0) {
        const lowest = start + pageHeight - above / zoom;
        const end = lowest < bottom ? findEnd(pieces, start, lowest) : bottom;
        const offset = showOnly(pieces, start, end);
        endMotion(copy);
        const part = { y: start - top - offset, height: end - start };
        const picture = await this.draw(copy, part, density * zoom);
        if (!this.isEmpty) this.pdf.addPage();
        this.isEmpty = false;
        this.fillPage(getComputedStyle(copy).backgroundColor);
        this.pdf.addImage(picture, "JPEG", margin + x, margin + above, width * zoom, (end - start) * zoom);
        // The next page begins with the next piece, not with the space or the line above it.
        const rest = pieces.filter((piece) => piece.bottom > end + 0.5).map((piece) => piece.top);
        start = Math.max(end, Math.min(...rest));
      }
    } finally {
      copy.remove();
    }
  }

  /** The page of a dark story is dark up to its edges. */
  private fillPage(ground: string) {
    const [red = 255, green = 255, blue = 255] = /^rgb\(/.test(ground)
      ? (ground.match(/\d+/g) ?? []).map(Number)
      : [];
    if (red + green + blue === 3 * 255) return;
    const { width, height } = this.pdf.internal.pageSize;
    this.pdf.setFillColor(red, green, blue).rect(0, 0, width, height, "F");
  }

  /** Draws a part of an element, from one height to another. */
  private async draw(element: HTMLElement, { y, height }: { y: number; height: number }, scale: number) {
    const drawing = await snapdom(element, { fast: false });
    if (!element.isConnected) throw new Error("it has left the page meanwhile");
    const { contentX, contentY, w0: width } = drawing.meta;
    const crop = { x: contentX, y: contentY + y, width, height };
    const picture = await drawing.toCanvas({ scale, dpr: 1, backgroundColor: "#fff", crop });
    return picture.toDataURL("image/jpeg", 0.8);
  }

  save(fileName: string) {
    this.pdf.save(fileName);
  }
}
