import { dayNumber, hasOwn, monthName, texts } from "#core";
import { Block } from "#story";
import type { ShownDate } from "./text-templates";

/** A leaf of a calendar: the month over the day. It is empty if the story has no valid date. */
export class DateBoxBlock extends Block<ShownDate> {
  override getHtmlTemplateId() {
    return "date-box";
  }

  protected override completeLayout({ date }: ShownDate) {
    const day = dayNumber(date);
    return typeof day === "number" ? { day, month: nameMonth(date, this.story.lang) } : {};
  }
}

/** Hosts may override the names of months. Languages without texts still have names. */
function nameMonth(date: string, lang: string) {
  const name = String(monthName(date, lang));
  return hasOwn(texts.texts, lang) ? texts.getText(`lbl${monthName(date, "en")}`.toLowerCase(), name) : name;
}
