import { isGiven } from "../tools/flags";
import { hasOwn } from "../tools/own-entries";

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

export type StorySettingKey = keyof typeof defaults;

/** The settings of the open story: language, formats and currency. Each story start writes them anew. */
export class StorySettings {
  readonly configMap: typeof defaults & { isPermutations?: unknown } = { ...defaults };
  readonly rtlMap: Record<string, boolean> = { en: false, he: true };
  /** How a currency is read aloud. */
  readonly currencySymbolLabel: Record<string, string> = { $: "dollar", "€": "euro" };

  getConfig<K extends StorySettingKey>(key: K): (typeof defaults)[K];
  getConfig(key: string): unknown;
  getConfig(key: string) {
    return hasOwn(this.configMap, key) ? this.configMap[key as StorySettingKey] : null;
  }

  /** Stores a setting; unknown keys and missing values are ignored. */
  setConfig(key: string, value: unknown) {
    if (hasOwn(this.configMap, key) && isGiven(value)) Object.assign(this.configMap, { [key]: value });
  }

  isRtl() {
    return this.directionOf(this.configMap.lang) === "rtl";
  }

  /** The direction in which a language is written. */
  directionOf(lang = "") {
    return this.rtlMap[lang] === true ? "rtl" : "ltr";
  }
}

export const storySettings = new StorySettings();
