/*
 * Lets the customer choose one account, or all of them, from cards in a scrolling row or in a
 * ring. In the row, a class marks the chosen card, and pressed states and scrolling follow from
 * that class. In the ring, a CardRing keeps the selected card and calls back with the one it moves
 * to; the block then reports the matching option and rewrites the spoken texts. The entry for all
 * accounts is kept apart from the ring's cards, and a class on the container records that it is
 * chosen. The ring must exist before the selected option is read.
 */
import {
  bringIntoView,
  clickWithKeys,
  displayedText,
  onPress,
  onSwipe,
  putFocus,
  putFocusAttr,
  RowPosition,
  type SwipeDirection,
  spokenShare,
  storySettings,
  texts,
} from "#core";
import { OptionsBlock, type PreparedLayout } from "#story";
import { isAll } from "./account-block";
import { allAccountsAnimation } from "./all-accounts-animations";
import { CardRing } from "./card-ring";
import type { RingAccount, ShownRing } from "./ring-templates";
import type { AccountRingVersion } from "./versions";

type Layout = ShownRing & PreparedLayout;

/** Cards of accounts in a row that scrolls. A tap, a key or a swipe chooses one. */
export class PlainAccounts extends OptionsBlock<Layout, AccountRingVersion> {
  override getHtmlTemplateId() {
    return "account-selector";
  }

  override bindEvents() {
    super.bindEvents();
    for (const card of this.optionElements) {
      // A hidden parent would hide the card from screen readers, although it can now take the
      // focus.
      card.parentElement?.removeAttribute("aria-hidden");
      card.setAttribute("role", "button");
      putFocusAttr(card);
    }
    if (this.frameEl) clickWithKeys(this.frameEl, ".pstory-button");
    const [row] = this.find(".quorv-cards-wrapper");
    if (row) onSwipe(row, (direction) => this.chooseNext(direction));
    this.tellChoice();
  }

  /** The browser does not scroll to a card that is partly in view. A mouse press must not scroll: it would miss its card. */
  protected override keyUpEvent(event: KeyboardEvent) {
    super.keyUpEvent(event);
    const focused = this.optionElements.find((card) => card === document.activeElement);
    if (focused) bringIntoView(focused);
  }

  override onInputSelect(event: Pick<Event, "currentTarget">) {
    // Must come first: tellChoice and startAnimation look for the selected class, so they need the
    // choice to have been handled.
    super.onInputSelect(event);
    this.tellChoice();
    this.startAnimation();
  }

  /** The chosen card may be out of view. */
  protected override startAnimation() {
    if (this.chosen) bringIntoView(this.chosen);
  }

  private get chosen() {
    return this.optionElements.find(({ classList }) => classList.contains("quorv-selected"));
  }

  private tellChoice() {
    const { chosen } = this;
    // Written on all cards, so that the previous choice loses its pressed state.
    for (const card of this.optionElements) card.ariaPressed = String(card === chosen);
  }

  private chooseNext(direction: SwipeDirection) {
    const { optionElements: cards, chosen } = this;
    // Without a chosen card the index is -1. If RowPosition finds no card in that direction, the
    // fallback -1 below reads undefined and the swipe does nothing.
    const index = chosen ? cards.indexOf(chosen) : -1;
    const position = new RowPosition({ count: cards.length, index, isRtl: storySettings.isRtl() });
    const next = cards[position.indexAfterSwipe(direction) ?? -1];
    if (!next) return;
    // The focus follows the choice only if a card already has it, so a swipe does not pull it away
    // from another element.
    if (cards.includes(document.activeElement as HTMLElement)) next.focus({ preventScroll: true });
    this.optionClickEvent({ currentTarget: next });
  }

  protected override get arrowStops() {
    return this.optionElements;
  }
}

const buttons = ".pstory-account-button";
/**
 * Arrows share the button class with the chosen card. The selected class tells them apart, and the
 * arrows getter relies on that too.
 */
const spokenCard = `${buttons}.quorv-selected`;
const allAccounts = "quorv-all-accounts";

/**
 * Cards of accounts in a ring, under tabs for all of them and for one, if the story offers both. While all accounts
 * are chosen, a summary replaces the cards.
 */
export class AccountRing extends OptionsBlock<Layout, AccountRingVersion> {
  private ring?: CardRing;
  private all?: RingAccount;
  private readonly options = this.story.skin.getAccountSelectorConfig();
  protected override readonly pinning = {
    setting: "accountSelectorCollapse",
    shown: ".quorv-carousel-outer-wrapper",
  } as const;

  /**
   * Splits the entry for all accounts from the single ones. Four options, one of them with the id
   * "all", give three cards and the tabs; without that entry there are no tabs and all options
   * become cards. Later counts and positions use this shortened list.
   */
  protected override completeLayout({ options }: Layout) {
    this.all = options.find(isAll);
    return {
      options: options.filter((option) => option !== this.all),
      showHeaderTabs: this.all !== undefined,
      headersArray: [
        { text: texts.getText("lblaccSelectAll"), isAll: true },
        { text: texts.getText("lblaccSelectChoose"), isAll: false },
      ],
      showIndexDots: this.options.showIndexDots,
      lblaccSelectAccounts: texts.getText("lblaccSelectAccounts"),
      allAccountsTxt: this.all?.text,
      allAccountsTxt2: this.all?.text2,
      next: texts.getText("lblaccSelectNextAcc"),
      prev: texts.getText("lblaccSelectPreviousAcc"),
      allAccountsName: texts.getText("lblaccSelectAll"),
      numberPref: texts.getText("lblaccSelectAccount"),
      numberPrefAccessibility: texts.getText("lblaccSelectAccountAccessibility"),
      accountSelectorText: texts.getText("lblAccessibiliotyAccountSelectorText"),
    } satisfies Partial<ShownRing>;
  }

  private get tabs() {
    return this.find(".quorv-header-container .pstory-header-button");
  }

  /** Contains the cards. Has a class while all accounts are chosen. */
  private get container() {
    return this.find(".quorv-options-container")[0];
  }

  /**
   * Reads back the class that showState toggles, so showState has to toggle it before it calls
   * updateSpokenTexts.
   */
  private get isForAll() {
    return this.container?.classList.contains(allAccounts) ?? false;
  }

  /**
   * Builds the ring from the rendered cards, then sets the arrows, the texts and the state, which
   * depend on it. Without a frame or container it returns early and the ring stays undefined,
   * hence the optional access elsewhere.
   */
  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    const { frameEl, options, layoutInstructions, container } = this;
    if (!frameEl || !container) return;
    const count = layoutInstructions.options.length;
    const dialog = el.closest(".pstory-dialog-frame");
    dialog?.classList.add("quorv-account-selector");
    if (count === 1 && !this.all) dialog?.classList.add("quorv-singel-account-selector");
    frameEl.classList.toggle("quorv-RTL", this.isRtl);
    container.classList.add(`pstory-all-animation-${options.allAnimation.type}`);

    // Colours repeat if there are more cards than colours: with three colours, the fifth card (i =
    // 4) takes entry 4 % 3 = 1. An empty palette gives undefined, and no class is added.
    const palette = this.story.skin.getAccountSelectorPalette();
    for (const [i, card] of this.find(".quorv-carousel-item").entries()) {
      const color = palette[i % palette.length];
      if (color) card.classList.add(color);
    }
    this.ring = new CardRing(container, {
      hasKeys: false,
      showIndexDots: options.showIndexDots,
      isRtl: this.isRtl,
      numItemsDispaly: options.enableInfiniteCarousel ? 3 : Number.POSITIVE_INFINITY,
      // Only this callback reports a choice. The one at the end just refreshes the texts and
      // arrows, so a move is not reported twice.
      beforeCarouselStart: ({ currentTarget }) => this.chooseCard(currentTarget),
      afterCarouselEnd: () => this.updateSpokenTexts(),
    });
    // Two separate limits: with a minimum of 4, two or three cards keep their arrows but without
    // the drawn look, while fewer than two cards hide them.
    const areArrowsDrawn = options.showArrows && count >= options.minAccountsForDisplayingArrows;
    for (const { arrow, step } of this.arrows) {
      arrow.classList.toggle("pstory-arrow", areArrowsDrawn);
      arrow.hidden = count < 2;
      arrow.ariaLabel = (step > 0 ? layoutInstructions.next : layoutInstructions.prev) ?? null;
    }
    this.updateSpokenTexts();
    if (!this.all) return;
    const isForAll = Boolean(this.all.selected);
    this.showState(isForAll);
    this.parent.notifyEvent(this, "setSelectedValue", isForAll ? this.all : this.selectedOption);
  }

  private get isRtl() {
    return this.options.isRightToLeft || storySettings.isRtl();
  }

  /** Both arrows with their directions. A host may have swapped them. */
  private get arrows() {
    // Normally the next arrow compares true with false and gets step 1, and the other compares
    // false with false and gets -1. If swapped, both signs flip.
    const areSwapped = this.options.showArrows && this.options.nextArrowDir === "ltr";
    return this.find(`${buttons}:not(.quorv-selected)`).map((arrow) => {
      const isNext = arrow.matches(".pstory-next-account-button");
      return { arrow, step: isNext === areSwapped ? -1 : 1 };
    });
  }

  /**
   * Stays the single account while the summary is shown, so the tab for one account returns to the
   * same card.
   */
  private get selectedOption() {
    return this.getOptionById(this.ring?.selected?.getAttribute("pstory-id"));
  }

  /** The ring marks the chosen card itself, and calls back when it does. */
  override optionClickEvent() {}

  override bindEvents() {
    super.bindEvents();
    for (const tab of this.tabs) onPress(tab, () => this.chooseTab(tab.dataset.all === "true"));
    // The ring is looked up at the click, so it need not exist yet when the listener is added.
    for (const { arrow, step } of this.arrows) arrow.addEventListener("click", () => this.ring?.moveBy(step));
  }

  /**
   * While all accounts are chosen, updateSpokenTexts marks the arrows and the card as hidden,
   * which leaves only the tabs. An arrow without a neighbour drops out in the same way.
   */
  protected override get arrowStops() {
    return [...this.tabs, ...this.find(`${buttons}[aria-hidden="false"]`)];
  }

  private chooseCard(card?: Element) {
    const option = this.getOptionById(card?.getAttribute("pstory-id"));
    this.choose(option, "Switch");
    // The option is passed on, so the texts do not depend on whether the ring has already updated
    // its selected card.
    this.updateSpokenTexts(option);
  }

  private chooseTab(isForAll: boolean) {
    // A tap on the tab that is already chosen reports nothing, but still moves the focus. The
    // focus comes last because showState first has to unhide its target.
    if (this.isForAll !== isForAll) {
      this.showState(isForAll, true);
      this.choose(isForAll ? this.all : this.selectedOption, isForAll ? "All" : "Specific");
    }
    putFocus(this.find(isForAll ? ".pstory-all-accounts-txt" : spokenCard), { preventScroll: true });
  }

  /**
   * Brings tabs, summary, cards and texts in line with one flag. The first rendering leaves
   * isAnimated false, so cards get the transition class only when a tab is switched.
   */
  private showState(isForAll: boolean, isAnimated = false) {
    const { options } = this;
    for (const part of this.find(this.version.stateParts)) part.classList.toggle(allAccounts, isForAll);
    const [content] = this.find(".pstory-block-content");
    // The loop above may just have put the class for all accounts on the content. Where the
    // version's state parts do not include the content, quorv-choose-account stays on it.
    if (!isForAll) content?.classList.add("quorv-choose-account");
    else if (content?.classList.contains(allAccounts)) content.classList.remove("quorv-choose-account");
    this.container?.classList.toggle("quorv-carousel-disable", isForAll);
    for (const tab of this.tabs) tab.ariaSelected = String((tab.dataset.all === "true") === isForAll);
    const direction = this.isRtl ? -1 : 1;
    const [line] = this.find(".quorv-header-container");
    line?.style.setProperty("--quorv-index", String(isForAll ? 0 : direction));
    for (const summary of this.find(".pstory-all-accounts-txt")) summary.ariaHidden = String(!isForAll);

    const cards = this.find(".quorv-carousel-item");
    const others = cards.filter((card) => card !== this.ring?.selected);
    for (const part of [...cards, ...this.find(".pstory-all-accounts-txt")]) {
      part.classList.toggle("pstory-card-transition", isAnimated);
    }
    for (const card of cards) card.classList.toggle("pstory-all-animated", isForAll);
    // With a single card, others is empty, the index is -1 and nothing is marked.
    others[others.length - 1]?.classList.toggle("pstory-all-animated-last", isForAll);
    const animation = allAccountsAnimation.getAnimation(options.allAnimation.type);
    const selected = this.ring?.selected;
    // The animation needs a selected card to work from. Without one, or on the way back to single
    // accounts, any effect is cancelled on all cards instead.
    if (isForAll && selected) animation?.doAnimation(selected, others, options.allAnimation);
    else animation?.cancelAnimation(cards);
    this.updateSpokenTexts();
  }

  /** Screen readers read one text for the card in the middle, and skip arrows that can't be used. */
  private updateSpokenTexts(option = this.selectedOption) {
    const { isForAll } = this;
    for (const { arrow, step } of this.arrows) {
      const isUseful = this.ring?.hasNeighbour(step) ?? false;
      arrow.classList.toggle("pstory-disable", !isUseful);
      arrow.ariaHidden = String(isForAll || !isUseful);
    }
    for (const element of this.find(spokenCard)) element.ariaHidden = String(isForAll);
    const [spoken] = this.find(`${spokenCard} .quorv-accessibility-read`);
    if (!spoken || !option) return;
    const { options } = this.layoutInstructions;
    // The index counts from 0, so the option at index 1 of 4 is announced with 2 and 4.
    const position = spokenShare(options.indexOf(option) + 1, options.length);
    spoken.id = `quorv-accessibility-read-${option.id}`;
    const number = `${texts.getText("lblaccSelectAccountAccessibility")}: ${option.number ?? ""}`;
    // A break tag becomes a space, so the words around it do not run together. The default covers
    // an option without text.
    const read = (text = "") => displayedText(text.replace(/<br\s*\/?>/g, " "));
    const words = this.version.isNameSpoken
      ? `${option.name}. ${number}. ${read(option.text)}`
      : `${number}, ${read(option.text2)} ${read(option.text)}`;
    spoken.ariaLabel = `${words}. ${position}. ${texts.getText("accessibilitySelected")}`;
    spoken.textContent = spoken.ariaLabel;
  }
}
