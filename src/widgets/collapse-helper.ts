import { browserDetector, settings } from "#core";
import type { CollapseHelper, CollapseParams, CollapsibleBlock } from "#story";

/** How far the story scrolls for a turn of the wheel over a pinned block, in pixels. */
const wheelStep = 50;

const outerHeight = (element?: HTMLElement) => element?.offsetHeight ?? 0;
const topOf = (element: Element) => element.getBoundingClientRect().top;

/**
 * On phones some blocks stay in view when the story scrolls past them: they are pinned below the title, one under the
 * other, each with as much height as it needs to be of use.
 */
export class CollapseHelperZEV implements CollapseHelper {
  private readonly frame: HTMLElement;
  private readonly dialog: HTMLElement | null;
  private readonly container?: HTMLElement;
  /** Keeps the place of the container in the story while that is pinned. */
  private readonly wrapper?: HTMLElement | null;
  private readonly displayedHeight: number = 0;
  private readonly collapsedHeight: number = 0;
  /** By how much the block shrinks when it is pinned. */
  private readonly lostHeight: number = 0;
  private pinnedTop = 0;
  private isCollapsed = false;

  constructor(params: CollapseParams) {
    const { el, type, uxCtrl, fixedContainer } = params;
    this.frame = el;
    this.dialog = el.closest<HTMLElement>(".pstory-dialog-frame");
    this.container = fixedContainer ?? el.querySelector<HTMLElement>(".pstory-block-container") ?? undefined;
    this.wrapper = this.container?.parentElement;
    if (!this.container) return;
    const { classList } = this.container;
    this.dialog?.classList.remove("quorv-collapsed-animation");

    classList.add("pstory-collapse-enabled", `pstory-collapse-enabled_${type}`, "pstory-fixed");
    el.classList.add("quorv-collapsed");
    this.collapsedHeight = outerHeight(this.container);
    el.classList.remove("quorv-collapsed");
    classList.remove("pstory-fixed");

    const height = outerHeight(this.container);
    const { displayedHeight } = uxCtrl.getCollapseOptions(params);
    this.displayedHeight = displayedHeight > 0 ? displayedHeight : height;
    this.lostHeight = displayedHeight > 0 ? height - this.collapsedHeight : 0;
  }

  scrollEvent(...[block, displayed, skipAnimation, onScroll]: Parameters<CollapseHelper["scrollEvent"]>) {
    const { wrapper } = this;
    if (!wrapper) return;
    const pinnedHeight = this.getHeightPrevFixedElements();
    const top = topOf(wrapper);
    const lowerEdge = top + outerHeight(wrapper) - this.displayedHeight + this.lostHeight;
    if ((this.isCollapsed && top >= this.pinnedTop) || settings.getConfig("enableCollapse") === false) {
      this.isCollapsed = false;
      this.release(block, displayed);
    } else if (!this.isCollapsed && lowerEdge <= pinnedHeight) {
      this.isCollapsed = true;
      const isOnPhone = browserDetector.getBrowserData().deviceType === "quorv-mobile";
      if (isOnPhone) this.pin(block, pinnedHeight, skipAnimation !== true, displayed);
    }
    onScroll?.(block, wrapper, pinnedHeight);
  }

  getHeightPrevFixedElements() {
    const { last, isAlone } = findPinned();
    if (!last) return 0;
    // The title bar, which is always the first, stands at the top.
    const top = isAlone ? 0 : topOf(last);
    return top + (Number(last.getAttribute("collapsed-height")) || outerHeight(last));
  }

  private pin(block: CollapsibleBlock, pinnedHeight: number, isAnimated: boolean, displayed?: HTMLElement) {
    const { container, wrapper, dialog, frame, displayedHeight, collapsedHeight } = this;
    if (!container || !wrapper) return;
    block.onBeforeCollapsed?.(container);
    if (!frame.nextElementSibling) dialog?.nextElementSibling?.classList.add("pstory-dialog-collapsed");
    wrapper.style.height = `${outerHeight(wrapper)}px`;

    const hidden = Math.min(0, displayedHeight - outerHeight(container));
    this.pinnedTop = hidden + pinnedHeight + this.lostHeight;
    container.style.top = `${this.pinnedTop}px`;
    // What was pinned earlier lies above what comes under it.
    container.style.zIndex = String(Number(findPinned().last?.style.zIndex || 1000) - 1);
    container.setAttribute("collapsed-height", String(collapsedHeight));

    dialog?.classList.toggle("quorv-collapsed-animation", isAnimated);
    frame.classList.remove("quorv-unCollapsed");
    frame.classList.add("quorv-collapsed");
    container.classList.add("pstory-fixed");
    container.addEventListener("wheel", this.scrollStory, { passive: true });
    block.onCollapsed?.(displayed, displayedHeight, container, collapsedHeight);
  }

  private release(block: CollapsibleBlock, displayed?: HTMLElement) {
    this.container?.removeEventListener("wheel", this.scrollStory);
    this.dialog?.nextElementSibling?.classList.remove("pstory-dialog-collapsed");
    this.frame.classList.remove("quorv-collapsed");
    this.container?.classList.remove("pstory-fixed");
    block.onUnCollapsed?.(displayed);
  }

  /** The wheel would pass by the story over a pinned block, which is not laid out in it. */
  private readonly scrollStory = ({ deltaY }: WheelEvent) => {
    this.frame.closest(".pstory-frame")?.scrollBy({ top: deltaY < 0 ? -wheelStep : wheelStep });
  };
}

function findPinned() {
  const pinned = document.querySelectorAll<HTMLElement>(".pstory-fixed");
  return { last: pinned[pinned.length - 1], isAlone: pinned.length === 1 };
}
