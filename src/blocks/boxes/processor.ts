import {
  type OptionDefinition,
  OptionModel,
  type OptionsLayout,
  OptionsProcessor,
  readText,
  toNumber,
  toText,
} from "#processing";

export interface TextBoxLayout {
  label: string;
  image?: string;
  value: unknown;
  action?: unknown;
  buttonLabel?: string;
}

/** "textboxes" */
export interface TextBoxesLayout extends OptionsLayout<TextBoxLayout> {
  hasImage?: true;
}

export interface ComparedValue {
  id?: string | number;
  label1: string;
  label2: string;
  value: number;
}

/** "compare-block" */
export interface CompareLayout extends OptionsLayout<ComparedValue> {
  /** The values of the options, in their order. */
  seriesValues: number[];
}

/** Blocks that show labelled values of the story beside each other. */
abstract class ValuesProcessor<Option extends object> extends OptionsProcessor<Option> {
  /**
   * The value of an expression, or an empty text. Texts that are no expression, such as phone numbers and dates, stay as
   * they are.
   */
  protected getValue(definition: OptionDefinition, className: string) {
    const { value } = definition;
    if (typeof value === "string" && /^[\d\s/.:+-]+$/.test(value)) return value;
    const failureText = `${className}.addStaticOption() Error: Failed to evaluate textBox value. Error message: `;
    const found = this.evaluate(value, failureText, new OptionModel(definition, this.model), this.model);
    return found === undefined ? value : toText(found) && readText(found);
  }
}

export class TextBoxesProcessor extends ValuesProcessor<TextBoxLayout> {
  override processData(): TextBoxesLayout | undefined {
    const layout = this.processOptions(this.config.boxes, "boxes");
    return layout?.options.some(({ image }) => image) ? { ...layout, hasImage: true } : layout;
  }

  protected override makeOptions(definition: OptionDefinition) {
    const { label2, action } = definition;
    const label = this.processText(definition.label);
    const value =
      label2 == null
        ? this.getValue(definition, "TextBoxesProcessorBlock")
        : this.processText(label2, { label }, this.model);
    const texts = this.processTexts(definition, ["image", "buttonLabel"], { label }, this.model);
    return [{ label, value, action, ...texts }];
  }
}

export class CompareProcessor extends ValuesProcessor<ComparedValue> {
  override processData(): CompareLayout | undefined {
    const layout = this.processOptions(this.config.series, "series");
    return layout && { ...layout, seriesValues: layout.options.map(({ value }) => value) };
  }

  /** The first series is what the others are compared with: it stays even without an amount. */
  protected override makeOptions(definition: OptionDefinition) {
    const { id } = definition;
    const value = Math.abs(toNumber(this.getValue(definition, "CompareProcessorBlock")));
    if (id !== "series1" && !(value > 0)) return [];
    const label1 = this.processText(definition.label1, { id }, this.model);
    const label2 = this.processText(definition.label2, { id }, this.model);
    return [{ id, label1, label2, value }];
  }
}
