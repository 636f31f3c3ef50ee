import {
  displayedText,
  fill,
  fitHiddenText,
  focusWithoutRing,
  layOutSkippedRows,
  markup,
  monthNames,
  onPress,
  scrollSmoothly,
  storySettings,
  texts,
  trackFocus,
} from "#core";
import { type CalendarDay, type CalendarTransaction, listDays } from "#processing";
import { Block } from "#story";
import { flowClass, formatDay, showDays } from "./shown-days";
import type { ShownCalendar } from "./templates";
import type { CalendarConfig, CalendarVersion } from "./versions";

/** A month of days. A week with transactions can be chosen: the story then scrolls to the first of them in its list. */
export class CalendarBlock extends Block<ShownCalendar, CalendarVersion> {
  private days: CalendarDay[] = [];
  /** Projects may keep the month pinned while the customer reads its transactions. */
  protected override readonly pinning = {
    setting: "calendarCollapse",
    shown: ".quorv-calendar-month",
    container: ".quorv-calendar-inner-container",
  } as const;

  /** The settings of this version. Versions of hosts return others, which a project overrides. */
  getCalendarCatalogConfigs(): CalendarConfig {
    return { setCalendarTransactionType: this.version.flows !== undefined };
  }

  /** The class for the colour of a day with transactions. */
  setTransactionTypeClass(transactions: readonly CalendarTransaction[]) {
    return flowClass(transactions, this.version.flows);
  }

  /** The template of a day: one of ours, or the id of a host's template. */
  getDayTemplate() {
    return `calendarDay${this.version.hasNoDots ? "CL4" : "CL1"}`;
  }

  protected override completeLayout(layout: ShownCalendar) {
    this.days = listDays(layout);
    const title = [texts.getText("accessibilityCalendarTitle"), displayedText(layout.bottomText ?? "")];
    return {
      allDays: showDays(this.days, this.getCalendarCatalogConfigs(), (transactions) =>
        this.setTransactionTypeClass(transactions),
      ),
      numOfWeeks: Math.ceil(this.days.length / 7),
      getDayTemplate: () => this.getDayTemplate(),
      accessibilityTexts: { accessibilityCalendarTitle: title.filter(Boolean).join(" , ") },
    };
  }

  override afterRender(el: HTMLElement) {
    this.find(".quorv-calendar-row").forEach((row, week) => {
      makeWeekClickable(row, this.days.slice(week * 7, week * 7 + 7));
    });
    // Templates of hosts leave this line empty.
    const [bottomText] = this.find("#quorv-calendar-bottom-text");
    if (bottomText) fill(bottomText, markup(this.layoutInstructions.bottomText));
    const [chosenDay] = this.find(".quorv-default");
    if (chosenDay?.parentElement) markWeek(chosenDay.parentElement);
    if (this.frameEl) fitHiddenText(this.frameEl);
    trackFocus(this.find(".quorv-calendar-inlined")[0]);
    this.setThemeClasses();
    super.afterRender(el);
  }

  private setThemeClasses() {
    this.addThemeClass("brandColor", ".quorv-dot", "background");
    this.addThemeClass("brandColor", "#quorv-calendar-bottom-text", "border-color");
    this.addThemeClass("headerColor", "#quorv-calendar-bottom-text");
    this.addThemeClass("alertColor", ".quorv-calendar-days", "range-before-background");
    this.addThemeClass("datesColor", ".quorv-calendar-week-day, .circleText");
    if (this.version.flows !== "in or out") return;
    this.addThemeClass("inflowColor", ".quorv-type-in .circleText");
    this.addThemeClass("outflowColor", ".quorv-type-out .circleText");
  }

  /** The weeks that can be chosen. */
  protected override get arrowStops() {
    return this.find(".quorv-clickable-calendar-row");
  }

  override bindEvents() {
    super.bindEvents();
    for (const row of this.arrowStops) onPress(row, () => this.showTransactions(row));
  }

  private showTransactions(row: HTMLElement) {
    markWeek(row);
    row.ariaLabel = `${texts.getText("accessibilitySelected")}, ${row.ariaLabel}`;
    const story = row.closest<HTMLElement>(".pstory-frame");
    const id = CSS.escape(`quorv-table-row-${row.getAttribute("trans-id")}`);
    const transaction = story?.querySelector<HTMLElement>(`#${id}`);
    if (!story || !transaction) return;
    scrollToRow(story, transaction);
    focusWithoutRing(transaction);
  }
}

/** Scrolls the story until a row is just below the pinned blocks. */
function scrollToRow(story: HTMLElement, row: HTMLElement) {
  // Rows that were never near the view have estimated heights. Their real heights are needed to find this row.
  layOutSkippedRows(story);
  // Blocks that can be pinned are measured at the story's first scroll.
  story.dispatchEvent(new Event("scroll"));
  const pinned = [...story.querySelectorAll<HTMLElement>("[data-pinned-height]")]
    .filter((block) => block.compareDocumentPosition(row) & Node.DOCUMENT_POSITION_FOLLOWING)
    .reduce((height, { dataset }) => height + Number(dataset.pinnedHeight), 0);
  const distance = row.getBoundingClientRect().top - story.getBoundingClientRect().top;
  scrollSmoothly(story, story.scrollTop + distance - pinned);
}

/** Makes a week a button, if it has transactions that can be found in the story. */
function makeWeekClickable(row: HTMLElement, week: CalendarDay[]) {
  const [transaction] = week.flatMap(({ transactions }) => transactions);
  if (transaction?.id == null) return;
  row.classList.add("quorv-clickable-calendar-row");
  row.setAttribute("trans-id", String(transaction.id));
  row.setAttribute("role", "button");
  row.tabIndex = 0;
  row.ariaLive = "assertive";
  row.ariaLabel = describeWeek(week.filter(({ isBlank }) => !isBlank).map(({ date }) => date));
}

/** "May 1st 2026 to May 2nd 2026", or the browser's text for it in the story's language. */
function describeWeek(dates: Date[]) {
  const [first, last] = [dates[0], dates[dates.length - 1]] as [Date, Date];
  const lang = storySettings.getConfig("lang");
  if (lang === "en" || !monthNames[lang]) return `${formatDay(first)} to ${formatDay(last)}`;
  return new Intl.DateTimeFormat(storySettings.locale, { dateStyle: "long" }).formatRange(first, last);
}

/** Only one week of the page is chosen, also if there are two calendars. */
function markWeek(row: HTMLElement) {
  const word = `${texts.getText("accessibilitySelected")}, `;
  for (const chosen of document.querySelectorAll(".quorv-calendar-row.quorv-selected")) {
    chosen.classList.remove("quorv-selected");
    chosen.ariaLabel = chosen.ariaLabel?.replace(word, "") ?? null;
  }
  row.classList.add("quorv-selected");
}
