import { append, assetUrls, BlockBase, findTemplate, markupTemplate } from "#core";
import type { CardBlock } from "../card-context";
import type { InsightRecord, TeaserAction } from "../records";

/** The parts of a card that its blocks use. */
export interface BlockOwner {
  readonly config: { readonly widgetType?: string; readonly insight?: InsightRecord };
  /** The actions of the insight. */
  readonly actionsMap: readonly TeaserAction[];
  /**
   * Called with the name of an event and its data. For a choice, the arguments are the block, "setSelectedValue" and
   * the chosen value.
   */
  notifyEvent(name: unknown, params?: unknown, value?: unknown): void;
}

/**
 * A part of a card that is drawn into its slot in the layout: a chart, a list, or answers to tap. Layouts draw texts,
 * dates and pictures themselves.
 */
export class Block extends BlockBase {
  el?: HTMLElement;

  constructor(
    readonly parent: BlockOwner,
    public layoutInstructions: CardBlock,
    readonly defaultConfig?: unknown,
  ) {
    super();
    Object.assign(layoutInstructions, assetUrls("story"));
    const id = `block-${this.getHtmlTemplateId(layoutInstructions.class, layoutInstructions)}`;
    if (findTemplate(id)) this.template = markupTemplate(id);
  }

  /**
   * The block's template, without the "block-" before it. Called in the constructor, before the fields of a subclass
   * are set.
   */
  getHtmlTemplateId(_class: string | undefined, _block: CardBlock): string | undefined {
    throw "No template id defined for block";
  }

  /** True if there is nothing to show. Then the block is not drawn, and the parts beside it get its width. */
  isEmpty(_block: CardBlock) {
    return false;
  }

  beforeRender(el: HTMLElement, block: CardBlock, _insightId?: string | number) {
    this.el = el;
    this.layoutInstructions = block;
  }

  render(el: HTMLElement, block: CardBlock) {
    this.el = el;
    if (this.template) append(el, this.template(block));
    const frames = el.querySelectorAll<HTMLElement>(".pstory-block-frame");
    this.frameEl = frames[frames.length - 1];
  }

  afterRender(_el: HTMLElement, _block: CardBlock) {}

  bindEvents() {}

  /** Handles an event of the page. Its first entry is the name. */
  handleEvent(event: unknown[]) {
    if (event[0] === "scroll" && this.el) this.doScrollEvent(event);
  }

  protected doScrollEvent(_event: unknown[]) {}

  /** Is this much of an element above the lower edge of the widgets? */
  isBlockPositionInViewport(element: HTMLElement, fraction: number) {
    const view = element.closest("#quorv-responsive-container")?.getBoundingClientRect();
    const { top, height } = element.getBoundingClientRect();
    return view !== undefined && top + height * fraction <= view.bottom;
  }
}
