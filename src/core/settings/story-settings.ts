import { isGiven } from "../tools/flags";
import { hasOwn } from "../tools/own-entries";
import { baseSettings } from "./base-settings";
import { settings } from "./project-settings";

const defaults = {
  dateFormat: baseSettings.dateFormat,
  amountFormat: baseSettings.amountFormat,
  currencySymbol: baseSettings.currencySymbol,
  useProjectDefaultCurrency: false as unknown,
  lang: "en",
  supportHtmlTagInProcessor: "false" as unknown,
  stringMaxLength: "15" as unknown,
  context: "",
  serverCallBack: "" as unknown,
};

/** Settings of the project that stories and cards follow. */
const projectKeys = [
  "dateFormat",
  "amountFormat",
  "currencySymbol",
  "useProjectDefaultCurrency",
  "supportHtmlTagInProcessor",
] as const;

export type StorySettingKey = keyof typeof defaults;

/**
 * Language, formats and currency of the stories and cards. Texts, dates, amounts, requests and text direction all use
 * the language from here. Each start and each story has a map of its own, and makes it the current one while it works.
 */
export class StorySettings {
  configMap: typeof defaults & { isPermutations?: unknown } = { ...defaults };
  readonly rtlMap: Record<string, boolean> = { en: false, he: true };
  /** The names of currencies for screen readers. */
  readonly currencySymbolLabel: Record<string, string> = { $: "dollar", "€": "euro" };

  /** Makes a copy of the current map the current one. */
  copyMap() {
    this.configMap = { ...this.configMap };
    return this.configMap;
  }

  /** Makes a new map the current one, with the formats and currency of the project. */
  useProjectSettings() {
    this.copyMap();
    for (const key of projectKeys) this.setConfig(key, settings.getConfig(key));
  }

  getConfig<K extends StorySettingKey>(key: K): (typeof defaults)[K];
  getConfig(key: string): unknown;
  getConfig(key: string) {
    return hasOwn(this.configMap, key) ? this.configMap[key as StorySettingKey] : null;
  }

  /** Changes a setting. Unknown keys and missing values are ignored. */
  setConfig(key: string, value: unknown) {
    if (hasOwn(this.configMap, key) && isGiven(value)) Object.assign(this.configMap, { [key]: value });
  }

  /** A start without a language is in English, whatever the language of the start before. */
  setLanguage(lang?: string) {
    this.configMap.lang = lang || defaults.lang;
  }

  /** The language in the way of browsers, "de-CH". Some hosts write "de_CH". */
  get locale() {
    return this.configMap.lang.replaceAll("_", "-");
  }

  isRtl() {
    return this.rtlMap[this.configMap.lang] === true;
  }

  /** The text direction of the language. */
  get direction() {
    return this.isRtl() ? "rtl" : "ltr";
  }
}

export const storySettings = new StorySettings();
