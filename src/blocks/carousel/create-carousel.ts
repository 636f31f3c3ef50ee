import { type ElementLike, elementOf, Markup, storySettings } from "#core";
import { moveFocusInside } from "#story";
import { type CarouselConfig, ListCarousel } from "./list-carousel";

interface HostCarousel {
  el: ElementLike;
  numberOfItems?: number;
  /** The markup of the items: one list item of the class "quorv-item" for each. */
  template?: string;
  config?: CarouselConfig;
}

/**
 * Shows a row in an element of a host's own block. The attribute "data-quorv-item-viewed" is the position of the item
 * in view, counted from 0.
 */
export function createCarousel({ el, numberOfItems = 0, template = "", config }: HostCarousel) {
  const host = elementOf(el);
  if (!host) return;
  const items = Markup.trusted(numberOfItems > 0 ? template : "");
  const row = new ListCarousel(host, { count: numberOfItems, items, config, isRtl: storySettings.isRtl() });
  host.addEventListener("keyup", (event) => {
    // At either end the host's block moves the focus on.
    if (moveFocusInside(row.stops, event)) event.stopPropagation();
  });
}
