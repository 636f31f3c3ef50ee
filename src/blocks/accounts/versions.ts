import { settings } from "#core";
import type { VersionRow } from "#story";

/** The settings of a version, under the names that hosts know. */
export interface AccountConfig {
  /** How many pixels of the block stay in view when the story scrolls past it, on a narrow phone; if not set, all. */
  blockHeight?: number;
  showBrackets?: boolean;
  /** Cards have pictures. */
  showASIcon: boolean;
  /** There are tabs, if the version has any. */
  showASTabs: boolean;
  /** Several cards are in view, so only the chosen one is read as selected. */
  multiCardOnView: boolean;
  /** The card for all accounts says how many there are. */
  showAllAccountCountText: boolean;
  enableAccountSelectorRTL: boolean;
  /** Where pictures are, and which ones replace those that can't be loaded. */
  defaultAssetDirectory: string;
  defaultAssetExtension: string;
  defaultAssetName: string;
  defaultAllIconAssetName: string;
  /** The type of the report of a choice, and its value for all accounts and for one. */
  accountSelectorSendEvents: string;
  allAccount: string;
  specificAccount: string;
}

/** What differs between the versions of the account selector, apart from their templates. */
export interface AccountVersion extends VersionRow {
  /** The ids of its templates end with this name. */
  name: string;
  /** The cards have pictures, unless the project says otherwise. */
  hasPictures: boolean;
  /** Account numbers are in brackets. Undefined in versions that never show brackets. */
  hasBrackets?: boolean;
  /** There are two tabs: for all accounts, and for one of them. */
  hasTabs?: boolean;
  /** The neighbours of the card in view are partly under it. */
  isStacked?: boolean;
  /** A host's colours are used for the background of cards and tabs. */
  isBackgroundColored?: boolean;
  /** The accounts are only shown: moving to one does not choose it. */
  isReadOnly?: boolean;
  /** Several cards are in view. */
  showsSeveral?: boolean;
}

export const defaultConfig = (version: AccountVersion): AccountConfig => ({
  ...(version.hasBrackets !== undefined && {
    showBrackets: settings.readOr("showBrackets", version.hasBrackets),
  }),
  showASIcon: settings.readOr("showASIcon", version.hasPictures),
  showASTabs: settings.readOr("showASTabs", version.hasTabs ?? false),
  multiCardOnView: settings.readOr("multiCardOnView", version.showsSeveral ?? false),
  showAllAccountCountText: settings.read("showAllAccountCountText"),
  enableAccountSelectorRTL: settings.read("enableAccountSelectorRTL"),
  defaultAssetDirectory: "account_types",
  defaultAssetExtension: settings.read("defaultIconExtension"),
  defaultAssetName: "account-default",
  defaultAllIconAssetName: "all_accounts",
  accountSelectorSendEvents: "AccountSelector",
  allAccount: "All",
  specificAccount: "Specific",
});

export const accountVersions: Record<string, AccountVersion> = {
  AccountSelectorBlockV2: { code: "AS-NT-1", name: "v2", hasPictures: true, hasBrackets: false },
  AccountSelectorBlockASNT2: {
    code: "AS-NT-2",
    name: "asnt2",
    hasPictures: true,
    hasBrackets: true,
    isReadOnly: true,
  },
  AccountSelectorBlockASWT1: {
    code: "AS-WT-1",
    name: "aswt1",
    hasPictures: true,
    hasTabs: true,
    isStacked: true,
    isBackgroundColored: true,
  },
  AccountSelectorBlockASWT2: { code: "AS-WT-2", name: "aswt2", hasPictures: true, hasTabs: true },
  AccountSelectorBlockASWT4: { code: "AS-WT-4", name: "aswt4", hasPictures: false, hasTabs: true },
};

export const stripVersions: Record<string, AccountVersion> = {
  AccountSelectorBlockASNT4: { code: "AS-NT-4", name: "asnt4", hasPictures: false, showsSeveral: true },
};

/** What differs between the two versions of the ring of accounts. */
export interface AccountRingVersion extends VersionRow {
  template: string;
  /** The parts of the block that get a class while all accounts are chosen. */
  stateParts: string;
  /** The name of the chosen account is read first. */
  isNameSpoken?: boolean;
}

export const accountRingVersions: Record<string, AccountRingVersion> = {
  NewAccountSelectorBlockProduct: {
    code: "AS-18-2",
    template: "account-selector-new",
    stateParts: ".pstory-block-content, .quorv-carousel-outer-wrapper, .quorv-options-container",
  },
  AccountSelectorBlockProduct: {
    template: "account-selector",
    stateParts: ".quorv-options-container",
    isNameSpoken: true,
  },
};
