import { append, quorvane, settings, type Template } from "#core";
import { moveBetweenBlocks } from "./arrow-keys";
import type { BlockHost, PreparedLayout, StoryContext } from "./contracts";
import { type ReportEventParams, reportChoice } from "./report";

/**
 * The base of every block of a story. Its holder drives it: created, then `beforeRender`, `render`, `afterRender` and
 * `bindEvents`, later the story's notifications. What a customer does goes up through `parent.notifyEvent`.
 */
export class Block<Layout extends PreparedLayout = PreparedLayout> {
  isFirstBlock = false;
  /** The element that the block was drawn into, and the block's own frame in it. */
  el?: HTMLElement;
  frameEl?: HTMLElement;
  protected readonly template?: Template;

  constructor(
    readonly parent: BlockHost,
    public layoutInstructions: Layout,
    readonly story: StoryContext,
  ) {
    const { class: className = "", type, subType = "" } = layoutInstructions;
    const id = this.getHtmlTemplateId(className, type, subType);
    if (id) this.template = story.getTemplate(`#pstory-block-${id}`);
  }

  /**
   * The block's template. Called while the block is being made, before the fields of a subclass are there: the answer
   * may depend on the layout data only.
   */
  getHtmlTemplateId(_class: string, _type: string, _subType: string): string | undefined {
    throw new Error("No template id defined for block");
  }

  initBlock() {}

  setIsFirstBlock(isFirst: boolean) {
    this.isFirstBlock = isFirst;
  }

  beforeRender(_el: HTMLElement, layout: Layout) {
    this.layoutInstructions = layout;
    layout.isFirstBlock = this.isFirstBlock;
  }

  render(el: HTMLElement, _layout?: Layout) {
    this.el = el;
    if (!this.template) return;
    const drawn = append(el, this.template(this.layoutInstructions));
    const frames = drawn?.querySelectorAll<HTMLElement>(".pstory-block-frame") ?? [];
    this.frameEl = (drawn?.matches(".pstory-block-frame") ? drawn : frames[frames.length - 1]) ?? undefined;
  }

  afterRender(_el: HTMLElement) {
    if (this.frameEl) this.doScrollEvent(true);
  }

  bindEvents() {
    for (const content of this.frameEl?.querySelectorAll(".pstory-block-content") ?? []) {
      content.addEventListener("keyup", (event) => this.keyUpEvent(event as KeyboardEvent));
    }
  }

  protected keyUpEvent(event: KeyboardEvent) {
    const wrapper = this.story.uxCtrl.getQuorvaneWrapper();
    if (wrapper && this.frameEl) moveBetweenBlocks(wrapper, this.frameEl, event.key);
  }

  /** Hears what happens in the story; its first entry says what. */
  handleEvent(event: unknown[]) {
    if (event[0] === "scroll" && this.frameEl) this.doScrollEvent(event);
  }

  setVisible(_visible: boolean) {}

  /** For what starts when the block comes into view: called after drawing and whenever the story scrolls. */
  protected doScrollEvent(_event: unknown) {}

  protected notifyReportEvent(params: ReportEventParams) {
    reportChoice(params);
  }
}
