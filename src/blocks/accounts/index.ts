import { type BlockFamily, versionClasses } from "#story";
import { AccountRing, PlainAccounts } from "./account-ring";
import { AccountSelector } from "./account-selector";
import { AccountStrip } from "./account-strip";
import { AccountsProcessor } from "./processor";
import { ringTemplates } from "./ring-templates";
import { accountTemplates } from "./templates";
import { accountVersions, ringVersions, stripVersions } from "./versions";

export { allAccountsAnimation } from "./all-accounts-animations";
export { CardRing } from "./card-ring";

export const family: BlockFamily = {
  types: {
    "account-selector": {
      processor: AccountsProcessor,
      drawnBy: "AS-NT-1",
      versions: {
        "AS-18-2": "NewAccountSelectorBlockProduct",
        "AS-NT-1": "AccountSelectorBlockV2",
        "AS-NT-2": "AccountSelectorBlockASNT2",
        "AS-NT-4": "AccountSelectorBlockASNT4",
        "AS-WT-1": "AccountSelectorBlockASWT1",
        "AS-WT-2": "AccountSelectorBlockASWT2",
        "AS-WT-4": "AccountSelectorBlockASWT4",
      },
    },
  },
  classes: {
    ...versionClasses(AccountSelector, accountVersions),
    ...versionClasses(AccountStrip, stripVersions),
    ...versionClasses(AccountRing, ringVersions),
    AccountSelectorBlock: PlainAccounts,
  },
  processors: { AccountSelectorProcessorBlock: AccountsProcessor },
  templates: { ...accountTemplates, ...ringTemplates },
  emptyContext: { options: [] },
};
