import {
  abort,
  addThemeClass,
  append,
  assetUrls,
  BlockBase,
  chartHelperFactory,
  defaultSubstitutes,
  followPictures,
  hostTheme,
  type NavigationData,
  onceInView,
  type PlainMap,
  type ReportEventParams,
  reporter,
  type ThemeColors,
} from "#core";
import type { BlockLayout } from "#processing";
import { findStops, moveBetweenBlocks, moveInside } from "./arrow-keys";
import type { BlockSlot, CollapseHelper, CollapseParams, PreparedLayout, StoryContext } from "./contracts";

/** What a block reports to its holder: a choice, an action of the story, a page of the app to open. */
export type BlockNotification =
  | [block: Block, name: "setSelectedValue", value: unknown]
  | [block: Block, name: "actionEvent", action: { actionId: string; context?: unknown }]
  | [block: Block, name: "doNavigateToPage", target: NavigationData];

/** Who holds a block: the session of the story, or a container, which passes everything on. */
export interface BlockHost {
  notifyEvent(...notification: BlockNotification): void;
  /** An action of the story with its texts filled in, or nothing when the story has none of that id. */
  getAction(actionId: string, context?: unknown): PlainMap | undefined;
}

export type BlockClass = new (parent: BlockHost, layout: never, story: StoryContext) => Block;

/**
 * The base of every block of a story. Its holder drives it: created, then `beforeRender`, `render`, `afterRender` and
 * `bindEvents`, later the story's notifications, and `end`. What a customer does goes up through `parent.notifyEvent`.
 */
export class Block<
  Layout extends PreparedLayout = PreparedLayout,
  Version extends object = object,
> extends BlockBase {
  /** What differs between the versions of the block: `versionClasses` puts it on their classes. */
  declare protected readonly version: Version;
  isFirstBlock = false;
  /** The element that the block was drawn into, and every element that it has drawn there. */
  el?: HTMLElement;
  roots: HTMLElement[] = [];
  /** Only in blocks that may be pinned; they pass every scroll on to it. */
  protected collapseHelper?: CollapseHelper;
  /** Which of the skin's shares says when enough of the block is in view, where they depend on the kind of chart. */
  protected readonly viewKind: string = "";
  private readonly life = new AbortController();

  constructor(
    readonly parent: BlockHost,
    /** The block's own copy: it may set keys, but never changes what lists hold. */
    public layoutInstructions: Layout,
    readonly story: StoryContext,
  ) {
    super();
    const { class: className = "", type, subType = "" } = layoutInstructions;
    const { baseUrl, localBaseUrl } = assetUrls("story");
    Object.assign(layoutInstructions, { baseUrl, localBaseUrl });
    const id = this.getHtmlTemplateId(className, type, subType);
    if (id) this.template = story.getTemplate(`#pstory-block-${id}`);
  }

  protected get localBaseUrl() {
    return this.layoutInstructions.localBaseUrl ?? "";
  }

  /**
   * The block's template. Called while the block is being made, before the fields of a subclass are there: the answer
   * may depend on the layout data only.
   */
  getHtmlTemplateId(_class: string, _type: string, _subType: string): string | undefined {
    const { template } = Object(this.version);
    if (template) return template;
    throw new Error("No template id defined for block");
  }

  setIsFirstBlock(isFirst: boolean) {
    this.isFirstBlock = isFirst;
  }

  /** Draws the block at the end of an element, or before something in it, and lets it answer the customer. */
  draw(container: HTMLElement, next?: Element) {
    const { layoutInstructions } = this;
    const count = container.childElementCount;
    this.beforeRender(container, layoutInstructions);
    this.render(container, layoutInstructions);
    this.roots = [...container.children].slice(count) as HTMLElement[];
    next?.before(...this.roots);
    this.afterRender(container);
    this.bindEvents();
    if (!this.enterView || !this.frameEl) return;
    const share = this.getBlockPercentInViewportToStartAnimate();
    onceInView(this.frameEl, share, this.signal, () => this.enterView?.());
  }

  /** What the template gets besides the data of the story. */
  protected completeLayout?(layout: Layout): Partial<Layout>;

  beforeRender(el: HTMLElement, layout: Layout) {
    this.el = el;
    this.layoutInstructions = layout;
    Object.assign(layout, { isFirstBlock: this.isFirstBlock }, this.completeLayout?.(layout));
  }

  render(el: HTMLElement, _layout?: Layout) {
    const count = el.childElementCount;
    const drawn = this.template && append(el, this.template(this.layoutInstructions));
    if (!drawn || el.childElementCount === count) return;
    const frames = drawn.querySelectorAll<HTMLElement>(".pstory-block-frame");
    this.frameEl = frames[frames.length - 1] ?? drawn;
  }

  override renderAgain(data: unknown) {
    const previous = this.frameEl;
    super.renderAgain(data);
    const present = this.frameEl;
    if (present) this.roots = this.roots.map((root) => (root === previous ? present : root));
  }

  afterRender(_el: HTMLElement) {
    if (!this.frameEl) return;
    if (this.getSupportBlockCollapse()) {
      this.frameEl.closest(".pstory-dialog-frame")?.classList.add("quorv-holds-pinned");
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
    const { layoutInstructions, story, signal } = this;
    return { el, type: layoutInstructions.type, uxCtrl: story.uxCtrl, signal };
  }

  bindEvents() {
    for (const stop of this.frameEl ? findStops(this.frameEl) : []) {
      stop.addEventListener("keyup", (event) => this.keyUpEvent(event));
    }
  }

  /** What the arrow keys lead through inside the block, before they go on to the next one: answers, months, tabs. */
  protected get arrowStops(): readonly HTMLElement[] {
    return [];
  }

  protected keyUpEvent(event: KeyboardEvent) {
    const wrapper = this.story.uxCtrl.getQuorvaneWrapper();
    if (moveInside(this.arrowStops, event) || !wrapper) return;
    moveBetweenBlocks(wrapper, event.currentTarget as Element, event.key);
  }

  /** Called with what happens in the story; the first entry says what. */
  handleEvent(event: unknown[]) {
    if (event[0] === "scroll" && this.frameEl) this.doScrollEvent(event);
  }

  /** Called after drawing and whenever the story scrolls. */
  protected doScrollEvent(_event: unknown) {}

  /** For what moves: called once, when enough of the block is in view. */
  protected enterView?(): void;

  /** Aborted when the block ends: for its timers, its motion, and its listeners on what stays on the page. */
  get signal() {
    return this.life.signal;
  }

  /** The block leaves the page: its dialog is drawn anew, its data came late, or the story closes. */
  end() {
    abort(this.life);
  }

  /** Finds a block inside this one by the layout data that it was made from. */
  findInside(_source: BlockLayout): BlockSlot | undefined {
    return undefined;
  }

  /** Keeps a choice in the block's variable. The report, a text, leaves when the dialogs that follow are there. */
  protected choose(value: unknown, report: unknown, type = this.layoutInstructions.type) {
    this.parent.notifyEvent(this, "setSelectedValue", value);
    this.notifyReportEvent({ value: String(report ?? ""), type });
  }

  protected notifyReportEvent(params: ReportEventParams) {
    reporter.report({ ...this.story.reportIds, ...params });
  }

  /** Is so much of the block in view that it may start to move? */
  protected isBlockPositionInViewport(element: HTMLElement) {
    const view = this.story.uxCtrl.getQuorvaneWrapper(element);
    if (!view) return false;
    const { top, height } = element.getBoundingClientRect();
    const needed = top + height * this.getBlockPercentInViewportToStartAnimate();
    return needed <= view.getBoundingClientRect().bottom;
  }

  /** The type that the skin knows such blocks by. */
  protected get viewType() {
    return this.layoutInstructions.type;
  }

  protected getBlockPercentInViewportToStartAnimate() {
    const share = this.story.uxCtrl.getBlockPercentInViewportToStartAnimate(this.viewType);
    return typeof share === "number" ? share : (share[this.viewKind] ?? 1);
  }

  /** The elements of the block that match a selector. */
  protected find(selector: string) {
    return [...(this.frameEl?.querySelectorAll<HTMLElement>(selector) ?? [])];
  }

  /** Shows the pictures of the block when they have loaded. The usual picture of their kind replaces broken ones. */
  protected followPictures(usualOf: (picture: HTMLElement) => string) {
    followPictures(this.find("img"), (picture) => defaultSubstitutes(this.localBaseUrl, usualOf(picture)));
  }

  /** Lets a colour of the host's theme, if it has one, colour what a selector finds in the block, or its frame. */
  protected putThemeColor(color: keyof ThemeColors, selector: string, use = "color") {
    // Most hosts have no theme, and looking for the elements takes time.
    if (!this.frameEl || !hostTheme()[color]) return;
    addThemeClass(selector ? this.find(selector) : [this.frameEl], color, use);
  }

  /** Scrolls a container until the lower edge of something in it meets its own. */
  protected scrollToEl(container: Element, target: Element, duration = 0) {
    // Blocks wait before they scroll, and meanwhile the story may have gone on without them.
    if (target.getClientRects().length === 0) return;
    const top = target.getBoundingClientRect().bottom - container.getBoundingClientRect().bottom;
    container.scrollBy({ top, behavior: duration ? "smooth" : "auto" });
  }
}
