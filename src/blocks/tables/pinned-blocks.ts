import { contentSize } from "#core";

/**
 * A table that is drawn again after a choice may be behind the blocks that are pinned above it: the story scrolls back
 * until the table is visible, and keeps the height that it needs to stay there.
 */
export function scrollBelowPinned(table: HTMLElement, pinnedEdge: number) {
  const story = table.closest<HTMLElement>(".pstory-frame");
  const container = story?.querySelector<HTMLElement>(".pstory-container");
  if (!container || !story?.querySelector(".pstory-collapse-enabled.pstory-fixed")) return;
  const heightAround = story.scrollHeight - contentSize(container).height;
  const hidden = pinnedEdge - table.getBoundingClientRect().top;
  if (hidden > 0) story.scrollTop -= Math.ceil(hidden);
  container.style.minHeight = `${contentSize(story).height + story.scrollTop - heightAround}px`;
}
