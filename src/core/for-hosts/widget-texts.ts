/** Texts that widgets and hosts register themselves, by text id and language. */
export class WidgetTexts {
  /**
   * Without a prototype, an id such as "constructor" finds nothing until it is registered.
   */
  readonly widgetsTextsMap: Record<string, Record<string, string>> = Object.create(null);
  readonly defaultLang = "en";

  getText(textId: string, lang: string, fallback = "") {
    const languages = this.widgetsTextsMap[textId];
    // An empty text counts as missing, so English and then `fallback` are tried.
    return languages?.[lang] || languages?.[this.defaultLang] || fallback;
  }

  registerText(textId: string, text: string, lang = this.defaultLang) {
    this.widgetsTextsMap[textId] ??= Object.create(null) as Record<string, string>;
    // Other languages of the id stay; registering the same language again replaces its text.
    Object.assign(this.widgetsTextsMap[textId], { [lang]: text });
  }
}

export const widgetTexts = new WidgetTexts();
