import { isOnPhone, ResizeDetector, settings } from "#core";
import type { CollapseHelper, CollapseParams, CollapsibleBlock } from "#story";

/** How far the story scrolls for a turn of the wheel over a pinned block, in pixels. */
const wheelStep = 50;

const topOf = (element: Element) => element.getBoundingClientRect().top;

type ScrollParams = Parameters<CollapseHelper["scrollEvent"]>;

/**
 * On phones some blocks stay in view when the story scrolls past them: they are pinned below the title, one under the
 * other, each with as much height as it needs to be of use.
 */
export class PinningHelper implements CollapseHelper {
  private readonly frame: HTMLElement;
  private readonly dialog: HTMLElement | null;
  private readonly container?: HTMLElement;
  /** Keeps the place of the container in the story while that is pinned. */
  private readonly wrapper?: HTMLElement | null;
  private measuredWidth = 0;
  private displayedHeight = 0;
  private collapsedHeight = 0;
  /** By how much the block shrinks when it is pinned. */
  private lostHeight = 0;
  private pinnedTop = 0;
  private isCollapsed = false;
  private latestScroll?: ScrollParams;

  constructor(private readonly params: CollapseParams) {
    const { el, type, fixedContainer } = params;
    this.frame = el;
    this.dialog = el.closest<HTMLElement>(".pstory-dialog-frame");
    this.container = fixedContainer ?? el.querySelector<HTMLElement>(".pstory-block-container") ?? undefined;
    this.wrapper = this.container?.parentElement;
    this.dialog?.classList.remove("quorv-collapsed-animation");
    this.container?.classList.add("pstory-collapse-enabled", `pstory-collapse-enabled_${type}`);
    this.measure();
    const detector = new ResizeDetector(el, () => {
      if (!el.isConnected) detector.stop();
      else if (el.offsetWidth !== this.measuredWidth) this.startAnew();
    });
  }

  private measure() {
    const { container, frame, params } = this;
    if (!container) return;
    this.measuredWidth = frame.offsetWidth;
    const height = container.offsetHeight;
    this.float(true);
    this.collapsedHeight = container.offsetHeight;
    this.float(false);
    const { displayedHeight } = params.uxCtrl.getCollapseOptions(params);
    this.displayedHeight = displayedHeight > 0 ? displayedHeight : height;
    this.lostHeight = displayedHeight > 0 ? height - this.collapsedHeight : 0;
    // For blocks that scroll the story to a place below all that is pinned by then.
    container.dataset.pinnedHeight = String(this.displayedHeight);
  }

  /** Takes the container out of the story's layout, where it keeps its width, or puts it back. */
  private float(isFloating: boolean) {
    const { container, frame } = this;
    if (!container) return;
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
    const { wrapper } = this;
    if (!wrapper) return;
    this.latestScroll = params;
    const [block, displayed, skipAnimation, onScroll] = params;
    const pinnedHeight = this.getHeightPrevFixedElements();
    const top = topOf(wrapper);
    const lowerEdge = top + wrapper.offsetHeight - this.displayedHeight + this.lostHeight;
    if ((this.isCollapsed && top >= this.pinnedTop) || settings.getConfig("enableCollapse") === false) {
      this.release(block, displayed);
    } else if (!this.isCollapsed && lowerEdge <= pinnedHeight) {
      this.isCollapsed = true;
      if (isOnPhone()) this.pin(block, pinnedHeight, skipAnimation !== true, displayed);
    }
    onScroll?.(block, wrapper, pinnedHeight);
  }

  /** The lower edge of what is pinned above the block: another block, or the title bar, which is always the first. */
  getHeightPrevFixedElements() {
    const above = this.findPinnedAbove();
    if (!above) return topOf(this.frame.closest(".pstory-frame") ?? document.body);
    return topOf(above) + (Number(above.getAttribute("collapsed-height")) || above.offsetHeight);
  }

  private findPinnedAbove() {
    const isAbove = (element: Element) =>
      element.compareDocumentPosition(this.frame) & Node.DOCUMENT_POSITION_FOLLOWING;
    return [...document.querySelectorAll<HTMLElement>(".pstory-fixed")].filter(isAbove).pop();
  }

  private pin(block: CollapsibleBlock, pinnedHeight: number, isAnimated: boolean, displayed?: HTMLElement) {
    const { container, wrapper, dialog, frame, displayedHeight, collapsedHeight } = this;
    if (!container || !wrapper) return;
    block.onBeforeCollapsed?.(container);
    if (!frame.nextElementSibling) dialog?.nextElementSibling?.classList.add("pstory-dialog-collapsed");
    wrapper.style.height = `${wrapper.offsetHeight}px`;

    const hidden = Math.min(0, displayedHeight - container.offsetHeight);
    this.pinnedTop = hidden + pinnedHeight + this.lostHeight;
    container.style.top = `${this.pinnedTop}px`;
    // What is pushed up out of view must not cover what the host has above the story.
    container.style.clipPath = `inset(${Math.max(0, pinnedHeight - this.pinnedTop)}px -16px -100vh)`;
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
    container?.removeEventListener("wheel", this.scrollStory);
    dialog?.nextElementSibling?.classList.remove("pstory-dialog-collapsed");
    this.float(false);
    if (container) container.style.clipPath = "";
    // The block may have another height by now.
    if (wrapper) wrapper.style.height = "";
    block.onUnCollapsed?.(displayed);
  }

  /** The wheel would pass by the story over a pinned block, which is not laid out in it. */
  private readonly scrollStory = ({ deltaY }: WheelEvent) => {
    this.frame.closest(".pstory-frame")?.scrollBy({ top: deltaY < 0 ? -wheelStep : wheelStep });
  };
}
