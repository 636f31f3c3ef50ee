import { storySettings } from "#core";
import { fitNames, middleOf } from "./axis-names";
import { findTextStyle } from "./text-style";

/**
 * Names below columns of equal width, in HTML, from left to right. They are shortened to fit into their row, also when
 * the phone is turned.
 */
export class NameRow {
  private width = 0;

  constructor(
    private readonly row: Element,
    private readonly items: readonly HTMLElement[],
    private readonly names: readonly string[],
    private chosen: number,
  ) {
    const observer = new ResizeObserver(([entry]) => {
      this.width = entry?.contentRect.width ?? 0;
      this.write();
    });
    observer.observe(row);
  }

  choose(position: number) {
    this.chosen = position;
    this.write();
  }

  private write() {
    const { items, width, chosen } = this;
    if (!width) return;
    const { size, measure } = findTextStyle(this.row);
    const step = width / items.length;
    const positions = items.map((_, i) => (i + 0.5) * step);
    const axis = {
      positions,
      width,
      chosen,
      measure: (text: string) => size * measure(text),
      allowsLetters: true,
    };
    const names = fitNames(this.names, axis);
    for (const [i, item] of items.entries()) {
      const name = names[i] ?? "";
      if (item.textContent !== name) item.textContent = name;
      // A name that is wider than its column begins at the edge of the column. This centres it again.
      const offset = middleOf(name, i, axis) - (i + 0.5) * step;
      const start = (step - axis.measure(name)) / 2 + (storySettings.isRtl() ? -offset : offset);
      if (start < 0 || item.style.textIndent) item.style.textIndent = `${Math.min(0, start)}px`;
    }
  }
}
