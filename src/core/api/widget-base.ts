import type { Widget, WidgetConfig } from "../session/widgets";

/** The base of teasers and of the budget screen. */
export class WidgetBase implements Widget {
  element?: HTMLElement;

  constructor(readonly config: WidgetConfig) {}

  start(element: Element) {
    this.element = element as HTMLElement;
  }

  stop() {}
}
