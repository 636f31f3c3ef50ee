/*
 * Registers the account selector with the story. One family record ties the type to its processor,
 * the classes of its versions, its templates and the context to use when there is none, and the
 * ring and the animations are passed on for use outside.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { AccountRing, PlainAccounts } from "./account-ring";
import { AccountSelector } from "./account-selector";
import { AccountStrip } from "./account-strip";
import { AccountsProcessor } from "./processor";
import { accountRingTemplates } from "./ring-templates";
import { accountTemplates } from "./templates";
import { accountRingVersions, accountVersions, stripVersions } from "./versions";

export { allAccountsAnimation } from "./all-accounts-animations";
export { CardRing } from "./card-ring";

/**
 * Later spreads win on an equal key, so ring templates would replace account templates of the same
 * name. The templates call `options.map` unchecked, hence the empty list.
 */
export const family: BlockFamily = {
  types: {
    "account-selector": {
      processor: "AccountSelectorProcessorBlock",
      drawnBy: "AS-NT-1",
      versions: codesOf({ ...accountVersions, ...stripVersions, ...accountRingVersions }),
    },
  },
  classes: {
    ...versionClasses(AccountSelector, accountVersions),
    ...versionClasses(AccountStrip, stripVersions),
    ...versionClasses(AccountRing, accountRingVersions),
    AccountSelectorBlock: PlainAccounts,
  },
  processors: { AccountSelectorProcessorBlock: AccountsProcessor },
  templates: { ...accountTemplates, ...accountRingTemplates },
  emptyContext: { options: [] },
};
