/*
 * Turns the definitions under `tabs` into plain options and gives the layout the class
 * "quorv-tabs" if it has none; without definitions there is no layout.
 */
import type { TabsLayout } from "./layouts";
import { type OptionDefinition, OptionsProcessorBlock } from "./options";

export class TabsProcessorBlock extends OptionsProcessorBlock {
  override processData(): TabsLayout | undefined {
    const layout = this.processOptions(this.config.tabs);
    return layout && { ...layout, class: layout.class || "quorv-tabs" };
  }

  protected override makeOptions(definition: OptionDefinition, selectedId: unknown) {
    return this.makePlainOptions(definition, selectedId);
  }
}
