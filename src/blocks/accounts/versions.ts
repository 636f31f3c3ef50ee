/** What a version of the account selector does differently. Its cards and what is around them are its templates. */
export interface AccountVersion {
  /** The ids of its templates end with it. */
  name: string;
  /** The cards have pictures, unless the project says otherwise. */
  hasPictures: boolean;
  /** Account numbers stand in brackets. Versions without such a choice have none. */
  hasBrackets?: boolean;
  /** All accounts and one of them stand under tabs of their own. */
  hasTabs?: boolean;
  /** The neighbours of the card in view lie under it. */
  isStacked?: boolean;
  /** A host's background colours go under cards and tabs. */
  isGroundColored?: boolean;
  /** The accounts are only shown: a move chooses none. */
  isForShow?: boolean;
}

export const accountVersions = {
  AccountSelectorBlockV2: { name: "v2", hasPictures: true, hasBrackets: false },
  AccountSelectorBlockASNT2: { name: "asnt2", hasPictures: true, hasBrackets: true, isForShow: true },
  AccountSelectorBlockASWT1: {
    name: "aswt1",
    hasPictures: true,
    hasTabs: true,
    isStacked: true,
    isGroundColored: true,
  },
  AccountSelectorBlockASWT2: { name: "aswt2", hasPictures: true, hasTabs: true },
  AccountSelectorBlockASWT4: { name: "aswt4", hasPictures: false, hasTabs: true },
} satisfies Record<string, AccountVersion>;

export const stripVersions = {
  AccountSelectorBlockASNT4: { name: "asnt4", hasPictures: false },
} satisfies Record<string, AccountVersion>;

/** What two editions of the ring of accounts do differently. */
export interface RingVersion {
  template: string;
  /** The parts of the block that say in a class that all accounts are meant. */
  stateParts: string;
  /** The name of the chosen account is said first. */
  isNameSpoken?: boolean;
}

export const ringVersions = {
  NewAccountSelectorBlockProduct: {
    template: "account-selector-new",
    stateParts: ".pstory-block-content, .quorv-carousel-outer-wrapper, .quorv-options-container",
  },
  AccountSelectorBlockProduct: {
    template: "account-selector",
    stateParts: ".quorv-options-container",
    isNameSpoken: true,
  },
} satisfies Record<string, RingVersion>;
