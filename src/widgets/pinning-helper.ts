import { isOnPhone, ResizeDetector, settings } from "#core";
import type { CollapseHelper, CollapseParams, CollapsibleBlock } from "#story";

/** How far the story scrolls for a turn of the wheel over a pinned block, in pixels. */
const wheelStep = 50;

/** So much of the story pinned blocks may cover: the rest must be enough to read on. */
const largestShare = 1 / 3;

const topOf = (element: Element) => element.getBoundingClientRect().top;

type ScrollParams = Parameters<CollapseHelper["scrollEvent"]>;

/**
 * On phones some blocks stay in view when the story scrolls past them: they are pinned below the title, one under the
 * other, each with as much height as it needs to be of use.
 */
export class PinningHelper implements CollapseHelper {
  private readonly frame: HTMLElement;
  private readonly dialog: HTMLElement | null;
  /** What is pinned: a part of the block, or the block as a whole. */
  private readonly container: HTMLElement;
  /** Keeps the space of the container in the story free while that is pinned. */
  private readonly wrapper: HTMLElement;
  private isMeasured = false;
  private measuredWidth = 0;
  private displayedHeight = 0;
  private collapsedHeight = 0;
  /** By how much the block shrinks when it is pinned. */
  private lostHeight = 0;
  private pinnedTop = 0;
  /** The styles pin nothing on very low screens, and nothing in a quiz. Very large text makes blocks too high for it. */
  private canFloat = false;
  private isCollapsed = false;
  private latestScroll?: ScrollParams;

  constructor(private readonly params: CollapseParams) {
    const { el, type, fixedContainer } = params;
    this.frame = el;
    this.dialog = el.closest<HTMLElement>(".pstory-dialog-frame");
    this.container = fixedContainer ?? el.querySelector<HTMLElement>(".pstory-block-container") ?? el;
    const around = this.container === el ? null : this.container.parentElement;
    this.wrapper =
      around ?? Object.assign(document.createElement("div"), { className: "quorv-pinned-place" });
    this.dialog?.classList.remove("quorv-collapsed-animation");
    this.container.classList.add("pstory-collapse-enabled", `pstory-collapse-enabled_${type}`);
  }

  /** Where the block is in the story, or would be if it were not pinned. */
  private get element() {
    return this.wrapper.parentElement ? this.wrapper : this.container;
  }

  /** Where the block has its width from, also while it is pinned as a whole. */
  private get room() {
    return this.frame.parentElement ?? this.frame;
  }

  /** Not before the story scrolls: measuring takes longer than drawing the block. */
  private measureOnce() {
    if (this.isMeasured) return;
    this.isMeasured = true;
    this.measure();
    const { room, params } = this;
    const onResize = () => {
      if (room.offsetWidth !== this.measuredWidth) this.startAnew();
    };
    new ResizeDetector(room, onResize, params.signal);
  }

  private measure() {
    const { container, room, params } = this;
    this.measuredWidth = room.offsetWidth;
    const height = container.offsetHeight;
    // Were the story shorter for a moment, a customer at its end would be moved.
    room.style.minHeight = `${room.offsetHeight}px`;
    this.float(true);
    this.collapsedHeight = container.offsetHeight;
    // The part that the block wants to show may need more than the skin knows, as in large text.
    const displayed = this.latestScroll?.[1];
    const needed = displayed ? container.getBoundingClientRect().bottom - topOf(displayed) : 0;
    const { position } = getComputedStyle(container);
    this.float(false);
    room.style.minHeight = "";
    const { displayedHeight } = params.uxCtrl.getCollapseOptions(params);
    this.displayedHeight = displayedHeight > 0 ? Math.min(height, Math.max(displayedHeight, needed)) : height;
    this.lostHeight = displayedHeight > 0 ? height - this.collapsedHeight : 0;
    const story = this.frame.closest(".pstory-frame") ?? document.documentElement;
    const coveredHeight = displayedHeight > 0 ? this.displayedHeight : this.collapsedHeight;
    const covered = this.findAbove("[data-pinned-height]").map(({ dataset }) => Number(dataset.pinnedHeight));
    const pinned = covered.reduce((sum, each) => sum + each, coveredHeight);
    this.canFloat = position === "fixed" && pinned <= story.clientHeight * largestShare;
    // For blocks that scroll the story to something that must stand below all that is pinned by then.
    container.dataset.pinnedHeight = String(this.canFloat ? coveredHeight : 0);
  }

  /** Takes the container out of the story's layout, where it keeps its width, or puts it back. */
  private float(isFloating: boolean) {
    const { container, frame } = this;
    container.style.width = isFloating ? `${container.offsetWidth}px` : "";
    container.classList.toggle("pstory-fixed", isFloating);
    frame.classList.toggle("quorv-collapsed", isFloating);
  }

  /** The phone was turned: nothing is as high as it was. */
  private startAnew() {
    const [block, displayed, , onScroll] = this.latestScroll ?? [];
    if (!block) return;
    if (this.isCollapsed) this.release(block, displayed);
    this.measure();
    this.scrollEvent(block, displayed, true, onScroll);
  }

  scrollEvent(...params: ScrollParams) {
    const [block, displayed, skipAnimation, onScroll] = params;
    // The block has just been drawn.
    if (skipAnimation === true && !this.isMeasured) return;
    this.latestScroll = params;
    this.measureOnce();
    const { element } = this;
    const pinnedHeight = this.getHeightPrevFixedElements();
    const top = topOf(element);
    // Further up than where it is released, or it would come and go while the story scrolls slowly.
    const lowerEdge = top + element.offsetHeight - this.displayedHeight + Math.abs(this.lostHeight);
    if ((this.isCollapsed && top >= this.pinnedTop) || !settings.read("enableCollapse")) {
      this.release(block, displayed);
    } else if (!this.isCollapsed && lowerEdge < pinnedHeight) {
      this.isCollapsed = true;
      if (isOnPhone() && this.canFloat) this.pin(block, pinnedHeight, skipAnimation !== true, displayed);
    }
    onScroll?.(block, this.element, pinnedHeight);
  }

  /** The lower edge of what is pinned above the block: another block, or the title bar, which is always the first. */
  getHeightPrevFixedElements() {
    const above = this.findPinnedAbove();
    if (!above) return topOf(this.frame.closest(".pstory-frame") ?? document.body);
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

  private pin(block: CollapsibleBlock, pinnedHeight: number, isAnimated: boolean, displayed?: HTMLElement) {
    const { container, wrapper, dialog, frame, displayedHeight, collapsedHeight } = this;
    block.onBeforeCollapsed?.(container);
    if (!frame.nextElementSibling) dialog?.nextElementSibling?.classList.add("pstory-dialog-collapsed");
    wrapper.style.height = `${this.element.offsetHeight}px`;
    if (!wrapper.parentElement) container.before(wrapper);

    const hidden = Math.min(0, displayedHeight - container.offsetHeight);
    this.pinnedTop = hidden + pinnedHeight + this.lostHeight;
    container.style.top = `${this.pinnedTop}px`;
    // What is pushed up out of view must not cover what the host has above the story.
    container.style.clipPath = `inset(${Math.max(0, pinnedHeight - this.pinnedTop)}px -50vw -100vh)`;
    // What was pinned earlier lies above what comes under it.
    container.style.zIndex = String(Number(this.findPinnedAbove()?.style.zIndex || 1000) - 1);
    container.setAttribute("collapsed-height", String(collapsedHeight));

    dialog?.classList.toggle("quorv-collapsed-animation", isAnimated);
    frame.classList.remove("quorv-unCollapsed");
    this.float(true);
    container.addEventListener("wheel", this.scrollStory, { passive: true });
    block.onCollapsed?.(displayed, displayedHeight, container, collapsedHeight);
  }

  private release(block: CollapsibleBlock, displayed?: HTMLElement) {
    const { container, wrapper, dialog } = this;
    this.isCollapsed = false;
    container.removeEventListener("wheel", this.scrollStory);
    dialog?.nextElementSibling?.classList.remove("pstory-dialog-collapsed");
    this.float(false);
    container.style.clipPath = "";
    // The block may have another height by now.
    wrapper.style.height = "";
    if (!wrapper.contains(container)) wrapper.remove();
    block.onUnCollapsed?.(displayed);
  }

  /** The wheel would pass by the story over a pinned block, which is not laid out in it. */
  private readonly scrollStory = ({ deltaY }: WheelEvent) => {
    this.frame.closest(".pstory-frame")?.scrollBy({ top: deltaY < 0 ? -wheelStep : wheelStep });
  };
}
