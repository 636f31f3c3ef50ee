/*
 * Fills the month element of a card's calendar with one element per entry of `listDays`, then
 * applies the theme's colours. The same list decides whether the block counts as empty. The
 * inherited `render` has to put the template into the slot first, because `afterRender` looks for
 * the month element there.
 */
import { addThemeClass, fill, html, type ThemeColors, twoDigits } from "#core";
import { type CalendarDay, listDays } from "#processing";
import type { CardBlock } from "../card-context";
import { Block } from "./block";

/** Draws a month into its slot in the layout. */
export class CalendarBlock extends Block {
  override getHtmlTemplateId() {
    return "Calendar";
  }

  override isEmpty(block: CardBlock) {
    return listDays(block).length === 0;
  }

  override afterRender(el: HTMLElement, block: CardBlock) {
    el.closest(".quorv-teaser-template")?.classList.add("quorv-teaser-template-calendar");
    const month = el.querySelector(".quorv-calendar-days");
    if (month) fill(month, html`${listDays(block).map(drawDay)}`);

    // Must follow the filling of the month: the dots and the day spans matched below come from
    // `drawDay`.
    const color = (name: keyof ThemeColors, selector: string, use?: string) =>
      addThemeClass(el.querySelectorAll(selector), name, use);
    color("outflowColor", ".outgoing-amount");
    color("inflowColor", ".ingoing-amount");
    color("datesColor", ".quorv-dot", "background");
    color("datesColor", ".quorv-calendar-day span");
    color("brandColor", ".outgoing-label, .ingoing-label");
  }
}

/**
 * Blank entries still use up an index, so the days after them keep their column: index 8 is column
 * 1 of the second row.
 */
function drawDay(day: CalendarDay, index: number) {
  if (day.isBlank) return html`<div class="quorv-calendar-day quorv-disabled"></div>`;
  const time = day.date.getTime();
  return html`
    <div class="${classesOf(day, index % 7).join(" ")} quorv-${time}" data-time="${time}">
      <div id="${time}"><div class="quorv-calendar-item-day"></div><div class="quorv-dot"></div><span data-id="${time}">${twoDigits(day.date.getDate())}</span></div>
    </div>`;
}

/**
 * An edge comes from the flag or from the column. A day with `isFirst` in column 3 gets the left
 * edge, and one in column 6 gets the right edge whatever its flags. A day without transactions is
 * both `quorv-available` and `quorv-disabled`.
 */
function classesOf(
  { isFirst, isLast, isInRange, transactions, rangePositions }: CalendarDay,
  column: number,
) {
  const classes = ["quorv-calendar-day", "quorv-available"];
  if (isFirst || column === 0) classes.push("quorv-left-edge");
  if (isLast || column === 6) classes.push("quorv-right-edge");
  classes.push(transactions.length > 0 ? "quorv-bold" : "quorv-disabled");
  if (isInRange) classes.push("quorv-range");
  for (const position of rangePositions) classes.push(`${position}-quorv-calendar-range`);
  return classes;
}
