/*
 * Builds the options of three blocks whose choices come from table rows or single definitions. In
 * each, processData hands definitions to processOptions, which calls makeOptions back for each of
 * them. makeOptions takes the options from makePlainOptions and completes them one by one, so
 * texts and expressions are worked out against the option they belong to. The results are spread
 * over the plain option, which still holds the raw fields of its definition or row.
 */
import { ExpressionTemplate } from "../expressions";
import { POptionModel } from "../model";
import type {
  AccountOptionLayout,
  AccountSelectorLayout,
  EntityLayout,
  EntityListItemLayout,
  EntityListLayout,
  EntitySelectorLayout,
  OptionLayout,
} from "./layouts";
import { type OptionDefinition, OptionsProcessorBlock } from "./options";

/** Options that stand for something the customer has, such as an account. Their ids are the bank's, never text ids. */
abstract class EntitiesProcessorBlock<Option extends OptionLayout> extends OptionsProcessorBlock<Option> {
  /**
   * Without this override, an id that is also the id of a dialog text would be swapped for that
   * text.
   */
  protected override getOptId(id: unknown) {
    return id;
  }

  /** The texts that the definition gives to each of its options. */
  protected makeTexts<Key extends string>(
    option: OptionLayout,
    definition: OptionDefinition,
    keys: readonly Key[],
  ) {
    return this.processTexts(definition, keys, new POptionModel(option, this.model), this.model);
  }

  /** The value of an expression that the definition gives to each of its options. */
  protected evaluateFor(option: OptionLayout, expression: unknown, failureText: string) {
    return this.evaluate(expression, `${failureText} Error Message: `, new POptionModel(option, this.model));
  }
}

/** The accounts of a table, and on request one more option for all of them. */
export class AccountSelectorProcessorBlock extends EntitiesProcessorBlock<AccountOptionLayout> {
  override processData(): AccountSelectorLayout | undefined {
    const { src, accountText, accountText2, showAll, allAccountsText, allAccountsText2 } = this.config;
    const definitions: object[] = [{ type: "data", src, text: accountText, text2: accountText2 }];
    // Without a type this counts as "static", so it yields one option, placed last because
    // definitions are worked through in order.
    if (showAll) definitions.push({ id: "all", text: allAccountsText, text2: allAccountsText2 });
    const readKeys = ["src", "accountText", "showAll", "allAccountsText", "allAccountsText2"];
    return this.processOptions(definitions, ...readKeys, "default", "selected");
  }

  protected override makeOptions(definition: OptionDefinition, selectedId: unknown) {
    const accounts = this.makePlainOptions(definition, selectedId);
    // A row still carries the definition's raw text2, the same for all accounts; the text made for
    // this account replaces it.
    return accounts.map((account) => ({ ...account, ...this.makeTexts(account, definition, ["text2"]) }));
  }
}

export class EntitySelectorProcessorBlock extends EntitiesProcessorBlock<EntityLayout> {
  /** Settled once: a later choice neither hides an entity nor brings one back. */
  private shownDefinitions?: object[];

  override processData(): EntitySelectorLayout | undefined {
    // An empty list is kept too, since ??= assigns only over null or undefined.
    this.shownDefinitions ??= this.findShownDefinitions();
    return this.processOptions(this.shownDefinitions, "selected");
  }

  private findShownDefinitions() {
    const { options } = this.config;
    const definitions: OptionDefinition[] = Array.isArray(options) ? options : [];
    const failureText =
      "EntitySelectorProcessorBlock.processData() Error: Failed to evaluate showIf property, not showing block. Error Message: ";
    // A definition without showIf stays; a falsy result drops it. showIf itself is taken out
    // because a static option copies all fields of its definition.
    return definitions
      .filter(({ showIf }) => !showIf || this.evaluate(showIf, failureText))
      .map(({ showIf, ...shown }) => shown);
  }

  protected override makeOptions(definition: OptionDefinition, selectedId: unknown) {
    return this.makePlainOptions(definition, selectedId).map((option) => this.makeEntity(option, definition));
  }

  private makeEntity(option: OptionLayout, definition: OptionDefinition) {
    const texts = this.makeTexts(option, definition, ["text2", "text3", "text4", "amountLabel"]);
    const entity: EntityLayout = { ...option, ...texts };
    const evaluate = (key: string) => {
      const failureText = `EntitySelectorProcessorBlock.addProperties() Error: Failed to evaluate ${key} property.`;
      return this.evaluateFor(option, definition[key], failureText);
    };
    // A single entity states its figures; those of a table's rows are worked out for each row.
    if (definition.type === "data") {
      // An expression without a value leaves the row's own column: a spendingLevel of 3 stays 3
      // when the result is null.
      for (const key of ["spendingPercentage", "spendingLevel"]) {
        if (definition[key]) entity[key] = evaluate(key) ?? entity[key];
      }
    }
    // Caps the part at the whole: 1.2 becomes 1 and 0.4 stays. A text that is no number compares
    // as NaN and is left alone.
    if (Number(entity.spendingPercentage) > 1) entity.spendingPercentage = 1;
    // A static entity already has the definition's icon, and a row may bring its own; the
    // expression is evaluated only if the icon is still empty.
    if (definition.icon) entity.icon ||= evaluate("icon") ?? null;
    return entity;
  }
}

export class EntityListProcessorBlock extends EntitiesProcessorBlock<EntityListItemLayout> {
  override processData(): EntityListLayout | undefined {
    return this.processOptions(this.config.options);
  }

  protected override makeOptions(definition: OptionDefinition, selectedId: unknown) {
    return this.makePlainOptions(definition, selectedId).map((option) => this.makeItem(option, definition));
  }

  private makeItem(option: OptionLayout, definition: OptionDefinition): EntityListItemLayout {
    const evaluate = (expression: unknown, key: string) => {
      const failureText = `EntityListProcessorBlock.addProperties() Error: Failed to evaluate ${key} property.`;
      return this.evaluateFor(option, expression, failureText) ?? null;
    };
    const { buttonLink } = definition;
    // The link takes two steps: the template is filled for this option first, and its result is
    // then evaluated as an expression.
    const link = this.getText(buttonLink, ExpressionTemplate)?.process(new POptionModel(option, this.model));
    // Later keys win. Without an icon in the definition the item gets an empty one, even if its
    // row has an icon column; otherwise the row's icon goes before the expression.
    return {
      ...option,
      ...this.makeTexts(option, definition, ["entityTitle", "entityLabel1", "entityLabel2", "buttonLabel"]),
      ...(buttonLink ? { buttonLink: evaluate(link, "buttonLink") } : {}),
      icon: definition.icon ? option.icon || evaluate(definition.icon, "icon") : "",
      id: definition.id ?? option.id,
    };
  }
}
