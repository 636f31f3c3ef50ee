/*
 * Shows accounts as a strip of cards and reports the one that is tapped. The accounts, the
 * completed options and the cards on the page share one order, so a single index serves for all
 * three. Both the first rendering and a tap go through showChoice, which renews the spoken texts,
 * the selected class and the colours together.
 */
import { addAltTextToElement, bringIntoView, onPress, texts } from "#core";
import type { Pinning } from "#story";
import { AccountBlock, type AccountCard, isAll, type ShownAccounts } from "./account-block";

/** Small cards of accounts side by side. A tap on one chooses it. */
export class AccountStrip extends AccountBlock {
  protected override readonly pinning: Pinning = {
    setting: "accountSelectorCollapse",
    container: "#quorv-account-selector-asnt4-cards-wrapper",
  };

  protected override completeLayout(layout: ShownAccounts) {
    return {
      ...super.completeLayout(layout),
      options: this.accounts.map((option) => this.completeCard(option)),
      isAllCard: this.accounts.some(isAll),
      isMultipleAccounts: this.accounts.length > 1,
      texts: {
        allAccountsTxt: texts.getText("lblaccSelectAll"),
        chooseAccountHeaderTxt: texts.getText("lblChooseAccount"),
      },
    };
  }

  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    if (this.frameEl) {
      addAltTextToElement(this.frameEl, texts.getText("lblAccessibiliotyAccountSelectorText"));
    }
    // If no account is selected, the index is -1 and no card is marked.
    this.showChoice(this.accounts.findIndex(({ selected }) => selected));
  }

  override bindEvents() {
    super.bindEvents();
    // A single card offers no choice, so it does not become a button.
    if (this.accounts.length < 2) return;
    for (const [i, card] of this.cards.entries()) {
      card.tabIndex = 0;
      card.setAttribute("role", "button");
      onPress(card, () => this.chooseCard(i));
    }
  }

  /** The chosen card may be out of view. */
  protected override startAnimation() {
    const chosen = this.cards.find(({ classList }) => classList.contains("quorv-selected"));
    if (chosen) bringIntoView(chosen);
  }

  protected override get arrowStops() {
    return this.cards;
  }

  private get cards() {
    return this.find(".quorv-card");
  }

  private chooseCard(index: number) {
    const card = this.cards[index];
    // A tap on the chosen card must not report the same account again.
    if (!card || card.classList.contains("quorv-selected")) return;
    this.showChoice(index);
    bringIntoView(card);
    this.parent.notifyEvent(this, "setSelectedValue", this.accounts[index]);
  }

  /** These cards show the type of an account instead of its name, and no figures. */
  protected override describeCard(card: AccountCard) {
    if (card.isAllCard) return texts.getText("lblaccSelectAll");
    // Empty figures are dropped when the base method joins the words, so only the number and the
    // type are read.
    return super.describeCard({ ...card, name: card.accountType, text: "", text2: "" });
  }

  private showChoice(index: number) {
    // Without multiCardOnView, each card is read as selected; with it, only the chosen one.
    const isEachNamed = !this.config.multiCardOnView;
    const spoken = this.describeCards(
      this.layoutInstructions.options,
      (_card, i) => isEachNamed || i === index,
    );
    for (const [i, card] of this.cards.entries()) {
      card.ariaLabel = spoken[i] ?? null;
      card.classList.toggle("quorv-selected", i === index);
      // Clears the colours of the previous choice. The selected class must be up to date before
      // setThemeClasses, whose selectors depend on it.
      card.classList.remove("quorv-theme-brandColor-background");
      for (const part of card.querySelectorAll("*")) part.classList.remove("quorv-theme-brandColor-color");
    }
    this.setThemeClasses();
  }

  protected setThemeClasses() {
    this.addThemeClass("brandColor", ".quorv-card", "border-color");
    this.addThemeClass("brandColor", ".quorv-account-selector-asnt4-choose-account-header");
    this.addThemeClass("brandColor", ".quorv-selected:not(.quorv-single-card)", "background");
    // A single card counts as not chosen here: it gets coloured text and no coloured background,
    // even if it is selected.
    const others = ".quorv-card:not(.quorv-selected), .quorv-single-card";
    this.addThemeClass(
      "brandColor",
      `:is(${others}) :is(.quorv-card-info-all-accounts, .quorv-account-name, .quorv-account-number)`,
    );
  }
}
