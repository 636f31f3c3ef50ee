import { dayNumber, monthName, readOwn, texts } from "#core";
import { Block } from "#story";
import type { ShownDate } from "./text-templates";

/** A date like a page of a calendar: the month over the day. It is empty if the story has no valid date. */
export class DateBoxBlock extends Block<ShownDate> {
  override getHtmlTemplateId() {
    return "date-box";
  }

  protected override completeLayout({ date }: ShownDate) {
    const day = dayNumber(date);
    return typeof day === "number" ? { day, month: nameMonth(date, this.story.lang) } : {};
  }
}

/** Hosts may override the names of months. */
function nameMonth(date: string, lang: string) {
  const textId = `lbl${monthName(date, "en")}`.toLowerCase();
  return readOwn(readOwn(texts.texts, lang), textId) ?? String(monthName(date, lang));
}
