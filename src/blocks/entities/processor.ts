/*
 * Turns the option definitions of a story into entity layouts, for a selector and for a list. Both
 * processors pass definitions to the inherited processOptions and override makeOptions, which
 * completes each plain option with texts and evaluated expressions. The shared base class works
 * these out against an OptionModel of that one option, so a definition that yields several options
 * can give each its own values. The selector also filters its definitions by showIf and keeps the
 * result for later calls.
 */
import { mapsOf } from "#core";
import {
  ExpressionTemplate,
  type OptionDefinition,
  type OptionLayout,
  OptionModel,
  type OptionsLayout,
  OptionsProcessor,
} from "#processing";

export interface EntityLayout extends OptionLayout {
  text2?: string;
  text3?: string;
  text4?: string;
  amountLabel?: string;
  /** The part of the spending that this entity has; 1 is all of it. */
  spendingPercentage?: unknown;
  spendingLevel?: unknown;
  /**
   * Null when the definition names an icon but neither the option nor the expression supplies one.
   */
  icon?: unknown;
}

/** "entity-selector" */
export interface EntitySelectorLayout extends OptionsLayout<EntityLayout> {}

export interface EntityListItemLayout extends OptionLayout {
  entityTitle?: string;
  entityLabel1?: string;
  entityLabel2?: string;
  buttonLabel?: string;
  /**
   * Left out when the definition has no link, and null when its expression yields nothing.
   */
  buttonLink?: unknown;
  icon: unknown;
}

/** "entity-list" */
export interface EntityListLayout extends OptionsLayout<EntityListItemLayout> {}

/** Options for things that the customer has, such as accounts. Their ids are the bank's, never text ids. */
export abstract class EntityProcessor<Option extends OptionLayout> extends OptionsProcessor<Option> {
  protected override getOptId(id: unknown) {
    return id;
  }

  /** The texts that the definition gives to each of its options. */
  protected makeTexts<Key extends string>(
    option: OptionLayout,
    definition: OptionDefinition,
    keys: readonly Key[],
  ) {
    return this.processTexts(definition, keys, new OptionModel(option, this.model), this.model);
  }

  /** The value of an expression that the definition gives to each of its options. */
  protected evaluateFor(option: OptionLayout, expression: unknown, failureText: string) {
    return this.evaluate(expression, `${failureText} Error Message: `, new OptionModel(option, this.model));
  }
}

export class EntitySelectorProcessor extends EntityProcessor<EntityLayout> {
  /** Computed once: a later choice neither hides nor shows an entity. */
  private shownDefinitions?: object[];

  override processData(): EntitySelectorLayout | undefined {
    // An empty result is kept too, because only null or undefined starts the search again.
    this.shownDefinitions ??= this.findShownDefinitions();
    return this.processOptions(this.shownDefinitions, "selected");
  }

  private findShownDefinitions() {
    const failureText =
      "EntitySelectorProcessorBlock.processData() Error: Failed to evaluate showIf property, not showing block. Error Message: ";
    // A definition without showIf stays without any evaluation, and a falsy result drops it. The
    // copies that go on no longer carry showIf.
    return mapsOf<OptionDefinition>(this.config.options)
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
      const failureText = `EntitySelectorProcessor.addProperties() Error: Failed to evaluate ${key} property.`;
      return this.evaluateFor(option, definition[key], failureText);
    };
    // A single entity states its figures; those of a table's rows are computed for each row.
    if (definition.type === "data") {
      for (const key of ["spendingPercentage", "spendingLevel"]) {
        // A result of 0 replaces the option's value, since only null and undefined fall back to
        // it.
        if (definition[key]) entity[key] = evaluate(key) ?? entity[key];
      }
    }
    // Caps overspending, so 1.25 becomes 1 while 0.4 stays. A missing value gives NaN, which fails
    // the comparison and remains missing.
    if (Number(entity.spendingPercentage) > 1) entity.spendingPercentage = 1;
    // The expression is evaluated only if the option has no icon of its own yet.
    if (definition.icon) entity.icon ||= evaluate("icon") ?? null;
    return entity;
  }
}

export class EntityListProcessor extends EntityProcessor<EntityListItemLayout> {
  override processData(): EntityListLayout | undefined {
    return this.processOptions(this.config.options);
  }

  protected override makeOptions(definition: OptionDefinition, selectedId: unknown) {
    return this.makePlainOptions(definition, selectedId).map((option) => this.makeItem(option, definition));
  }

  /**
   * The order of the spreads matters: texts replace equally named fields of the option, and the id
   * comes last so that the definition's id wins over the option's.
   */
  private makeItem(option: OptionLayout, definition: OptionDefinition): EntityListItemLayout {
    const evaluate = (expression: unknown, key: string) => {
      const failureText = `EntityListProcessor.addProperties() Error: Failed to evaluate ${key} property.`;
      return this.evaluateFor(option, expression, failureText) ?? null;
    };
    const { buttonLink } = definition;
    // The link takes two steps: the template is first filled in for this option, and the resulting
    // expression is evaluated below.
    const link = this.getText(buttonLink, ExpressionTemplate)?.process(new OptionModel(option, this.model));
    return {
      ...option,
      ...this.makeTexts(option, definition, ["entityTitle", "entityLabel1", "entityLabel2", "buttonLabel"]),
      ...(buttonLink ? { buttonLink: evaluate(link, "buttonLink") } : {}),
      icon: definition.icon ? option.icon || evaluate(definition.icon, "icon") : "",
      id: definition.id ?? option.id,
    };
  }
}
