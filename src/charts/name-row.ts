import { storySettings } from "#core";
import { fitNames, middleOf } from "./axis-names";
import { measureIn } from "./text-fit";

/** Names below columns of equal width, in HTML. They are as long as their row allows, also when the phone is turned. */
export class NameRow {
  constructor(
    row: Element,
    private readonly items: readonly HTMLElement[],
    private readonly names: readonly string[],
    private chosen: number,
  ) {
    new ResizeObserver(() => this.write()).observe(row);
  }

  choose(position: number) {
    this.chosen = position;
    this.write();
  }

  private write() {
    const { items, chosen } = this;
    const [first] = items;
    if (!first?.offsetWidth) return;
    const { offsetWidth: width, offsetLeft: left } = first;
    const size = Number.parseFloat(getComputedStyle(first).fontSize);
    const measure = measureIn(first);
    const axis = {
      positions: items.map((_, i) => (i + 0.5) * width),
      width: items.length * width,
      chosen,
      measure: (text: string) => size * measure(text),
      hasLetters: true,
    };
    const names = fitNames(this.names, axis);
    // Columns may run from left to right where names are read from right to left.
    const followsReading = items.some(({ offsetLeft }) => offsetLeft > left) !== storySettings.isRtl();
    for (const [i, item] of items.entries()) {
      const name = names[i] ?? "";
      item.textContent = name;
      // A name wider than its column begins at the edge of that. This moves it back below the middle.
      const offset = middleOf(name, i, axis) - (i + 0.5) * width;
      const start = (width - axis.measure(name)) / 2 + (followsReading ? offset : -offset);
      item.style.textIndent = start < 0 ? `${start}px` : "";
    }
  }
}
