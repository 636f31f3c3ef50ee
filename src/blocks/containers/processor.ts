import { mapsOf } from "#core";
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

/** Blocks that contain other blocks. The processors of those are made once, with the container. */
abstract class ContainerProcessor extends BlockProcessor {
  private readonly processors: BlockProcessor[] = [];
  /** The layout data of the blocks inside that are shown. */
  private readonly layouts = new Map<BlockProcessor, BlockLayout>();

  protected makeProcessors(definitions: unknown) {
    const made = mapsOf<BlockDefinition>(definitions).flatMap(
      (definition, index) => this.makeProcessor({ ...definition, index }) ?? [],
    );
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
    const definitions = mapsOf<ColumnFrame & { blocks?: unknown }>(this.config.columns);
    this.columns = definitions.map(({ blocks, ...frame }) => ({
      frame,
      processors: this.makeProcessors(blocks),
    }));
  }

  /** Of all containers, only this one sets the default choices of its blocks. */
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

/** "layout": if the condition of a block can't be evaluated, the whole arrangement is left out. */
export class ArrangementProcessor extends ContainerProcessor {
  private blocks: BlockProcessor[] = [];

  override initProcessor() {
    this.blocks = this.makeProcessors(this.config.blocks);
  }

  protected override arrange(): ArrangementLayout {
    return { ...this.startLayout("blocks"), blocks: this.layoutsOf(this.blocks) };
  }

  protected override isShown(showIf: string) {
    return new Expression(String(showIf)).eval(this.model, null, withoutLog);
  }
}
