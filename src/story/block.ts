import {
  abort,
  addThemeClass,
  append,
  assetUrls,
  BlockBase,
  chartHelperFactory,
  defaultSubstitutes,
  hostTheme,
  type NavigationData,
  onceInView,
  type PlainMap,
  type ReportEventParams,
  reporter,
  type Settings,
  settings,
  type ThemeColors,
  watchPictures,
} from "#core";
import type { BlockLayout } from "#processing";
import { findStops, moveFocusInside, moveFocusToBlock } from "./arrow-keys";
import type { BlockSlot, CollapseHelper, CollapseParams, PreparedLayout, StoryContext } from "./contracts";

/**
 * What a block tells its parent: a choice, an action of the story to run, a page of the app to open. The context of an
 * action is stored as the choice, unless the block says that it has already passed it on.
 */
export type BlockNotification =
  | [block: Block, name: "setSelectedValue", value: unknown]
  | [block: Block, name: "actionEvent", action: { actionId: string; context?: unknown; isStored?: boolean }]
  | [block: Block, name: "doNavigateToPage", target: NavigationData];

/** The parent of a block: the session of the story, or a block that contains others and passes everything on. */
export interface BlockHost {
  notifyEvent(...notification: BlockNotification): void;
  /** An action of the story with its texts evaluated, or nothing if the story has no action with this id. */
  getAction(actionId: string, context?: unknown): PlainMap | undefined;
}

/** What stays in view on phones when the story scrolls past a block. */
export interface Pinning {
  /** The project's setting for this kind of block. */
  setting: Extract<keyof Settings, `${string}Collapse`>;
  /** The element that needs to be seen, if not the whole block. */
  shown?: string;
  /** The element that is pinned, if not the container of the block. */
  container?: string;
}

export type BlockClass = new (parent: BlockHost, layout: never, story: StoryContext) => Block;

/**
 * The base of all blocks of stories. The parent creates it, calls `draw`, passes events of the story to `handleEvent`,
 * and calls `end`. Choices of the customer go to the parent through `parent.notifyEvent`.
 */
export class Block<
  Layout extends PreparedLayout = PreparedLayout,
  Version extends object = object,
> extends BlockBase {
  /** What differs between the versions of the block. `versionClasses` sets it on the prototype. */
  declare protected readonly version: Version;
  isFirstBlock = false;
  /** The container of the block, and all elements that the block has added to it. */
  el?: HTMLElement;
  roots: HTMLElement[] = [];
  /** Only for blocks that can be pinned. */
  protected readonly pinning?: Pinning;
  protected collapseHelper?: CollapseHelper;
  /** The type of chart, for blocks whose charts start to animate at different shares in view. */
  protected readonly chartType: string = "";
  private readonly activity = new AbortController();
  /** The element that starts its animation when it comes into view. */
  private watched?: HTMLElement;

  constructor(
    readonly parent: BlockHost,
    /** A shallow copy: the block may set keys, but must not change nested lists. */
    public layoutInstructions: Layout,
    readonly story: StoryContext,
  ) {
    super();
    const { class: className = "", type, subType = "" } = layoutInstructions;
    Object.assign(layoutInstructions, assetUrls("story"));
    const id = this.getHtmlTemplateId(className, type, subType);
    if (id) this.template = story.getTemplate(`#pstory-block-${id}`);
  }

  /**
   * The id of the block's template. The constructor calls it before the fields of subclasses are set, so the result may
   * only depend on the layout data.
   */
  getHtmlTemplateId(_class: string, _type: string, _subType: string): string | undefined {
    const { template } = Object(this.version);
    if (template) return template;
    throw new Error("No template id defined for block");
  }

  setIsFirstBlock(isFirst: boolean) {
    this.isFirstBlock = isFirst;
  }

  /** Draws the block at the end of an element, or before `next`, and adds its listeners. */
  draw(container: HTMLElement, next?: Element) {
    const { layoutInstructions } = this;
    const count = container.childElementCount;
    this.beforeRender(container, layoutInstructions);
    this.render(container, layoutInstructions);
    this.roots = [...container.children].slice(count) as HTMLElement[];
    next?.before(...this.roots);
    this.afterRender(container, this.layoutInstructions);
    this.bindEvents();
    this.animateInView();
  }

  /** Values for the template that are not in the data of the story. */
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

  afterRender(_el: HTMLElement, _layout?: Layout) {
    if (!this.frameEl) return;
    if (this.getSupportBlockCollapse()) {
      this.frameEl.closest(".pstory-dialog-frame")?.classList.add("quorv-holds-pinned");
      const params = this.getCollapseParams(this.frameEl);
      this.collapseHelper = chartHelperFactory.generateHelperClazz("collapseHelper", params);
    }
    this.doScrollEvent(true);
    this.animateInView();
  }

  /**
   * Blocks of hosts may have their own `render` and `afterRender`, and containers of hosts call these but not `draw`.
   * So both `draw` and `afterRender` call this.
   */
  private animateInView() {
    const element = this.frameEl ?? this.roots[0];
    if (!this.startAnimation || !element || element === this.watched) return;
    this.watched = element;
    const share = this.getBlockPercentInViewportToStartAnimate();
    onceInView(element, share, this.signal, () => this.startAnimation?.());
  }

  /** Can the block be pinned when the story scrolls past it? */
  protected getSupportBlockCollapse() {
    const { pinning } = this;
    return pinning ? settings.read("supportCollapse") && settings.read(pinning.setting) : false;
  }

  protected getCollapseParams(el = this.frameEl as HTMLElement): CollapseParams {
    const { layoutInstructions, story, signal, pinning } = this;
    const [fixedContainer] = pinning?.container ? this.find(pinning.container) : [];
    return { el, type: layoutInstructions.type, uxCtrl: story.skin, signal, fixedContainer };
  }

  bindEvents() {
    for (const stop of this.frameEl ? findStops(this.frameEl) : []) {
      stop.addEventListener("keyup", (event) => this.keyUpEvent(event));
    }
  }

  /** The elements inside the block that the arrow keys move through before the next block: answers, months, tabs. */
  protected get arrowStops(): readonly HTMLElement[] {
    return [];
  }

  protected keyUpEvent(event: KeyboardEvent) {
    const wrapper = this.story.skin.getQuorvaneWrapper();
    if (moveFocusInside(this.arrowStops, event) || !wrapper) return;
    moveFocusToBlock(wrapper, event.currentTarget as Element, event.key);
  }

  /** Called with events of the story. The first entry is the name of the event. */
  handleEvent(event: unknown[]) {
    if (event[0] === "scroll" && this.frameEl) this.doScrollEvent(event);
  }

  /** Called after drawing and whenever the story scrolls. */
  protected doScrollEvent(event: unknown) {
    if (!this.pinning) return;
    const { shown } = this.pinning;
    this.collapseHelper?.scrollEvent(this, shown ? this.find(shown)[0] : this.frameEl, event);
  }

  /** Starts the animations of the block. Called once, when enough of the block is in view. */
  protected startAnimation?(): void;

  /** Aborted when the block ends. Use it for timers, animations, and listeners on elements outside the block. */
  get signal() {
    return this.activity.signal;
  }

  /** Called when the block is removed: its dialog is redrawn, its data arrived late, or the story is closed. */
  end() {
    abort(this.activity);
  }

  /** Finds a block inside this one by its original layout data. */
  findInside(_source: BlockLayout): BlockSlot | undefined {
    return undefined;
  }

  /** Stores a choice in the block's variable. The report is sent after the following dialogs were drawn. */
  protected choose(value: unknown, report: unknown, type = this.layoutInstructions.type) {
    this.parent.notifyEvent(this, "setSelectedValue", value);
    this.notifyReportEvent({ value: String(report ?? ""), type });
  }

  protected notifyReportEvent(params: ReportEventParams) {
    reporter.report({ ...this.story.reportIds, ...params });
  }

  /** Is enough of the block in view to start its animation? */
  protected isBlockPositionInViewport(element: HTMLElement) {
    const view = this.story.skin.getQuorvaneWrapper(element);
    if (!view) return false;
    const { top, height } = element.getBoundingClientRect();
    const { bottom, height: viewHeight } = view.getBoundingClientRect();
    // Of a block that is higher than the view, the same share of the view is enough.
    return top + Math.min(height, viewHeight) * this.getBlockPercentInViewportToStartAnimate() <= bottom;
  }

  /** The type of the block for the options of the skin. */
  protected get skinType() {
    return this.layoutInstructions.type;
  }

  protected getBlockPercentInViewportToStartAnimate() {
    const share = this.story.skin.getBlockPercentInViewportToStartAnimate(this.skinType);
    return typeof share === "number" ? share : (share[this.chartType] ?? 1);
  }

  /** The elements of the block that match a selector. */
  protected find(selector: string) {
    return [...(this.frameEl?.querySelectorAll<HTMLElement>(selector) ?? [])];
  }

  /** Shows the pictures of the block when they have loaded. A default picture replaces those that can't be loaded. */
  protected watchPictures(getDefaultPicture: (picture: HTMLElement) => string) {
    watchPictures(this.find("img"), (picture) =>
      defaultSubstitutes(this.localBaseUrl, getDefaultPicture(picture)),
    );
  }

  /** Adds the class for a colour of the host's theme to the elements that match a selector, or to the block's frame. */
  protected addThemeClass(color: keyof ThemeColors, selector: string, use = "color") {
    // Most hosts have no theme, and searching the elements takes time.
    if (!this.frameEl || !hostTheme()[color]) return;
    addThemeClass(selector ? this.find(selector) : [this.frameEl], color, use);
  }

  /** Scrolls a container until its lower edge is at the lower edge of an element in it. */
  protected scrollToEl(container: Element, target: Element, duration = 0) {
    // Blocks scroll after a delay. The element may have been removed by then.
    if (target.getClientRects().length === 0) return;
    const top = target.getBoundingClientRect().bottom - container.getBoundingClientRect().bottom;
    container.scrollBy({ top, behavior: duration ? "smooth" : "auto" });
  }
}
