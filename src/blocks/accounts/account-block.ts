import { displayedText, mergeLayers, spokenShare, texts } from "#core";
import { Block, type Pinning, type PreparedLayout } from "#story";
import { findFolder, type ShownPictures } from "../images/picture-settings";
import type { AccountOptionLayout, AccountSelectorLayout } from "./processor";
import { type AccountConfig, type AccountVersion, defaultConfig } from "./versions";

/** The data of an account's card, or of the card for all accounts. */
export interface AccountCard extends AccountOptionLayout {
  name?: string;
  accountNumber?: string;
  accountType?: string;
  /** Name of the card's picture. */
  image?: string;
  isAllCard?: boolean;
  numberOfAccounts?: number;
  lblAccounts?: string;
  lblTotal?: string;
  lblAmount?: string;
}

export interface ShownAccounts extends AccountSelectorLayout, PreparedLayout, ShownPictures {
  options: AccountCard[];
  showIcon?: boolean;
  showBrackets?: boolean;
  showAllAccountCountText?: boolean;
  /** True if there are tabs for all accounts and for one of them. */
  isAllCard?: boolean;
  allAccountsHeaderLabel?: string;
  chooseAccountHeaderLabel?: string;
  isMultipleAccounts?: boolean;
  texts?: { allAccountsTxt: string; chooseAccountHeaderTxt: string };
}

export const isAll = ({ id }: AccountOptionLayout) => id === "all";

/** The base of blocks in which the customer picks an account, or all of them. */
export class AccountBlock extends Block<ShownAccounts, AccountVersion> {
  /** In reading order. The entry for all accounts comes first, if the story has one. */
  protected accounts: AccountCard[] = [];
  protected config!: AccountConfig;
  protected override readonly pinning: Pinning = { setting: "accountSelectorCollapse" };

  /** Versions of hosts return their own settings, or only some of them. */
  getAccountSelectorConfigs(): Partial<AccountConfig> {
    return defaultConfig(this.version);
  }

  override getHtmlTemplateId() {
    return `account-selector-${this.version.name}`;
  }

  protected override completeLayout(layout: ShownAccounts): Partial<ShownAccounts> {
    this.config = mergeLayers(defaultConfig(this.version), this.getAccountSelectorConfigs());
    const { config } = this;
    const { options } = layout;
    this.accounts = [...options.filter(isAll), ...options.filter((option) => !isAll(option))];
    return {
      ...findFolder(layout, config),
      showIcon: config.showASIcon,
      showAllAccountCountText: config.showAllAccountCountText,
      showBrackets: config.showBrackets,
    };
  }

  /** Adds what the card of an account shows besides the data of its option. */
  protected completeCard(option: AccountCard): AccountCard {
    if (!isAll(option))
      return { ...option, image: option.accountType, lblCashflow: texts.getText("lblCashflow") };
    return {
      ...option,
      isAllCard: true,
      image: "all_accounts",
      numberOfAccounts: this.accounts.length - 1,
      lblAccounts: texts.getText("lblaccSelectAccounts"),
      lblTotal: option.text2 ?? "",
      lblAmount: option.text ?? "",
    };
  }

  /** What screen readers read for each card, in reading order: its texts and its position. */
  protected describeCards(
    cards: readonly AccountCard[],
    isChosen: (card: AccountCard, index: number) => boolean = () => true,
  ) {
    return cards.map((card, i) => {
      const state = isChosen(card, i) ? texts.getText("accessibilitySelected") : "";
      return `${this.describeCard(card)}, ${spokenShare(i + 1, cards.length)} ${state}`;
    });
  }

  protected describeCard(card: AccountCard) {
    const join = (...words: unknown[]) => displayedText(words.filter(Boolean).join(","));
    if (card.isAllCard) {
      const count =
        this.layoutInstructions.showAllAccountCountText && `${card.numberOfAccounts} ${card.lblAccounts}`;
      return join(count, card.lblTotal, card.lblAmount);
    }
    const { name, accountNumber, text, text2 } = card;
    const number = `${texts.getText("accessibilityAccountNumber")}: ${accountNumber ?? ""}`;
    return `${number}, ${texts.getText("accessibilityAccountName")}: ${name ?? ""}, ${join(text2, text)}`;
  }

  protected override getCollapseParams(el: HTMLElement) {
    return { ...super.getCollapseParams(el), height: this.config.blockHeight };
  }
}
