import {
  append,
  assetPlaces,
  chartHelperFactory,
  putThemeColor,
  quorvane,
  type ReportEventParams,
  reporter,
  type Template,
  type ThemeColors,
} from "#core";
import { moveBetweenBlocks } from "./arrow-keys";
import type { BlockHost, CollapseHelper, CollapseParams, PreparedLayout, StoryContext } from "./contracts";

/**
 * The base of every block of a story. Its holder drives it: created, then `beforeRender`, `render`, `afterRender` and
 * `bindEvents`, later the story's notifications. What a customer does goes up through `parent.notifyEvent`.
 */
export class Block<Layout extends PreparedLayout = PreparedLayout> {
  isFirstBlock = false;
  /** The element that the block was drawn into, and the block's own frame in it. */
  el?: HTMLElement;
  frameEl?: HTMLElement;
  /** Only in blocks that may be pinned; they pass every scroll on to it. */
  protected collapseHelper?: CollapseHelper;
  protected readonly template?: Template;

  constructor(
    readonly parent: BlockHost,
    public layoutInstructions: Layout,
    readonly story: StoryContext,
  ) {
    const { class: className = "", type, subType = "" } = layoutInstructions;
    const { baseUrl, localBaseUrl } = assetPlaces("story", quorvane.config);
    Object.assign(layoutInstructions, { baseUrl, localBaseUrl });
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

  beforeRender(el: HTMLElement, layout: Layout) {
    this.el = el;
    this.layoutInstructions = layout;
    layout.isFirstBlock = this.isFirstBlock;
  }

  render(el: HTMLElement, _layout?: Layout) {
    if (!this.template) return;
    const drawn = append(el, this.template(this.layoutInstructions));
    const frames = drawn?.querySelectorAll<HTMLElement>(".pstory-block-frame") ?? [];
    this.frameEl = (drawn?.matches(".pstory-block-frame") ? drawn : frames[frames.length - 1]) ?? undefined;
  }

  afterRender(_el: HTMLElement) {
    if (!this.frameEl) return;
    if (this.getSupportBlockCollapse()) {
      const params = this.getCollapseParams(this.frameEl);
      this.collapseHelper = chartHelperFactory.generateHelperClazz("collapseHelper", params);
    }
    this.doScrollEvent(true);
  }

  /** May the block be pinned when the story scrolls past it? */
  protected getSupportBlockCollapse() {
    return false;
  }

  protected getCollapseParams(el: HTMLElement): CollapseParams {
    return { el, type: this.layoutInstructions.type, uxCtrl: this.story.uxCtrl };
  }

  bindEvents() {
    for (const content of this.frameEl?.querySelectorAll(".pstory-block-content") ?? []) {
      content.addEventListener("keyup", (event) => this.keyUpEvent(event as KeyboardEvent));
    }
  }

  protected keyUpEvent(event: KeyboardEvent) {
    const wrapper = this.story.uxCtrl.getQuorvaneWrapper();
    if (wrapper) moveBetweenBlocks(wrapper, event.currentTarget as Element, event.key);
  }

  /** Hears what happens in the story; its first entry says what. */
  handleEvent(event: unknown[]) {
    if (event[0] === "scroll" && this.frameEl) this.doScrollEvent(event);
  }

  setVisible(_visible: boolean) {}

  /** For what starts when the block comes into view: called after drawing and whenever the story scrolls. */
  protected doScrollEvent(_event: unknown) {}

  protected notifyReportEvent(params: ReportEventParams) {
    reporter.report(params);
  }

  /** Is so much of the block in view that it may start to move? */
  protected isBlockPositionInViewport(element: HTMLElement) {
    const view = this.story.uxCtrl.getQuorvaneWrapper(element);
    if (!view) return false;
    const { top, height } = element.getBoundingClientRect();
    return (
      top + height * this.getBlockPercentInViewportToStartAnimate() <= view.getBoundingClientRect().bottom
    );
  }

  protected getBlockPercentInViewportToStartAnimate() {
    const share = this.story.uxCtrl.getBlockPercentInViewportToStartAnimate(this.layoutInstructions.type);
    return typeof share === "number" ? share : 1;
  }

  /** Lets a colour of the host's theme, if it has one, colour what a selector finds in the block, or its frame. */
  protected putThemeColor(color: keyof ThemeColors, selector: string, use = "color") {
    if (!this.frameEl) return;
    putThemeColor(selector ? this.frameEl.querySelectorAll(selector) : [this.frameEl], color, use);
  }

  /** Scrolls a container until the lower edge of something in it meets its own. */
  protected scrollToEl(container: Element, target: Element, duration = 0) {
    // Blocks wait before they scroll, and meanwhile the story may have gone on without them.
    if (target.getClientRects().length === 0) return;
    const top = target.getBoundingClientRect().bottom - container.getBoundingClientRect().bottom;
    container.scrollBy({ top, behavior: duration ? "smooth" : "auto" });
  }
}
