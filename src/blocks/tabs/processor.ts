/*
 * Turns the `tabs` setting of a definition into a layout whose options come from makePlainOptions.
 */
import { type OptionDefinition, type OptionsLayout, OptionsProcessor } from "#processing";

/** "tabs" */
export interface TabsLayout extends OptionsLayout {
  class: string;
}

export class TabsProcessor extends OptionsProcessor {
  override processData(): TabsLayout | undefined {
    const layout = this.processOptions(this.config.tabs);
    // Without a layout the falsy result is passed on; an empty class falls back to "quorv-tabs".
    return layout && { ...layout, class: layout.class || "quorv-tabs" };
  }

  protected override makeOptions(definition: OptionDefinition, selectedId: unknown) {
    return this.makePlainOptions(definition, selectedId);
  }
}
