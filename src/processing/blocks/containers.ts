import type { BlockDefinition, BlockLayout } from "../contracts";
import { PExp } from "../expressions";
import { BlockProcessor } from "./block-processor";
import type { ArrangementLayout, ColumnLayout, ColumnsLayout } from "./layouts";

/** Blocks that hold other blocks, whose processors are made once, with the container. */
abstract class ContainerBlock extends BlockProcessor {
  protected makeProcessors(definitions: readonly BlockDefinition[] = []) {
    return definitions.flatMap((definition, index) => {
      definition.index = index;
      return this.makeProcessor(definition) ?? [];
    });
  }

  protected makeProcessor(definition: BlockDefinition) {
    return this.parent.createProcessor(definition, this.dlgId);
  }

  /** The layout data of those blocks that are shown now and have something to show. */
  protected processBlocks(processors: readonly BlockProcessor[]) {
    const layouts: BlockLayout[] = [];
    for (const processor of processors) {
      const { showIf } = processor.config;
      const layout = !showIf || this.isShown(showIf) ? processor.processData() : undefined;
      if (layout) layouts.push(layout);
    }
    return layouts;
  }

  protected abstract isShown(showIf: string): unknown;
}

type ColumnDefinition = Omit<ColumnLayout, "blocks"> & { blocks?: BlockDefinition[] };

/** "h-box": a column in which nothing is shown is left out. */
export class HBoxBlock extends ContainerBlock {
  private columns: { frame: Omit<ColumnLayout, "blocks">; processors: BlockProcessor[] }[] = [];

  override initProcessor() {
    const definitions = (this.config.columns ?? []) as ColumnDefinition[];
    this.columns = definitions.map(({ blocks, ...frame }) => ({
      frame,
      processors: this.makeProcessors(blocks),
    }));
  }

  /** Only here do blocks inside others get the choice that stands before the customer makes one. */
  protected override makeProcessor(definition: BlockDefinition) {
    this.parent.evaluateDefault(definition, this.dlgId);
    return super.makeProcessor(definition);
  }

  override processData(): ColumnsLayout {
    const layout = this.startLayout();
    const columns = this.columns.map(({ frame, processors }) => ({
      ...frame,
      blocks: this.processBlocks(processors),
    }));
    return { ...layout, columns: columns.filter(({ blocks }) => blocks.length > 0) };
  }

  protected override isShown(showIf: string) {
    const message =
      "HBoxBlock.processData() Error: Failed to evaluate showIf property, not showing block. Error Message: ";
    return this.evaluate(showIf, message);
  }
}

/** "layout": a condition that fails ends the whole arrangement. */
export class LayoutBlock extends ContainerBlock {
  private processors: BlockProcessor[] = [];

  override initProcessor() {
    this.processors = this.makeProcessors(this.config.blocks as BlockDefinition[] | undefined);
  }

  override processData(): ArrangementLayout {
    return { ...this.startLayout(), blocks: this.processBlocks(this.processors) };
  }

  protected override isShown(showIf: string) {
    return new PExp(showIf).eval(this.model);
  }
}
