import { isOnPhone, ResizeDetector, settings } from "#core";
import type { CollapseHelper, CollapseParams, CollapsibleBlock } from "#story";

/** How far the mouse wheel scrolls the story over a pinned block, in pixels. */
const wheelStep = 50;

/** The largest share of the story that pinned blocks may cover. */
const maxCoveredShare = 1 / 3;

const topOf = (element: Element) => element.getBoundingClientRect().top;

type ScrollParams = Parameters<CollapseHelper["scrollEvent"]>;

/**
 * On phones, some blocks stay in view when the story scrolls past them. They are pinned below the title, one below the
 * other, each with the height that its most useful part needs.
 */
export class PinningHelper implements CollapseHelper {
  private readonly frame: HTMLElement;
  private readonly dialog: HTMLElement | null;
  /** The pinned element: a part of the block, or the whole block. */
  private readonly container: HTMLElement;
  /** Keeps the space of the container in the story while the container is pinned. */
  private readonly wrapper: HTMLElement;
  private isMeasured = false;
  private measuredWidth = 0;
  private displayedHeight = 0;
  private collapsedHeight = 0;
  /** The height that the block loses when it is pinned. */
  private lostHeight = 0;
  /** Where the pinned block begins, and the edge below which it was pinned, both below the top of the story. */
  private pinnedTop = 0;
  private pinnedBelow = 0;
  /** False on very low screens, in a quiz, and if the text is so large that the block would cover too much. */
  private canPin = false;
  private isCollapsed = false;
  private latestScroll?: ScrollParams;

  constructor(private readonly params: CollapseParams) {
    const { el, type, fixedContainer } = params;
    this.frame = el;
    this.dialog = el.closest<HTMLElement>(".pstory-dialog-frame");
    this.container = fixedContainer ?? el.querySelector<HTMLElement>(".pstory-block-container") ?? el;
    const parent = this.container === el ? null : this.container.parentElement;
    this.wrapper =
      parent ?? Object.assign(document.createElement("div"), { className: "quorv-pinned-place" });
    this.dialog?.classList.remove("quorv-collapsed-animation");
    this.container.classList.add("pstory-collapse-enabled", `pstory-collapse-enabled_${type}`);
  }

  /** The element at the block's position in the story, also while the block is pinned. */
  private get element() {
    return this.wrapper.parentElement ? this.wrapper : this.container;
  }

  private get story() {
    return this.frame.closest(".pstory-frame") ?? document.documentElement;
  }

  /** The element that sets the width of the block, also while the whole block is pinned. */
  private get widthSource() {
    return this.frame.parentElement ?? this.frame;
  }

  /** Called at the first scroll, not earlier: measuring takes longer than drawing the block. */
  private measureOnce() {
    if (this.isMeasured) return;
    this.isMeasured = true;
    this.measure();
    const { widthSource, params } = this;
    const onResize = () => {
      if (widthSource.offsetWidth !== this.measuredWidth) this.measureAgain();
    };
    new ResizeDetector(widthSource, onResize, params.signal);
  }

  private measure() {
    const { container, widthSource, params } = this;
    this.measuredWidth = widthSource.offsetWidth;
    const height = container.offsetHeight;
    // If the story were shorter even for a moment, the browser would scroll a customer who is at its end.
    widthSource.style.minHeight = `${widthSource.offsetHeight}px`;
    this.setPinnedStyles(true);
    this.collapsedHeight = container.offsetHeight;
    // The visible part of the block may need more height than the skin sets, for example with large text.
    const displayed = this.latestScroll?.[1];
    const needed = displayed ? container.getBoundingClientRect().bottom - topOf(displayed) : 0;
    const { position } = getComputedStyle(container);
    this.setPinnedStyles(false);
    widthSource.style.minHeight = "";
    const { displayedHeight } = params.uxCtrl.getCollapseOptions(params);
    this.displayedHeight = displayedHeight > 0 ? Math.min(height, Math.max(displayedHeight, needed)) : height;
    this.lostHeight = displayedHeight > 0 ? height - this.collapsedHeight : 0;
    const coveredHeight = displayedHeight > 0 ? this.displayedHeight : this.collapsedHeight;
    const pinned = this.findAbove("[data-pinned-height]")
      .filter((above) => !params.replacedBy || !above.matches(params.replacedBy))
      .reduce((sum, { dataset }) => sum + Number(dataset.pinnedHeight), coveredHeight);
    this.canPin = position === "fixed" && pinned <= this.story.clientHeight * maxCoveredShare;
    // Read by blocks that scroll the story to an element, which must end up below all pinned blocks.
    container.dataset.pinnedHeight = String(this.canPin ? coveredHeight : 0);
  }

  /** Switches the styles of a pinned block on or off. A pinned block keeps its width. */
  private setPinnedStyles(isPinned: boolean) {
    const { container, frame } = this;
    container.style.width = isPinned ? `${container.offsetWidth}px` : "";
    container.classList.toggle("pstory-fixed", isPinned);
    frame.classList.toggle("quorv-collapsed", isPinned);
  }

  /** Called after the phone was rotated, when all heights have changed. */
  private measureAgain() {
    const [block, displayed, , onScroll] = this.latestScroll ?? [];
    if (!block) return;
    if (this.isCollapsed) this.unpin(block, displayed);
    this.measure();
    this.scrollEvent(block, displayed, true, onScroll);
  }

  scrollEvent(...params: ScrollParams) {
    const [block, displayed, skipAnimation, onScroll] = params;
    // This call comes right after drawing.
    if (skipAnimation === true && !this.isMeasured) return;
    this.latestScroll = params;
    this.measureOnce();
    const { element } = this;
    const edgeAbove = this.getHeightPrevFixedElements();
    const top = topOf(element);
    // It is pinned further up than it is released. Otherwise it would switch back and forth during slow scrolling.
    const lowerEdge = top + element.offsetHeight - this.displayedHeight + Math.abs(this.lostHeight);
    const storyTop = topOf(this.story);
    const canStay = settings.read("enableCollapse") && !this.isReplaced(edgeAbove);
    // The block above it may have been released.
    const hasMoved = Math.abs(edgeAbove - storyTop - this.pinnedBelow) > 1;
    if (this.isCollapsed && (!canStay || hasMoved || top - storyTop >= this.pinnedTop))
      this.unpin(block, displayed);
    if (canStay && !this.isCollapsed && lowerEdge < edgeAbove) {
      this.isCollapsed = true;
      this.pinnedBelow = edgeAbove - storyTop;
      if (isOnPhone() && this.canPin) this.pin(block, edgeAbove, skipAnimation !== true, displayed);
    }
    onScroll?.(block, this.element, edgeAbove);
  }

  /** Has the next block that replaces this one reached its place? */
  private isReplaced(edgeAbove: number) {
    const { replacedBy } = this.params;
    if (!replacedBy) return false;
    const next = [...this.story.querySelectorAll(replacedBy)].find(
      (each) => this.frame.compareDocumentPosition(each) === Node.DOCUMENT_POSITION_FOLLOWING,
    );
    const block = next?.closest(".pstory-block-frame");
    return block ? topOf(block) < edgeAbove + this.displayedHeight : false;
  }

  /** The lower edge of the last pinned element above the block: another block, or the title bar. */
  getHeightPrevFixedElements() {
    const above = this.findPinnedAbove();
    if (!above) return topOf(this.story);
    return topOf(above) + (Number(above.getAttribute("collapsed-height")) || above.offsetHeight);
  }

  private findPinnedAbove() {
    return this.findAbove(".pstory-fixed").pop();
  }

  private findAbove(selector: string) {
    const isAbove = (element: Element) =>
      element.compareDocumentPosition(this.frame) & Node.DOCUMENT_POSITION_FOLLOWING;
    const widgets = this.frame.closest("#quorv-responsive-container") ?? document;
    return [...widgets.querySelectorAll<HTMLElement>(selector)].filter(isAbove);
  }

  private pin(block: CollapsibleBlock, edgeAbove: number, isAnimated: boolean, displayed?: HTMLElement) {
    const { container, wrapper, dialog, frame, displayedHeight, collapsedHeight } = this;
    block.onBeforeCollapsed?.(container);
    if (!frame.nextElementSibling) dialog?.nextElementSibling?.classList.add("pstory-dialog-collapsed");
    wrapper.style.height = `${this.element.offsetHeight}px`;

    const hidden = Math.min(0, displayedHeight - container.offsetHeight);
    const top = hidden + edgeAbove + this.lostHeight;
    this.pinnedTop = top - topOf(this.story);
    container.style.top = "0";
    // The hidden upper part of the block must not cover what the host shows above the story.
    container.style.clipPath = `inset(${Math.max(0, edgeAbove - top)}px -50vw -100vh)`;
    // Blocks that were pinned earlier are in front.
    container.style.zIndex = String(Number(this.findPinnedAbove()?.style.zIndex || 1000) - 1);
    container.setAttribute("collapsed-height", String(collapsedHeight));

    dialog?.classList.toggle("quorv-collapsed-animation", isAnimated);
    frame.classList.remove("quorv-unCollapsed");
    this.setPinnedStyles(true);
    // Not earlier: laid out beside the container, it would move the story.
    if (!wrapper.parentElement) container.before(wrapper);
    // It is fixed to the widget, which may be anywhere on the page.
    container.style.top = `${top - topOf(container)}px`;
    container.addEventListener("wheel", this.scrollStory, { passive: true });
    block.onCollapsed?.(displayed, displayedHeight, container, collapsedHeight);
  }

  private unpin(block: CollapsibleBlock, displayed?: HTMLElement) {
    const { container, wrapper, dialog } = this;
    this.isCollapsed = false;
    container.removeEventListener("wheel", this.scrollStory);
    dialog?.nextElementSibling?.classList.remove("pstory-dialog-collapsed");
    this.setPinnedStyles(false);
    container.style.clipPath = "";
    // The height of the block may have changed.
    wrapper.style.height = "";
    if (!wrapper.contains(container)) wrapper.remove();
    block.onUnCollapsed?.(displayed);
  }

  /** Over a pinned block, the mouse wheel does not scroll the story by itself. */
  private readonly scrollStory = ({ deltaY }: WheelEvent) => {
    this.story.scrollBy({ top: deltaY < 0 ? -wheelStep : wheelStep });
  };
}
