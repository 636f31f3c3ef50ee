import type { StartConfig } from "./host";
import type { Widget } from "./widgets";

/** The base of teasers and of the budget screen: widgets that draw and listen in the element they are given. */
export class WidgetBase implements Widget {
  element?: HTMLElement;

  constructor(readonly config: StartConfig) {}

  start(element: Element) {
    this.element = element as HTMLElement;
  }

  stop() {}
}
