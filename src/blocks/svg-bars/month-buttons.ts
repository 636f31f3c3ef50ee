/*
 * Gives a chart a row of buttons that screen readers can reach, one for each month. The
 * constructor appends them, has show label them and passes clicks on to onChoose. The months stay
 * shared with the caller, so show has to run again after another month is chosen, or the labels
 * and marks stay old.
 */
import { isChartMirrored } from "#charts";
import { append, freeId, html, spokenPosition, texts } from "#core";
import type { SvgMonth } from "./svg-months";

/** A button above each month for screen readers, the newest first. Taps go to the chart itself. */
export class MonthButtons {
  readonly items: readonly HTMLElement[];

  constructor(
    chart: Element,
    private readonly months: readonly SvgMonth[],
    /** How much of the chart's width a month takes */
    share: number,
    onChoose: (month: SvgMonth) => void,
  ) {
    const row = append(
      chart,
      html`
        <div class="quorv-accessibility-chart-wrapper">${months.map(
          () => html`<button class="quorv-accessibility-chart-button" type="button"></button>`,
        )}</div>`,
    );
    // Reversing changes only where the buttons are seen. In the document the newest month stays
    // first, so it is still read first.
    if (row && !isChartMirrored()) row.style.flexDirection = "row-reverse";
    this.items = [...(row?.children ?? [])] as HTMLElement[];
    this.show();
    for (const [i, item] of this.items.entries()) {
      const month = this.monthOf(i);
      item.style.width = `${100 * share}%`;
      if (!month) continue;
      item.id = freeId(`accessibility-chart-button_${month.name}`);
      item.addEventListener("click", () => onChoose(month));
    }
  }

  private monthOf(item: number) {
    // Months are stored oldest first: of 12 months, button 0 gets months[11] and button 11 gets
    // months[0].
    return this.months[this.months.length - 1 - item];
  }

  /** Updates which month is marked as chosen. */
  show() {
    for (const [i, item] of this.items.entries()) {
      const month = this.monthOf(i);
      if (!month) return;
      const words = [month.spoken, spokenPosition(i, this.months.length)];
      if (month.isChosen) words.push(texts.getText("accessibilitySelected"));
      item.ariaLabel = words.join(", ");
      item.classList.toggle("quorv-selected", month.isChosen);
      item.classList.toggle("quorv-unclickable", month.isEmpty);
    }
  }
}
