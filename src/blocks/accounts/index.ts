import { type BlockFamily, versionClasses } from "#story";
import { AccountRing, PlainAccounts } from "./account-ring";
import { AccountSelector } from "./account-selector";
import { AccountStrip } from "./account-strip";
import { ringTemplates } from "./ring-templates";
import { accountTemplates } from "./templates";
import { accountVersions, ringVersions, stripVersions } from "./versions";

export { allAccountsAnimation } from "./all-accounts-animations";
export { CardRing } from "./card-ring";

export const accountsFamily: BlockFamily = {
  classes: {
    ...versionClasses(AccountSelector, accountVersions),
    ...versionClasses(AccountStrip, stripVersions),
    ...versionClasses(AccountRing, ringVersions),
    AccountSelectorBlock: PlainAccounts,
  },
  templates: { ...accountTemplates, ...ringTemplates },
};
