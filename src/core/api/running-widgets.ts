import type { Widget } from "../session/widgets";

/** The controllers of the running widgets, by the element in which the host started them. */
const runningWidgets = new Map<Element, Widget>();

/** The controller of what an element shows. The host may have replaced what a widget has drawn by something else. */
export const findRunningWidget = (container: Element) =>
  container.querySelector(":scope > #quorv-responsive-container") ? runningWidgets.get(container) : undefined;

/** Starts a controller in an element. Those that it replaces stop, and those whose element has left the page. */
export function runWidget(widget: Widget, container: Element) {
  for (const [earlierContainer, earlier] of runningWidgets) {
    if (earlierContainer.isConnected && !container.contains(earlierContainer)) continue;
    runningWidgets.delete(earlierContainer);
    earlier.stop?.();
  }
  runningWidgets.set(container, widget);
  widget.start(container);
}

/** Stops all widgets, and removes what they show. */
export function removeWidgets() {
  for (const [container, widget] of runningWidgets) {
    runningWidgets.delete(container);
    widget.stop?.();
    for (const root of container.querySelectorAll("#quorv-responsive-container")) root.remove();
  }
}
