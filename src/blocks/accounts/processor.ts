import { type OptionDefinition, type OptionLayout, type OptionsLayout, readName } from "#processing";
import { EntityProcessor } from "../entities/processor";

export interface AccountOptionLayout extends OptionLayout {
  text2?: string;
}

/** "account-selector": the accounts, each with its columns. A last option "all" may stand for all of them. */
export interface AccountSelectorLayout extends OptionsLayout<AccountOptionLayout> {}

/** The accounts of a table, and on request one more option for all of them. */
export class AccountsProcessor extends EntityProcessor<AccountOptionLayout> {
  override processData(): AccountSelectorLayout | undefined {
    const { src, accountText, accountText2, showAll, allAccountsText, allAccountsText2 } = this.config;
    const definitions: object[] = [{ type: "data", src, text: accountText, text2: accountText2 }];
    if (showAll) definitions.push({ id: "all", text: allAccountsText, text2: allAccountsText2 });
    const readKeys = ["src", "accountText", "showAll", "allAccountsText", "allAccountsText2"];
    return this.processOptions(definitions, ...readKeys, "default", "selected");
  }

  protected override makeOptions(definition: OptionDefinition, selectedId: unknown) {
    const accounts = this.makePlainOptions(definition, selectedId);
    return accounts.map((account) => ({
      ...account,
      name: readName(account, "name"),
      ...this.makeTexts(account, definition, ["text2"]),
    }));
  }
}
