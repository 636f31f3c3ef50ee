import { logger } from "../log";
import { storySettings } from "../settings/story-settings";
import { readOwn } from "../tools/own-entries";
import { english } from "./english";

/** The ids of our own texts. */
export type TextId = keyof typeof english;

export type TextTable = Record<string, string>;

/** All fixed texts for customers, by language. Builds and hosts override them. */
export class Texts {
  readonly texts: Record<string, TextTable> = { en: { ...english } };

  get lang() {
    return storySettings.configMap.lang;
  }

  /**
   * The text in the current language, else in English. For ids that only hosts define, pass the text to use if there is
   * none.
   */
  getText(textId: TextId): string;
  getText(textId: string, fallback: string | undefined): string;
  getText(textId: string, fallback?: string) {
    const { lang } = this;
    const text =
      readOwn(readOwn(this.texts, lang), textId) ?? readOwn(this.texts.en, textId) ?? (fallback || textId);
    if (text === textId) {
      logger.debug(`Quorvane.dictionary.getText('${textId}', '${lang}') Error: failed to find text`);
    }
    return text;
  }

  /** A text that only some builds define. */
  getBuildText(textId: string) {
    return this.getText(textId, undefined);
  }

  overrideLanguageTexts(lang: string, added: TextTable) {
    const present = readOwn(this.texts, lang);
    this.texts[lang] = present ? Object.assign(present, added) : added;
  }

  setLanguage(lang?: string) {
    storySettings.setLanguage(lang);
  }
}

export const texts = new Texts();
