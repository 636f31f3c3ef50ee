export interface DotOptions {
  /** Without it, the dots are never changed. */
  showIndexDots?: boolean;
  /** Mark the first dot at the start, whichever item is selected. */
  firstDot?: boolean;
  updateDotsForAccessibility?(dots: Element | null, itemId: string): void;
}

const idName = "pstory-id";

/** The dots under a carousel, one for each item. The dot of the item in view is marked. */
export class DotIndicator {
  constructor(
    readonly elementWrapper: Element,
    private readonly items: Iterable<Element>,
    readonly params: DotOptions = {},
  ) {}

  private get dots() {
    return [
      ...this.elementWrapper.querySelectorAll(".quorv-carousel-index-wrapper .quorv-carousel-index-dot"),
    ];
  }

  /** Marks the first dot, and gives each dot the id of its item, by which `updateIndex` finds it. */
  setSelectedDot() {
    if (!this.params.showIndexDots) return;
    const items = [...this.items];
    const selected = items.findIndex((item) => item.classList.contains("quorv-selected"));
    const marked = this.params.firstDot ? 0 : Math.max(0, selected);
    this.dots.forEach((dot, index) => {
      const id = items[index]?.getAttribute(idName);
      if (id) dot.setAttribute(idName, id);
      dot.classList.toggle("pstory-selected-index", index === marked);
    });
  }

  /** Marks the dot of another item. */
  updateIndex({ currentTarget }: { currentTarget?: Element }) {
    const id = currentTarget?.getAttribute(idName) ?? "";
    const wrapper = this.elementWrapper.querySelector(".quorv-carousel-index-wrapper");
    this.params.updateDotsForAccessibility?.(wrapper, id);
    for (const dot of this.dots) {
      dot.classList.toggle("pstory-selected-index", id !== "" && dot.getAttribute(idName) === id);
    }
  }
}
