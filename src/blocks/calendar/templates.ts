/*
 * Draws the month as a frame with the heads of the columns, the weeks and an optional line below.
 * `calendar` finds the template of the weeks by its name, and `weeks` finds the template of a day
 * by the name that the layout's `getDayTemplate` returns. The keys at the end of the file must
 * therefore match these names. The line below is drawn empty and gets its text after rendering.
 */
import {
  html,
  type Markup,
  markupTemplate,
  nothing,
  settings,
  storySettings,
  type Template,
  when,
} from "#core";
import { weekStart } from "#processing";
import { type PreparedLayout, versionTemplates } from "#story";
import type { CalendarLayout, WeekDay } from "./processor";
import { type CalendarVersion, calendarVersions } from "./versions";

/** One cell of the month. Cells after the last day are empty. */
export interface ShownDay {
  /** In milliseconds; also the id of the cell. */
  time?: number;
  /** Set for cells before the first day. */
  isEmptyDay?: boolean;
  isFirstDay?: boolean;
  isLastDay?: boolean;
  /** The day of the month, as two digits. */
  dayItem?: string;
  class?: string[];
  attributes?: { attrName: string; attrVal: string }[];
}

export interface ShownCalendar extends CalendarLayout, PreparedLayout {
  accessibilityTexts: { accessibilityCalendarTitle: string };
  /** The cells, week by week. */
  allDays: ShownDay[];
  /**
   * Rounded up by `CalendarBlock`: 31 cells make 5 weeks, 36 make 6.
   */
  numOfWeeks: number;
  getDayTemplate(): string;
}

/**
 * A cell with its place in the week, which `weeks` adds while drawing.
 */
interface Cell extends ShownDay {
  isLeftEdge?: boolean;
  isRightEdge?: boolean;
}

const columns = [0, 1, 2, 3, 4, 5, 6];

/** Languages without short names get the letter of the day from the browser. */
function headOf({ shortDayName }: WeekDay, column: number) {
  if (shortDayName) return shortDayName;
  // With a week that starts on day 1, column 0 gives 2 February, a Monday, and column 6 gives 8
  // February, a Sunday.
  const day = new Intl.DateTimeFormat(storySettings.locale, { weekday: "narrow" });
  // The first of February 2026 is a Sunday.
  return day.format(new Date(2026, 1, 1 + weekStart() + column));
}

const weekDayHead = (day: WeekDay, column: number) => html`
  <div class="quorv-calendar-week-day" aria-hidden="true" title="${day.dayName}">${headOf(day, column)}</div>`;

/**
 * An edge is either the side of the grid or the end of the month. A first day in column 3 gets
 * "quorv-left-edge" just as each cell in column 0 does. Cells after the last day have no classes
 * of their own, hence the default.
 */
function classOf({ class: classes = [], ...cell }: Cell) {
  const isLeftEdge = cell.isLeftEdge || cell.isFirstDay;
  const isRightEdge = cell.isRightEdge || cell.isLastDay;
  const edges = [isLeftEdge && "quorv-left-edge", isRightEdge && "quorv-right-edge"];
  return ["quorv-calendar-day", ...classes, ...edges].filter(Boolean).join(" ");
}

/**
 * The dot is fixed once for each template, and the function returned draws the cells. Blank cells
 * keep their element, so the days after them stay in the right column.
 */
const day = (dot: Markup) => (cell: Cell) =>
  html`
  <div class="${classOf(cell)}" id="${cell.time}"${cell.attributes?.map(({ attrName, attrVal }) => html` ${attrName}="${attrVal}"`)} aria-hidden="true">${when(
    !cell.isEmptyDay,
    () =>
      html`<div class="quorv-calendar-item-day"></div>${dot}<span class="circleText">${cell.dayItem}</span>`,
  )}</div>`;

const weeks = ({ allDays, numOfWeeks, getDayTemplate }: ShownCalendar) => {
  // "calendarDayCL4" becomes "tmpl-pstory-calendar-day-CL4". An id that does not start with
  // "calendarDay" stays as it is, which lets a host's own template be used.
  const drawDay = markupTemplate(getDayTemplate().replace(/^calendarDay/, "tmpl-pstory-calendar-day-"));
  // With 29 cells, row 4 and column 1 ask for index 29, which does not exist. Spreading undefined
  // adds nothing, so such a cell has only its edges.
  const cell = (row: number, column: number) =>
    drawDay({ ...allDays[row * 7 + column], isLeftEdge: column === 0, isRightEdge: column === 6 });
  return html`${Array.from(
    { length: numOfWeeks },
    (_, row) => html`<div class="quorv-calendar-row">${columns.map((column) => cell(row, column))}</div>`,
  )}`;
};

/**
 * The layout's own class is taken over only in versions with `keepsClass`.
 */
const calendar = (layout: ShownCalendar, version: CalendarVersion) => html`
  <div class="pstory-block-frame pstory-block-${version.template} ${version.keepsClass && layout.class}">
    <div class="quorv-accessibility-wrapper quorv-accessibility-calendar">
      <span class="quorv-accessibility-read" role="text">${layout.accessibilityTexts.accessibilityCalendarTitle}</span>
    </div>
    <div class="${settings.read("containerClass")}">
      <div class="pstory-block-content" id="${layout.id}" tabindex="-1">
        <section class="quorv-calendar quorv-calendar-inlined">
          <div class="quorv-calendar-inner">
            <div class="quorv-calendar-inner-container">
              <div class="quorv-calendar-months">
                <div class="quorv-calendar-month">
                  <div class="quorv-calendar-week-days" aria-hidden="true">${layout.weekDays.map(weekDayHead)}</div>
                  <div class="quorv-calendar-days">${markupTemplate("tmpl-pstory-calendar")(layout)}</div>
                </div>
              </div>
            </div>
            ${when(layout.bottomText, () => bottomLine)}
          </div>
        </section>
      </div>
    </div>
  </div>`;

/**
 * `CalendarBlock.afterRender` finds this element by its id and fills it, so the id must stay the
 * same in both places. `calendar` may use the constant above its definition because it reads it
 * only while drawing.
 */
const bottomLine = html`
  <div id="quorv-calendar-bottom-text" class="quorv-calendar-bottom-text" aria-hidden="true"></div>`;

/**
 * The named templates come after the versions, so they would win if a key were the same. CL1 and
 * CL4 differ only in the dot; `CalendarBlock` picks CL4 for versions with `hasNoDots`.
 */
export const calendarTemplates: Record<string, Template> = {
  ...versionTemplates(calendarVersions, calendar),
  "tmpl-pstory-calendar": weeks,
  "tmpl-pstory-calendar-day-CL1": day(html`<div class="quorv-dot"></div>`),
  "tmpl-pstory-calendar-day-CL4": day(nothing),
};
