import { loadPrintLibraries, type PrintLibraries } from "./print-libraries";

/** Pixels for each point on paper: text stays sharp. */
const density = 2.5;
/** Mobile browsers leave larger pictures empty. */
const mostPixels = 16_000_000;
/** Hosts count in pixels of a picture that has so many for each CSS pixel. */
const hostDensity = 3;
/** Printers leave the edges of the paper white; in points. */
const margin = 28;
/** What is lower than this part of a page is not cut in two. */
const wholeShare = 1 / 3;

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
  const width = `${element.offsetWidth}px`;
  Object.assign(copy.style, { position: "fixed", top: "0", left: "-300vw", width, overflow: "visible" });
  element.after(copy);
  // Content may need less room than the host thought.
  if (contentHeight) Object.assign(copy.style, { height: "auto", maxHeight: `${contentHeight}px` });
  else copy.style.height = `${Math.max(element.offsetHeight, copy.scrollHeight)}px`;
  for (const motion of copy.getAnimations({ subtree: true }))
    if (motion.effect?.getComputedTiming().endTime !== Infinity) motion.finish();
  return copy;
}

/** The height at which a page should end, at most at the given one: above what it would cut in two. */
function findEnd(element: Element, lowest: number, wholeHeight: number): number {
  for (const child of element.children) {
    const { top, bottom, height } = child.getBoundingClientRect();
    if (top >= lowest || bottom <= lowest) continue;
    const isWhole = height < wholeHeight || child.matches("svg, img");
    return isWhole ? top : findEnd(child, lowest, wholeHeight);
  }
  return lowest;
}

/** A PDF file in the making: A4 pages with elements drawn on them. */
export class PrintedPages {
  private readonly pdf;
  private isEmpty = true;

  private constructor(private readonly libraries: PrintLibraries) {
    this.pdf = new libraries.jsPDF({ orientation: "portrait", unit: "pt", format: "a4" });
  }

  static async begin() {
    return new PrintedPages(await loadPrintLibraries());
  }

  /** Draws an element from a new page on, over as many pages as it needs. */
  async add(element: HTMLElement, { scale, x = 0, y = 0, contentHeight }: Placing = {}) {
    if (!element.offsetWidth) throw new Error("what is to be printed is hidden, or not on the page");
    const { width: paperWidth, height: paperHeight } = this.pdf.internal.pageSize;
    /** Points on paper for each CSS pixel. */
    const zoom = Math.min(
      (paperWidth - 2 * margin - x) / element.offsetWidth,
      scale ? hostDensity / scale : Infinity,
    );
    const pageHeight = (paperHeight - 2 * margin) / zoom;
    if (!(zoom > 0 && pageHeight > y / zoom)) throw new Error("it would lie beside the paper");
    const copy = copyForPaper(element, contentHeight);
    try {
      const { top, height } = copy.getBoundingClientRect();
      const drawing = await this.libraries.snapdom(copy);
      const { contentX: x0, contentY: y0, w0 } = drawing.meta;
      const pixels = density * zoom;
      // Several pages are drawn at once, which takes little longer than one.
      const stripHeight = Math.max(pageHeight, mostPixels / (w0 * pixels ** 2));
      let strip = { top: 0, bottom: 0, picture: document.createElement("canvas") };
      for (let start = 0, above = y; start < height; above = 0) {
        const lowest = Math.min(height, start + pageHeight - above / zoom);
        const found = lowest < height ? findEnd(copy, top + lowest, pageHeight * wholeShare) - top : height;
        // A picture may be higher than a page.
        const end = found > start ? found : lowest;
        if (end > strip.bottom) {
          const bottom = Math.min(height, start + stripHeight);
          const crop = { x: x0, y: y0 + start, width: w0, height: bottom - start };
          const picture = await drawing.toCanvas({ scale: pixels, dpr: 1, backgroundColor: "#fff", crop });
          strip = { top: start, bottom, picture };
        }
        const image = document.createElement("canvas");
        image.width = strip.picture.width;
        image.height = Math.round((end - start) * pixels);
        const pen = image.getContext("2d") as CanvasRenderingContext2D;
        // Rounding may leave an empty line at the end, which would be black.
        pen.fillStyle = "#fff";
        pen.fillRect(0, 0, image.width, image.height);
        pen.drawImage(strip.picture, 0, Math.round((strip.top - start) * pixels));
        if (!this.isEmpty) this.pdf.addPage();
        this.isEmpty = false;
        const jpeg = image.toDataURL("image/jpeg", 0.8);
        this.pdf.addImage(jpeg, "JPEG", margin + x, margin + above, w0 * zoom, (end - start) * zoom);
        start = end;
      }
    } finally {
      copy.remove();
    }
  }

  save(fileName: string) {
    this.pdf.save(fileName);
  }
}
