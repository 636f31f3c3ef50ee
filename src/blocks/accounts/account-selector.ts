/*
 * Shows accounts in a carousel where moving to a card chooses it, with optional tabs that part the
 * entry for all accounts from the single ones. The first rendering and a tap on a tab both end in
 * showCards, which empties the frame and builds a new carousel. The list of accounts stays in
 * reading order; only what goes to the carousel is put in page order, so the carousel's indexes
 * refer to page order. A move reports the account at that index, unless the version is read-only.
 */
import {
  addThemeClass,
  animationTime,
  fill,
  markupTemplate,
  nothing,
  onPress,
  settings,
  spokenPosition,
  storySettings,
  texts,
} from "#core";
import { type CarouselConfig, ListCarousel } from "../carousel";
import { substituteOf } from "../images/picture-settings";
import { AccountBlock, type AccountCard, isAll, type ShownAccounts } from "./account-block";
import type { AccountVersion } from "./versions";

const cardTexts =
  ".quorv-card-total-txt, .quorv-card-amount-txt, .quorv-cards-number-text, .quorv-account-name, .quorv-account-number";

/** How long cards take to appear after a tap on a tab, in milliseconds. */
const fadeInTime = 200;

/**
 * Also the base layer in showCards, so a host's version that returns only a few settings keeps the
 * rest. Stacked cards need both the version and the setting.
 */
const defaultCarousel = ({ isStacked }: AccountVersion): CarouselConfig => ({
  showIndicator: true,
  isSwipeable: true,
  isDotsClickAble: true,
  isStackedCardsCarousel: isStacked && settings.read("stackedCardsCarousel"),
});

/** Cards of accounts to swipe through. The one in view is the customer's choice. */
export class AccountSelector extends AccountBlock {
  private carousel?: ListCarousel;
  /** In Hebrew the cards are in reverse order on the page, and the last one is read first. */
  private isReversed = false;

  /** How the row of cards moves. Versions of hosts return their own settings, or only some of them. */
  getCarouselConfigs(): CarouselConfig {
    return defaultCarousel(this.version);
  }

  protected override completeLayout(layout: ShownAccounts) {
    // Must run first, since it fills the config and the accounts that are read below.
    const completed = super.completeLayout(layout);
    const { config, version } = this;
    this.isReversed = storySettings.isRtl() && config.enableAccountSelectorRTL;
    return {
      ...completed,
      isAllCard: Boolean(version.hasTabs) && config.showASTabs && this.accounts.some(isAll),
      allAccountsHeaderLabel: texts.getText("lblaccSelectAll"),
      chooseAccountHeaderLabel: texts.getText("lblaccSelectChoose"),
    };
  }

  override render(el: HTMLElement) {
    super.render(el);
    // Falls back to the first account if none is marked as selected. With tabs, this account also
    // decides which tab opens.
    const chosen = this.accounts.find(({ selected }) => selected) ?? this.accounts[0];
    if (this.layoutInstructions.isAllCard && chosen) this.showTab(isAll(chosen), chosen);
    else this.showCards(this.accounts, chosen);
  }

  override bindEvents() {
    super.bindEvents();
    for (const tab of this.tabs) onPress(tab, () => this.chooseTab(tab));
  }

  protected override get arrowStops() {
    return this.carousel?.stops ?? [];
  }

  private get tabs() {
    // The search starts at the frame's parent, as showCards empties the frame itself. Without tabs
    // the list is empty, and the loops over it do nothing.
    const around = this.layoutInstructions.isAllCard && this.frameEl?.parentElement;
    return around ? [...around.querySelectorAll<HTMLElement>(".quorv-as-tab")] : [];
  }

  private chooseTab(tab: HTMLElement) {
    // Otherwise a second tap would rebuild the carousel and jump back to its first card.
    if (tab.ariaSelected === "true") return;
    const isForAll = tab.dataset.value === "all";
    const first = this.accounts.find((account) => isAll(account) === isForAll);
    this.showTab(isForAll, first);
    this.frameEl?.animate({ opacity: [0, 1] }, animationTime(fadeInTime));
    if (first) this.choose(first, tab.dataset.value);
  }

  private showTab(isForAll: boolean, chosen?: AccountCard) {
    const { tabs } = this;
    for (const [i, tab] of tabs.entries()) {
      tab.ariaSelected = String((tab.dataset.value === "all") === isForAll);
      tab.ariaLabel = `${tab.textContent?.trim()}, ${spokenPosition(i, tabs.length)}`;
    }
    const index = isForAll ? 0 : 1;
    const list = tabs[0]?.parentElement;
    list?.style.setProperty("--quorv-index", String(storySettings.isRtl() ? -index : index));
    // Reads ariaSelected, so it has to follow the loop above.
    this.setTabsThemeClasses();
    this.showCards(
      this.accounts.filter((account) => isAll(account) === isForAll),
      chosen,
    );
  }

  /** Changes reading order to page order. */
  private arrange<Entry>(entries: readonly Entry[]) {
    // Copies first, because reverse works in place and the list may be this.accounts, which must
    // stay in reading order.
    return this.isReversed ? [...entries].reverse() : [...entries];
  }

  private showCards(accounts: readonly AccountCard[], chosen?: AccountCard) {
    const { frameEl, layoutInstructions, version, isReversed } = this;
    if (!frameEl) return;
    // Take accounts A, B, C with A chosen. Reversed, the options are C, B, A, so defaultItem,
    // which counts from 1, is 2 + 1 = 3. The descriptions are made in reading order and reversed
    // afterwards, so A is still announced as the first of three.
    const options = this.arrange(accounts);
    const cards = accounts.map((account) => this.completeCard(account));
    fill(frameEl, nothing);
    // In the config, defaultItem comes last, so a host's settings cannot move the start away from
    // the chosen account.
    this.carousel = new ListCarousel(frameEl, {
      count: options.length,
      items: this.getTemplate({ ...layoutInstructions, options: this.arrange(cards) }),
      isReversed,
      config: {
        ...defaultCarousel(version),
        ...this.getCarouselConfigs(),
        defaultItem: chosen ? options.indexOf(chosen) + 1 : 1,
      },
      labels: {
        description: texts.getText("lblAccessibiliotyAccountSelectorText"),
        previous: texts.getText("accessibilityAccountSelectorLeftButton"),
        next: texts.getText("accessibilityAccountSelectorRightButton"),
        items: this.arrange(this.describeCards(cards)),
      },
      signal: this.signal,
      // The index counts from 0 in page order, so it belongs to options, not to accounts.
      onMoved: (index) => this.chooseCard(options[index]),
    });
    // The cards are new after each switch, so their colours and substitute pictures have to be set
    // up again.
    this.setThemeClasses();
    this.watchPictures(({ dataset }) => {
      const { config } = this;
      const isForAll = dataset.quorvCardType === "all";
      const defaultAssetName = isForAll ? config.defaultAllIconAssetName : config.defaultAssetName;
      return substituteOf({ ...config, defaultAssetName });
    });
  }

  /** The markup of the cards. Versions of hosts may have their own. */
  getTemplate(layout: ShownAccounts) {
    return markupTemplate(`pstory-block-account-selector-card-${this.version.name}`)(layout);
  }

  private chooseCard(option?: AccountCard) {
    // An index outside the list gives no option and is ignored.
    if (option && !this.version.isReadOnly) {
      const { allAccount, specificAccount, accountSelectorSendEvents } = this.config;
      this.choose(option, isAll(option) ? allAccount : specificAccount, accountSelectorSendEvents);
    }
  }

  protected setThemeClasses() {
    this.addThemeClass("brandColor", cardTexts);
    this.addThemeClass("brandColor", ".quorv-dots-list", "selected-dot-background");
    if (!this.version.isBackgroundColored) return;
    this.addThemeClass("backgroundColor", "", "background");
    this.addThemeClass("backgroundDarkColor", ".quorv-card-info-container-aswt1", "background");
  }

  protected setTabsThemeClasses() {
    const { tabs, version } = this;
    const list = tabs[0]?.parentElement;
    if (!list) return;
    addThemeClass(list.querySelectorAll(".quorv-as-selected-tab"), "brandColor", "background");
    if (version.isBackgroundColored) addThemeClass([list], "backgroundColor", "background");
    // With a coloured background, the chosen tab gets brandColor; otherwise the tabs that are not
    // chosen get headerColor. The class is first removed from each tab, since the choice may have
    // moved.
    const color = version.isBackgroundColored ? "brandColor" : "headerColor";
    for (const tab of tabs) {
      tab.classList.remove(`quorv-theme-${color}-color`);
      // A host's colour is used either for the chosen tab or for all others.
      if ((tab.ariaSelected === "true") === Boolean(version.isBackgroundColored)) addThemeClass([tab], color);
    }
  }
}
