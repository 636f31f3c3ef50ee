import type { StartConfig } from "./host";

/** The configuration of a widget: that of the start, and the controller that runs the widget. */
export interface WidgetConfig extends StartConfig {
  parentCtrl?: WidgetHost;
}

export interface Widget {
  start(element: Element): void;
  /** Called when a later start replaces the widget. It stops listening, and ignores late replies. */
  stop?(): void;
  /** Only controllers have it: they run other widgets. */
  findWidget?(widgetType: string): Widget | undefined;
}

export type WidgetClass = new (config: WidgetConfig) => Widget;

/** The part of the application controller that widgets use. */
export interface WidgetHost {
  readonly el: Element;
  readonly config: WidgetConfig;
  /** The skin controller of this start, under the name that controllers of hosts give it too. */
  readonly uxCtrl: unknown;
  /** The element of a widget type. It is created at the first call. */
  getWidgetEl(widgetType: string): HTMLElement;
  startWidget(widgetType: string, options: WidgetConfig): void;
  closeLoading(): void;
  sendMessage(message: { targetWidget: string; message: string; arguments?: unknown[] }): unknown;
}

/** Decides which classes draw widgets and blocks, and with which options. */
export interface SkinController {
  /** Registers the classes of all widgets. */
  registerWidgets(): void;
}
