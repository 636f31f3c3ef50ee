import { isGiven } from "../tools/flags";
import { hasOwn } from "../tools/own-entries";
import { settings } from "./project-settings";

const defaults = {
  dateFormat: "MM/DD/YY",
  amountFormat: "###,###,###",
  currencySymbol: "$",
  useProjectDefaultCurrency: false as unknown,
  lang: "en",
  supportHtmlTagInProcessor: "false" as unknown,
  stringMaxLength: "15" as unknown,
  context: "",
  serverCallBack: "" as unknown,
};

/** What a project decides for stories and cards alike. */
const keysOfProject = [
  "dateFormat",
  "amountFormat",
  "currencySymbol",
  "useProjectDefaultCurrency",
  "supportHtmlTagInProcessor",
] as const;

export type StorySettingKey = keyof typeof defaults;

/**
 * Language, formats and currency. The language stands here alone: texts, dates, amounts, requests and the
 * direction of widgets follow it. Each start and each story has a map of its own; the one in force belongs to whoever
 * works at the moment.
 */
export class StorySettings {
  configMap: typeof defaults & { isPermutations?: unknown } = { ...defaults };
  readonly rtlMap: Record<string, boolean> = { en: false, he: true };
  /** How a currency is read aloud. */
  readonly currencySymbolLabel: Record<string, string> = { $: "dollar", "€": "euro" };

  /** Puts a new map in force, which begins with the values of the one before. */
  startMap() {
    this.configMap = { ...this.configMap };
    return this.configMap;
  }

  /** Puts a new map in force, with the formats and the currency of the project. */
  followProject() {
    this.startMap();
    for (const key of keysOfProject) this.setConfig(key, settings.getConfig(key));
  }

  getConfig<K extends StorySettingKey>(key: K): (typeof defaults)[K];
  getConfig(key: string): unknown;
  getConfig(key: string) {
    return hasOwn(this.configMap, key) ? this.configMap[key as StorySettingKey] : null;
  }

  /** Stores a setting; unknown keys and missing values are ignored. */
  setConfig(key: string, value: unknown) {
    if (hasOwn(this.configMap, key) && isGiven(value)) Object.assign(this.configMap, { [key]: value });
  }

  /** A start that names no language speaks English, whatever the one before has spoken. */
  setLanguage(lang?: string) {
    this.configMap.lang = lang || defaults.lang;
  }

  isRtl() {
    return this.rtlMap[this.configMap.lang] === true;
  }

  /** The direction in which the language is written. */
  get direction() {
    return this.isRtl() ? "rtl" : "ltr";
  }
}

export const storySettings = new StorySettings();
