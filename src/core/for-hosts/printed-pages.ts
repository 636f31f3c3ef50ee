import { loadPrintLibraries, type PrintLibraries } from "./print-libraries";

/** Pixels of a picture for each CSS pixel: text stays sharp on paper. */
const density = 3;
/** Mobile browsers leave larger pictures empty. */
const mostPixels = 16_000_000;

interface Placing {
  /** Pixels of the picture for each point on paper; without it the element is as wide as the paper. */
  scale?: number;
  /** Where the drawing starts on the paper, in points. */
  x?: number;
  y?: number;
  /** The element's height in CSS pixels, if it has more content than it shows. */
  contentHeight?: number;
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
    // Long lists are laid out as they come into view, and charts appear then; paper shows all of them.
    const { style } = document.documentElement;
    style.setProperty("--quorv-out-of-view", "visible");
    style.setProperty("--quorv-unseen", "1");
    const picture = await this.draw(element, contentHeight || element.offsetHeight);
    style.removeProperty("--quorv-out-of-view");
    style.removeProperty("--quorv-unseen");
    const { width: paperWidth, height: paperHeight } = this.pdf.internal.pageSize;
    const wantedWidth = scale ? (element.offsetWidth * density) / scale : paperWidth;
    const width = Math.min(wantedWidth, paperWidth - x);
    const height = (picture.height / picture.width) * width;
    const image = picture.toDataURL("image/jpeg", 0.95);
    // A rest of less than a point is rounding, and no reason for another page.
    for (let above = 0; above < y + height - 1; above += paperHeight) {
      if (!this.isEmpty) this.pdf.addPage();
      this.isEmpty = false;
      this.pdf.addImage(image, "JPEG", x, y - above, width, height);
    }
  }

  save(fileName: string) {
    this.pdf.save(fileName);
  }

  private draw(element: HTMLElement, height: number) {
    return this.libraries.html2canvas(element, {
      scale: Math.min(density, Math.sqrt(mostPixels / (element.offsetWidth * height))),
      backgroundColor: "#fff",
      useCORS: true,
      allowTaint: false,
      onclone: (_page, copy) => {
        Object.assign(copy.style, { height: `${height}px`, overflow: "visible" });
      },
    });
  }
}
