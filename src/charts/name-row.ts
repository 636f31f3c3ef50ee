import { storySettings } from "#core";
import { fitNames, middleOf } from "./axis-names";
import { findTextLook } from "./chart-room";

/**
 * Names below columns of equal width, in HTML, from left to right. They are as long as their row allows, also when the
 * phone is turned.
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
    const { size, measure } = findTextLook(this.row);
    const step = width / items.length;
    const positions = items.map((_, i) => (i + 0.5) * step);
    const axis = {
      positions,
      width,
      chosen,
      measure: (text: string) => size * measure(text),
      hasLetters: true,
    };
    const names = fitNames(this.names, axis);
    for (const [i, item] of items.entries()) {
      const name = names[i] ?? "";
      if (item.textContent !== name) item.textContent = name;
      // A name wider than its column begins at the edge of that. This moves it back below the middle.
      const offset = middleOf(name, i, axis) - (i + 0.5) * step;
      const start = (step - axis.measure(name)) / 2 + (storySettings.isRtl() ? -offset : offset);
      if (start < 0 || item.style.textIndent) item.style.textIndent = `${Math.min(0, start)}px`;
    }
  }
}
