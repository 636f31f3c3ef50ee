import { hasOwn, logger, mapsOf, type PlainMap } from "#core";
import type { BlockLayout } from "../contracts";
import { looselyEqual } from "../expressions";
import { OptionModel } from "../model";
import { TypedTable } from "../tables";
import { BlockProcessor } from "./block-processor";

/** One option that the customer can choose: its definition, and the columns of its row if it has one. */
export interface OptionLayout {
  id?: string | number;
  selected: boolean;
  text: string;
  class?: string;
  /** Id of the story's action that this choice starts. */
  action?: string;
  [key: string]: unknown;
}

export interface OptionsLayout<Option = OptionLayout> extends BlockLayout {
  options: Option[];
}

/** A choice as the story defines it: one option, or with the type "data" one for each row of a table. */
export interface OptionDefinition extends PlainMap {
  type: string;
  id?: string | number;
}

/** Blocks that are a list, mostly of options to choose from. The chosen option is stored in their variable. */
export abstract class OptionsProcessor<Option extends object = OptionLayout> extends BlockProcessor {
  private options: PlainMap[] = [];

  /** The options that a definition describes. */
  protected abstract makeOptions(definition: OptionDefinition, selectedId: unknown): Option[];

  /** The layout with the options of all definitions, or `undefined` without definitions. */
  protected processOptions(definitions: unknown, ...readKeys: string[]): OptionsLayout<Option> | undefined {
    const given: OptionDefinition[] = mapsOf(definitions).map((definition) => ({
      ...definition,
      type: String(definition.type || "static"),
    }));
    this.options = given;
    const { selected } = this.config;
    const layout = this.startLayout(...readKeys);
    if (given.length === 0) return undefined;

    const selectedId = hasOwn(selected, "id") ? (selected as PlainMap).id : selected || null;
    const options = given.flatMap((definition) => this.makeOptions(definition, selectedId));
    this.options = options as PlainMap[];
    // Toggles without a choice have selected their state meanwhile.
    this.setDefaultSelectedValue(selected || this.config.selected);
    return { ...layout, options };
  }

  protected makePlainOptions(definition: OptionDefinition, selectedId: unknown): OptionLayout[] {
    const { type, txt, text } = definition;
    if (type === "static") return [this.makeSingleOption(definition, selectedId)];
    if (type !== "data") return [];
    return this.getRows(definition).map((row) => this.makeOption(row, row.id, text || txt, selectedId));
  }

  protected makeSingleOption(definition: OptionDefinition, selectedId: unknown) {
    const { id, txt, text } = definition;
    return this.makeOption(definition, this.getOptId(id), txt || text, selectedId);
  }

  /** An option has all fields of its definition or row. The tokens of its label read these first. */
  private makeOption(data: PlainMap, id: unknown, textId: unknown, selectedId: unknown): OptionLayout {
    return {
      ...data,
      id: id as string | number,
      selected: selectedId !== null && looselyEqual(id, selectedId),
      text: this.processText(textId, new OptionModel(data, this.model), this.model),
    };
  }

  private getRows({ src, text2, txt2, action }: OptionDefinition): PlainMap[] {
    const table = typeof src === "string" && src ? this.readSource(src) : null;
    if (!(table instanceof TypedTable)) return [];
    const shared = { ...(text2 || txt2 ? { text2: text2 || txt2 } : {}), ...(action ? { action } : {}) };
    return table.getObjArray().map((row) => ({ ...row, ...shared }));
  }

  /** The id of an option. If the dialog has a text with this id, the text is used as the id. */
  protected getOptId(id: unknown) {
    if (!this.findText(id)) return id;
    const text = this.processText(id);
    logger.debug(`The option '${id}' of dialog '${this.dlgId}' uses its text '${text}' as its id`);
    return text;
  }

  override getRealValue(value: unknown) {
    if (value == null) return value;
    // The option may have been chosen before the data changed, so the present one with its id is used.
    const chosenId = hasOwn(value, "id") ? (value as PlainMap).id : value;
    return this.options.find(({ id }) => looselyEqual(id, chosenId)) ?? value;
  }

  override setSelectedValue(value: unknown) {
    for (const option of this.options) {
      option.selected = looselyEqual(option.id, Object(value).id);
      if (option.selected) this.config.selected = option;
    }
  }
}
