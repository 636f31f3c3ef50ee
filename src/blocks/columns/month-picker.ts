import { html, onPress, texts } from "#core";
import type { Month } from "./months";

export const monthPicker = (months: readonly Month[]) => html`
  <div class="quorv-month-picker-outer-wrapper">
    <div class="quorv-month-picker-wrapper">
      <ul class="quorv-month-picker-container" role="tablist">
        <div class="pstory-month-picker-selected-tab"></div>
        ${months.map(
          ({ category, name, spoken }) => html`
            <li class="quorv-month-picker-item" role="tab" aria-selected="false" aria-label="${spoken}"
              tabindex="-1" pstory-category="${String(category ?? "")}">${name}</li>`,
        )}
      </ul>
    </div>
  </div>`;

/** How the chosen month is read. */
export const speakChosen = ({ spoken }: Month) => `${texts.getText("accessibilitySelected")}, ${spoken}`;

/** The months of a chart, one of which is chosen by a tap or a key. A marker shows which. */
export class MonthPicker {
  readonly items: readonly HTMLElement[];
  private readonly marker: HTMLElement | null;
  private chosen = -1;

  constructor(
    root: Element,
    private readonly months: readonly Month[],
    private readonly onChoose: (position: number) => void,
  ) {
    this.items = [...root.querySelectorAll<HTMLElement>(".quorv-month-picker-item")];
    this.marker = root.querySelector(".pstory-month-picker-selected-tab");
    const list = root.querySelector(".quorv-month-picker-container");
    if (list) onPress(list, ({ target }) => this.choose(this.items.indexOf(target as HTMLElement)));
  }

  /** What is chosen already is not chosen again. */
  choose(position: number) {
    if (position === this.chosen || !this.months[position]) return;
    this.show(position);
    this.onChoose(position);
  }

  show(position: number) {
    for (const changed of [this.chosen, position]) {
      const [item, month] = [this.items[changed], this.months[changed]];
      if (!item || !month) continue;
      const isChosen = changed === position;
      item.classList.toggle("quorv-selected", isChosen);
      item.classList.toggle("quorv-default-month", this.chosen < 0);
      item.ariaSelected = String(isChosen);
      item.ariaLabel = isChosen ? speakChosen(month) : month.spoken;
    }
    this.chosen = position;
    const share = 100 / this.months.length;
    if (this.marker) Object.assign(this.marker.style, { left: `${share * position}%`, width: `${share}%` });
  }
}
