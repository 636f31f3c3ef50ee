import {
  append,
  bringIntoView,
  endSession,
  fill,
  focusWithoutRing,
  html,
  isOnWeb,
  markupTemplate,
  prepend,
  quorvane,
  ResizeDetector,
  type StartConfig,
  storySettings,
  texts,
  trackFocus,
  when,
} from "#core";
import type { TeaserConfig } from "../taps";
import type { TabTexts } from "./filter-tabs";
import { cardId, InsightList } from "./insight-list";

/** A page may contain its insights. They replace any payload of the host. */
declare const teaserData: unknown;

const closeButton = () => html`
  <input type="button" class="pstory-title-close" aria-label="${texts.getText("close")}" tabindex="0">`;

/** On a web page only the story can be closed, and it has its own button. */
const titleBar = (title: string) => html`
  <div class="pstory-title quorv-teaser-title">
    <div class="pstory-title-text" role="text" aria-live="assertive">${title}</div>
    ${when(!isOnWeb(), closeButton)}
  </div>
  <div class="quorv-teaser-filter-wrapper"></div>`;

/** Which insight to open, and the choices that its story starts with. */
interface StoryChoice {
  insightId?: string | number;
  teaserVariablesPayload?: unknown;
}

/** The inbox, and beside it the story of one of its insights. */
export class InboxBesideStory extends InsightList {
  protected override readonly tabTexts: TabTexts = {
    all: "ttlinboxAll",
    flagged: "ttlinboxHighlighted",
    unread: "ttlinboxUnread",
  };
  /** Cards call their list to open a story. */
  protected override readonly cardConfig = { widget: this };
  /** The element of the story. */
  private pane!: HTMLElement;
  private readonly hasTabs: boolean;
  /** The insight whose story was passed by the host. It opens first. All other stories are loaded from the server. */
  private givenStoryId?: string;
  /** Has somebody chosen the story that is shown? Else it is that of the first card. */
  private isChosen = false;

  constructor(config: TeaserConfig) {
    super(typeof teaserData === "undefined" ? config : { ...config, payload: teaserData });
    this.hasTabs = config.filter === true;
  }

  override start(container: HTMLElement) {
    const { templateId } = this.config;
    container.dir = storySettings.direction;
    const title = texts.getText("ttlinboxstory").toUpperCase();
    fill(container, markupTemplate(templateId || "inboxContainer")({ insightsInboxTitle: title }));
    const find = (id: string) => container.querySelector(`#quorvane-${id}`) as HTMLElement;
    this.pane = find("story");
    this.followPane();
    super.start(find("inbox-container"));
    this.followTurns();
  }

  /** The story may be closed by its own button, by the host or by this list. In each case the pane is cleared. */
  private followPane() {
    const observer = new MutationObserver(() => {
      if (this.pane.childElementCount > 0) return;
      const card = this.list.querySelector(":scope > .quorv-selected");
      this.showPane(false, card);
      card?.classList.remove("quorv-selected");
      // The button that had the focus is gone, so the card gets it.
      const inner = card?.querySelector<HTMLElement>(".quorv-teaser-template-inner");
      if (inner && document.activeElement === document.body) focusWithoutRing(inner);
      if (card) bringIntoView(card);
    });
    observer.observe(this.pane, { childList: true });
  }

  /** In a window that gets narrow, as when a tablet is turned, the story moves below the list. Its reader goes with it. */
  private followTurns() {
    const isBeside = () => {
      const { top, height } = this.pane.getBoundingClientRect();
      return height > 0 && top <= this.element.getBoundingClientRect().top + 1;
    };
    // A customer who touches or scrolls the first story has chosen it too.
    const choose = () => {
      this.isChosen = true;
    };
    for (const use of ["pointerdown", "scroll"]) this.pane.addEventListener(use, choose, { capture: true });
    // If the host has passed the insights, a story is already open.
    let wasBeside = isBeside();
    new ResizeDetector(this.pane, () => {
      if (wasBeside && !isBeside() && this.isChosen) this.pane.scrollIntoView({ block: "nearest" });
      wasBeside = isBeside();
    });
  }

  protected override renderFrame() {
    const { element } = this;
    this.showPane(false);
    element.closest(".quorvane-widgets-wrapper")?.classList.add("quorvane-widgets-insights-inbox-wrapper");
    trackFocus(element);
    if (this.hasTabs) {
      const title = texts.getText("ttlinboxstory");
      element.ariaLabel = title;
      append(element, titleBar(title));
    }
    return append(element, html`<div class="quorv-multi-teaser-template"></div>`);
  }

  /** Hides or shows the story. While it is hidden, the list has the whole width. Its card stays in its place. */
  private showPane(isShown: boolean, card?: Element | null) {
    const frame = this.pane.closest("#quorvane-story-inner-container") ?? this.pane;
    // The inbox moves as a whole if the story is below it, as in large text. Beside a story its tabs may wrap.
    const topOf = (element?: Element | null) => element?.getBoundingClientRect().top ?? 0;
    const topInInbox = () => topOf(card) - topOf(this.element);
    const top = topInInbox();
    frame.classList.toggle("quorv-hide", !isShown);
    // In another width the cards above have other heights. Safari doesn't correct the scroll position.
    if (card) this.list.scrollBy({ top: topInInbox() - top, behavior: "instant" });
  }

  /** The cards get their width before their blocks measure it. */
  protected override arrangeCards() {
    this.showPane(this.list.childElementCount > 0);
  }

  /** The first story opens without a tap: the one that the host or customer has chosen, else that of the first card. */
  protected override afterRender(tab?: string) {
    const { insightId, story } = this.config;
    for (const card of this.list.children) prepend(card, html`<div class="quorv-teaser-overlay"></div>`);
    if (this.list.childElementCount === 0) this.showNothing(tab);
    else if (this.hasTabs || !story?.insightId) this.openStory(tab ? {} : (story ?? { insightId }));
    else this.startPane();
  }

  private showNothing(tab?: string) {
    if (tab === "all") {
      this.open();
      return;
    }
    super.afterRender();
    this.pane.replaceChildren();
  }

  /** Opens the story that the customer has asked for. On a phone it is below the list. */
  startStory(choice: StoryChoice) {
    this.openStory(choice);
    bringIntoView(this.pane);
  }

  /** Opens the story of an insight: the named one, else the first in the list. */
  private openStory({ insightId, teaserVariablesPayload }: StoryChoice = {}) {
    const named = this.insights.find(({ id }) => String(id) === String(insightId));
    const insight = named ?? this.shownInsights.find(({ id }) => this.findCard(id));
    if (!insight) return;
    this.countAsRead(insight);
    this.isChosen = named !== undefined;
    const card = this.findCard(insight.id);
    // Shown before the card is brought into view: the list gets narrower, which moves its cards.
    this.showPane(true, card);
    if (this.hasTabs) this.select(card);
    this.startPane({
      insightId: String(insight.id),
      instanceId: insight.insightId,
      teaserId: cardId(insight.id),
      teaserVariablesPayload,
    });
  }

  private startPane(chosen?: StartConfig) {
    const { userId, lang } = this.config;
    const story = { widgetType: "story-widget", userId, lang, ...this.config.story, ...chosen };
    this.givenStoryId ??= String(story.insightId);
    if (String(story.insightId) !== this.givenStoryId) delete story.payload;
    quorvane.startWidget({ ...story, el: this.pane });
  }

  private select(chosen?: Element) {
    for (const card of this.list.children) card.classList.toggle("quorv-selected", card === chosen);
    if (chosen) bringIntoView(chosen);
  }

  protected override showLoading() {
    const waiting = html`
      <div class="quorv-loading-container quorv-loading-wrapper">
        ${texts.getText("insightsLoadInsights")}<div class="quorv-loading"></div>
      </div>`;
    append(this.list, waiting);
  }

  protected override showEmpty() {
    super.showEmpty("errorImage");
  }

  /** On the web the page stays open and shows only the list. */
  protected override close() {
    this.pane.replaceChildren();
    if (!isOnWeb()) endSession();
  }
}
