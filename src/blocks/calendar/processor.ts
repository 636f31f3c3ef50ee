import { storySettings, weekDays } from "#core";
import {
  type BlockLayout,
  BlockProcessor,
  type CalendarTransaction,
  TypedTable,
  weekStart,
} from "#processing";

export interface WeekDay {
  dayName: string;
  shortDayName?: string;
}

/** "calendar" */
export interface CalendarLayout extends BlockLayout {
  /** The transactions; a text where their table could not be read. */
  actionableSrc: CalendarTransaction[] | string;
  /** The dates around which ranges are marked. */
  highlightedSrc: unknown;
  startDate?: unknown;
  endDate?: unknown;
  default?: unknown;
  /** The heads of the columns, in their order. */
  weekDays: WeekDay[];
  bottomText?: string;
}

const directions = new Map<unknown, CalendarTransaction["type"]>([
  ["C", "In"],
  ["D", "Out"],
]);

function listTransactions(table: TypedTable): CalendarTransaction[] {
  const ids = table.getColumn("id");
  const dates = table.getColumn("date");
  const signs = table.getColumn("debitOrCredit");
  return Array.from({ length: table.size() }, (_, row) => ({
    id: ids?.[row],
    date: dates?.[row],
    type: directions.get(signs?.[row]) ?? null,
  }));
}

/** The heads of the calendar's columns, in English if the language has no names, as "en-GB". */
function listWeekDays(): WeekDay[] {
  const { lang: storyLang } = storySettings.configMap;
  const lang = weekDays[storyLang] ? storyLang : "en";
  const shortNames = weekDays[`${lang}-short`];
  const days = (weekDays[lang] ?? []).map((dayName, day) => ({ dayName, shortDayName: shortNames?.[day] }));
  return [...days.slice(weekStart()), ...days.slice(0, weekStart())];
}

/** "calendar": the days with transactions, and the first and the last day. */
export class CalendarProcessor extends BlockProcessor {
  override processData(): CalendarLayout {
    const { actionableSrc, highlightedSrc } = this.config;
    const layout = this.startLayout("src");
    const transactions = this.readSource(actionableSrc);
    return {
      ...layout,
      actionableSrc:
        transactions instanceof TypedTable ? listTransactions(transactions) : String(actionableSrc),
      highlightedSrc: highlightedSrc && this.readSource(highlightedSrc),
      startDate: this.evaluateDay("startDate"),
      endDate: this.evaluateDay("endDate"),
      default: this.evaluateDay("default"),
      weekDays: listWeekDays(),
      ...this.processTexts(this.config, ["bottomText"]),
    };
  }

  /** The value of an expression for a day, or else the text itself. */
  private evaluateDay(key: string) {
    const { type, [key]: expression } = this.config;
    const message = `PBlockProcessorManager.evaluateDefault() Error: Failed to evaluate ${type} block's ${key} expression. Error message: `;
    return (expression && this.evaluate(expression, message)) || expression;
  }
}
