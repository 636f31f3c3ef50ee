import { isChartMirrored, NameRow } from "#charts";
import { html, onPress, texts, when } from "#core";
import { inDrawingOrder, type Month } from "./months";

/** How a month is read. The text of the chosen one begins with "selected". */
export const describeMonth = ({ spoken }: Month, isChosen: boolean) =>
  isChosen ? `${texts.getText("accessibilitySelected")}, ${spoken}` : spoken;

const item = (month: Month) => {
  const { category, name, isChosen } = month;
  const kind = when(isChosen, () => " quorv-selected quorv-default-month");
  return html`<li class="quorv-month-picker-item${kind}" role="tab" aria-selected="${isChosen}" aria-label="${describeMonth(month, isChosen)}" tabindex="-1" pstory-category="${String(category ?? "")}">${name}</li>`;
};

/** The months are on the page in the order in which they are read, the oldest first in every language. */
export const monthPicker = (months: readonly Month[]) => html`
  <div class="quorv-month-picker-outer-wrapper">
    <div class="quorv-month-picker-wrapper">
      <ul class="quorv-month-picker-container" role="tablist" dir="${isChartMirrored() ? "rtl" : "ltr"}"><div class="pstory-month-picker-selected-tab"></div>${inDrawingOrder(months).map(item)}</ul>
    </div>
  </div>`;

/** The months of a chart, one of which is chosen by a tap or a key. A marker shows which. */
export class MonthPicker {
  /** From left to right, like the columns. */
  readonly items: readonly HTMLElement[];
  private readonly marker?: HTMLElement;
  private readonly names?: NameRow;
  chosen: number;

  constructor(
    root: Element,
    private readonly months: readonly Month[],
    private readonly onChoose: (month: Month) => void,
    onPressed: (event: Event) => void,
  ) {
    const list = root.querySelector<HTMLElement>(".quorv-month-picker-container");
    const [marker, ...items] = [...(list?.children ?? [])] as HTMLElement[];
    this.marker = marker;
    this.items = list?.dir ? inDrawingOrder(items) : items;
    this.chosen = months.findIndex(({ isChosen }) => isChosen);
    this.moveMarker();
    if (!list) return;
    onPress(list, onPressed);
    if (list.dir) {
      const names = months.map(({ name }) => name);
      this.names = new NameRow(list, this.items, names, this.chosen);
      return;
    }
    // The list is a host's own: it gets the order of the columns and the mark, and keeps its names.
    list.dir = "ltr";
    this.mark(this.chosen, true);
  }

  /** A month that is already chosen is not chosen again. */
  choose(position: number) {
    const month = this.months[position];
    if (position === this.chosen || !month) return;
    for (const changed of [this.chosen, position]) this.mark(changed, changed === position);
    this.chosen = position;
    this.moveMarker();
    this.names?.choose(position);
    this.onChoose(month);
  }

  private mark(position: number, isChosen: boolean) {
    const [item, month] = [this.items[position], this.months[position]];
    if (!item || !month) return;
    item.classList.remove("quorv-default-month");
    item.classList.toggle("quorv-selected", isChosen);
    item.ariaSelected = String(isChosen);
    item.ariaLabel = describeMonth(month, isChosen);
  }

  private moveMarker() {
    const share = 100 / this.months.length;
    if (this.marker) this.marker.style.cssText = `left: ${share * this.chosen}%; width: ${share}%`;
  }
}
