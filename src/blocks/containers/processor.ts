import {
  type BlockDefinition,
  type BlockLayout,
  BlockProcessor,
  type BoxColumnLayout,
  type ColumnBoxLayout,
  Expression,
  withoutLog,
} from "#processing";

/** "layout": blocks in the arrangement that `layout` names */
export interface ArrangementLayout extends BlockLayout {
  layout?: unknown;
  blocks: BlockLayout[];
}

/** Blocks that hold other blocks, whose processors are made once, with the container. */
abstract class ContainerProcessor extends BlockProcessor {
  private readonly processors: BlockProcessor[] = [];
  /** What the blocks inside draw, as far as they are shown. */
  private readonly layouts = new Map<BlockProcessor, BlockLayout>();

  protected makeProcessors(definitions: readonly BlockDefinition[] = []) {
    const made = definitions.flatMap((definition, index) => {
      definition.index = index;
      return this.makeProcessor(definition) ?? [];
    });
    this.processors.push(...made);
    return made;
  }

  protected makeProcessor(definition: BlockDefinition) {
    return this.parent.createProcessor(definition, this.dlgId);
  }

  override processData() {
    this.layouts.clear();
    for (const processor of this.processors) {
      const { showIf } = processor.config;
      const layout = !showIf || this.isShown(showIf) ? this.parent.layOut(processor) : undefined;
      if (layout) this.layouts.set(processor, layout);
    }
    return this.arrange();
  }

  protected layoutsOf(processors: readonly BlockProcessor[]) {
    return processors.flatMap((processor) => this.layouts.get(processor) ?? []);
  }

  protected abstract isShown(showIf: string): unknown;
  /** The container's own layout, around those of its blocks. */
  protected abstract arrange(): BlockLayout;
}

type ColumnFrame = Omit<BoxColumnLayout, "blocks">;

/** "h-box": a column in which nothing is shown is left out. */
export class ColumnBoxProcessor extends ContainerProcessor {
  private columns: { frame: ColumnFrame; processors: BlockProcessor[] }[] = [];

  override initProcessor() {
    const definitions = (this.config.columns ?? []) as (ColumnFrame & { blocks?: BlockDefinition[] })[];
    this.columns = definitions.map(({ blocks, ...frame }) => ({
      frame,
      processors: this.makeProcessors(blocks),
    }));
  }

  /** Only here do blocks inside others get their initial choice. */
  protected override makeProcessor(definition: BlockDefinition) {
    this.parent.evaluateDefault(definition, this.dlgId);
    return super.makeProcessor(definition);
  }

  protected override arrange(): ColumnBoxLayout {
    const columns = this.columns.map(({ frame, processors }) => ({
      ...frame,
      blocks: this.layoutsOf(processors),
    }));
    return { ...this.startLayout("columns"), columns: columns.filter(({ blocks }) => blocks.length > 0) };
  }

  protected override isShown(showIf: string) {
    const message =
      "HBoxBlock.processData() Error: Failed to evaluate showIf property, not showing block. Error Message: ";
    return this.evaluate(showIf, message);
  }
}

/** "layout": a condition that fails ends the whole arrangement. */
export class ArrangementProcessor extends ContainerProcessor {
  private blocks: BlockProcessor[] = [];

  override initProcessor() {
    this.blocks = this.makeProcessors(this.config.blocks as BlockDefinition[] | undefined);
  }

  protected override arrange(): ArrangementLayout {
    return { ...this.startLayout("blocks"), blocks: this.layoutsOf(this.blocks) };
  }

  protected override isShown(showIf: string) {
    return new Expression(String(showIf)).eval(this.model, null, withoutLog);
  }
}
