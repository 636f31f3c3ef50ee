import {
  append,
  focusUnlessTyping,
  hasOwn,
  markupTemplate,
  onPress,
  quorvane,
  type TextId,
  texts,
} from "#core";
import type { InsightRecord } from "../records";
import { filterInsights, isUnread } from "./filter-insights";
import { tabLabel } from "./templates";
import type { ValidInsights } from "./valid-insights";

/** The tabs of an inbox by their ids, each with the key of its text. */
export type TabTexts = Readonly<Record<string, TextId>>;

/**
 * The chosen tab is stored, so that it is still chosen after the widget, the page or the app was closed. All inboxes
 * share it.
 */
const storageKey = "teaserTabSelected";

/** The customer who has chosen a tab last, since the page was loaded. */
let chooser: object | undefined;

/** If the browser refuses access to its storage, an inbox opens with all insights. So it does for another customer. */
function readStoredTab() {
  if (chooser && chooser !== quorvane.customer) return "all";
  try {
    localStorage[storageKey] ??= "all";
    return String(localStorage[storageKey]);
  } catch {
    return "all";
  }
}

function storeTab(id: string) {
  chooser = quorvane.customer;
  try {
    localStorage[storageKey] = id;
  } catch {
    // The tab stays chosen until the inbox is opened again.
  }
}

function describeTab([id, textKey]: [string, TextId], { insights, numberOfUnreadInsights }: ValidInsights) {
  const text = texts.getText(textKey);
  const count = filterInsights(insights, id).length;
  const spokenCount = id === "unread" ? numberOfUnreadInsights : count;
  return { id, text, count, accText: `${text}, ${spokenCount} ${texts.getText("lblInsight")}` };
}

/** Lets the customer choose which insights an inbox shows. */
export class FilterTabs {
  /** The id of the chosen tab. An id that this inbox does not have counts as "all". */
  selected: string;
  private readonly bar: HTMLElement | null;

  constructor(
    container: Element,
    private readonly tabTexts: TabTexts,
    valid: ValidInsights,
    private readonly onChoose: (id: string) => void,
  ) {
    const stored = readStoredTab();
    this.selected = hasOwn(tabTexts, stored) ? stored : "all";
    const tabs = Object.entries(tabTexts).map((entry) => describeTab(entry, valid));
    this.bar = append(container, markupTemplate("filter-inbox-template")({ tabs }));
    for (const tab of this.tabs) this.bindEvents(tab);
    this.mark();
    const selected = this.tabs.find((tab) => tab.dataset.id === this.selected);
    if (selected) focusUnlessTyping(selected);
  }

  /** Updates the numbers on the tabs when the customer reads a story beside them. */
  count(insights: InsightRecord[]) {
    const numberOfUnreadInsights = insights.filter(isUnread).length;
    for (const tab of this.tabs) {
      const { id = "all" } = tab.dataset;
      const textId = this.tabTexts[id] ?? "ttlinboxAll";
      const described = describeTab([id, textId], { insights, numberOfUnreadInsights });
      tab.textContent = tabLabel(described);
      tab.ariaLabel = described.accText;
    }
  }

  private get tabs() {
    return [...(this.bar?.querySelectorAll<HTMLElement>(".quorv-teaser-filter-tab") ?? [])];
  }

  /** A tap on the chosen tab draws its insights again; a key there does nothing. */
  private bindEvents(tab: HTMLElement) {
    const { id = "all" } = tab.dataset;
    onPress(tab, ({ type }) => {
      if (type === "click" || id !== this.selected) this.choose(id);
    });
  }

  private choose(id: string) {
    this.selected = id;
    storeTab(id);
    this.mark();
    this.onChoose(id);
  }

  private mark() {
    for (const tab of this.tabs) {
      const isSelected = tab.dataset.id === this.selected;
      tab.classList.toggle("quorv-selected", isSelected);
      tab.ariaSelected = String(isSelected);
      this.bar?.classList.toggle(`quorv-selected-${tab.dataset.id}`, isSelected);
    }
  }
}
