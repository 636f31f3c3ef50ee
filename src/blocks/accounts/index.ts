import type { BlockFamily } from "#story";
import { AccountRing, EarlierAccountRing, PlainAccounts } from "./account-ring";
import { AccountSelector } from "./account-selector";
import { AccountStrip } from "./account-strip";
import { ringTemplates } from "./ring-templates";
import { accountTemplates } from "./templates";
import { type AccountVersion, accountVersions } from "./versions";

export { allAccountsAnimation } from "./all-accounts-animations";
export { CardRing } from "./card-ring";

const versionOf = (version: AccountVersion) =>
  class extends AccountSelector {
    protected override get version() {
      return version;
    }
  };

const versions = Object.entries(accountVersions).map(([name, version]) => [name, versionOf(version)]);

export const accountsFamily: BlockFamily = {
  classes: {
    ...Object.fromEntries(versions),
    AccountSelectorBlockASNT4: AccountStrip,
    AccountSelectorBlock: PlainAccounts,
    NewAccountSelectorBlockProduct: AccountRing,
    AccountSelectorBlockProduct: EarlierAccountRing,
  },
  templates: { ...accountTemplates, ...ringTemplates },
};
