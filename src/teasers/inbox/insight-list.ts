import {
  abort,
  append,
  DataLoader,
  endSession,
  type FailureCallback,
  fill,
  hostTheme,
  markupTemplate,
  noFilteredInsightsMessage,
  noInsightsMessage,
  onceDisplayed,
  onPress,
  quorvane,
  type ReplyCallback,
  reporter,
  showFailure,
  showLoading,
  storySettings,
  texts,
  type Widget,
  WidgetBase,
  widgetFactory,
} from "#core";
import { findOpenedCard, returnToCard } from "../card-position";
import type { InsightCard } from "../insight-card";
import type { InsightRecord } from "../records";
import { markRead, type TeaserConfig } from "../taps";
import { filterInsights } from "./filter-insights";
import { FilterTabs, type TabTexts } from "./filter-tabs";
import { findValidInsights, type ValidInsights } from "./valid-insights";

export const cardId = (insightId?: string | number) => `quorv-teaser-template_${insightId}`;

/**
 * The customer's insights, one card under another. The carousel and the inbox beside a story extend it: they have other
 * markup around the cards, and other steps after the cards are drawn.
 */
export class InsightList extends WidgetBase {
  declare readonly config: TeaserConfig;
  declare element: HTMLElement;
  /** Messages replace the content of this element. */
  protected el!: HTMLElement;
  /** Holds the cards. */
  protected list!: HTMLElement;
  /** All insights of the latest reply. */
  protected insights: InsightRecord[] = [];
  /** Those of the chosen tab. */
  protected shownInsights: readonly InsightRecord[] = [];
  protected tabs?: FilterTabs;
  /** What the cards get besides the configuration of the list. */
  protected readonly cardConfig: Partial<TeaserConfig> = {};
  protected readonly tabTexts: TabTexts = {
    all: "ttlinboxAllInsights",
    unread: "ttlinboxUnreadInsights",
  };
  /** The current attempt to show insights. When it is aborted, its late replies are ignored. */
  private attempt = new AbortController();
  private readonly loader = new DataLoader<ValidInsights>(this.config, {
    request: (onSuccess, onFailure) => {
      this.showLoading();
      this.requestInsights(onSuccess, onFailure);
    },
    read: findValidInsights,
    name: "the inbox",
    list: "insights",
  });

  override start(container: Element) {
    super.start(container);
    this.open();
  }

  /** Draws the frame and loads the insights, also when the customer tries again. */
  protected open() {
    const { element } = this;
    this.stop();
    this.attempt = new AbortController();
    element.replaceChildren();
    element.dir = storySettings.direction;
    this.el = this.renderFrame() ?? element;
    this.list = element.querySelector<HTMLElement>(".quorv-multi-teaser-template") ?? this.el;
    for (const button of element.querySelectorAll(".pstory-title-close")) onPress(button, () => this.close());
    this.loader.load(this.attempt.signal, (valid) => this.show(valid));
  }

  override stop() {
    abort(this.attempt);
  }

  protected renderFrame() {
    const frame = markupTemplate("inbox-template")({
      filter: this.config.filter,
      inboxTitle: texts.getText("ttlinbox"),
      closeInboxBtnlbl: texts.getText("closeInboxBtnlbl"),
    });
    return append(this.element, frame);
  }

  protected requestInsights(onSuccess: ReplyCallback, onFailure: FailureCallback) {
    quorvane.getInboxInsights(this.config.bankInfo, onSuccess, onFailure);
  }

  private show(valid?: ValidInsights) {
    for (const waiting of this.element.querySelectorAll(".quorv-loading-container")) waiting.remove();
    if (valid?.insights.length) {
      this.showInsights(valid);
      return;
    }
    document.querySelector("#quorvane-teaser-widget")?.classList.add("quorvane-teaser-widget-error");
    if (valid) this.showEmpty();
    else this.showError();
  }

  private showInsights(valid: ValidInsights) {
    this.insights = valid.insights;
    const wrapper = this.element.querySelector(".quorv-teaser-filter-wrapper");
    this.tabs = wrapper
      ? new FilterTabs(wrapper, this.tabTexts, valid, (tab) => this.changeTab(tab))
      : undefined;
    this.renderTeasers(filterInsights(valid.insights, this.tabs?.selected ?? "all"));
    this.afterRender();
    const { insightId } = this.config;
    // A card that was read is no longer among the unread.
    const card = this.findCard(insightId) ?? (insightId && this.tabs && findOpenedCard(this.list));
    if (card) onceDisplayed(card, this.attempt.signal, () => returnToCard(card));
  }

  /** The card of an insight, such as the one whose story the customer has just closed. */
  protected findCard(insightId?: string | number) {
    const cards = [...this.list.children] as HTMLElement[];
    return cards.find(({ id }) => id === cardId(insightId));
  }

  private changeTab(tab: string) {
    this.list.replaceChildren();
    this.el.scrollTop = 0;
    this.renderTeasers(filterInsights(this.insights, tab));
    this.afterRender(tab);
    // Hosts read the shown insights from it.
    this.config.callbackOnSuccess?.({ ...this.config, insights: this.shownInsights });
  }

  protected renderTeasers(insights: InsightRecord[]) {
    const { config } = this;
    const { brandColor, headerColor } = hostTheme();
    if (brandColor || headerColor) this.el.classList.add("quorv-theme-teasers-general");
    this.shownInsights = insights;
    const only = config.insightIdToDisplay ?? undefined;
    const shown = only === undefined ? insights : insights.filter(({ id }) => String(id) === String(only));
    const cards = shown.map((insight): Partial<InsightCard> & Widget =>
      widgetFactory.createWidget("teaser-widget-single", {
        ...config,
        ...this.cardConfig,
        insight,
        onAnswer: () => this.countAsRead(insight),
      }),
    );
    for (const card of cards) card.start(this.list);
    this.arrangeCards();
    for (const card of cards) card.prepareBlocks?.();
    for (const card of cards) card.drawBlocks?.();
  }

  /** Marks an insight as read, on its card and in the numbers of the tabs. The list is not drawn again. */
  protected countAsRead({ id }: InsightRecord) {
    this.insights = this.insights.map((each) => (each.id === id ? { ...each, status: "read" } : each));
    this.tabs?.count(this.insights);
    const card = this.findCard(id);
    if (card) markRead(card);
  }

  /** Puts the cards on the page. Their blocks draw after that, so that they can measure their slots. */
  protected arrangeCards() {}

  /** Called after the cards are drawn: all of them, or those of a tab that the customer has chosen. */
  protected afterRender(_tab?: string) {
    if (this.list.childElementCount > 0) return;
    append(this.list, noFilteredInsightsMessage({ text: texts.getText("nothingToShowHere") }));
  }

  protected showLoading() {
    showLoading(this.el, this.config);
  }

  protected showEmpty(picture = "noInsights") {
    const message = noInsightsMessage({
      textLarge: texts.getText("noInsigthsTextSecondMsg"),
      textSmall: texts.getText("noInsigthsTextFirstMsg"),
      imgClass: picture,
    });
    fill(this.el, message);
  }

  protected showError() {
    showFailure(this.el, () => this.open());
  }

  protected close() {
    reporter.setValue({ type: "ExitInbox", value: "1" });
    endSession({ ...this.config, ExistInbox: true });
  }
}
