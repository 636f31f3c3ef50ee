import type { StartConfig } from "./host";

/** What a widget is made from: a start, and the controller that runs the widget. */
export interface WidgetConfig extends StartConfig {
  parentCtrl?: WidgetHost;
}

export interface Widget {
  start(element: Element): void;
  /** Called when a later start takes the widget's place: it stops listening, and its late replies do nothing. */
  stop?(): void;
  /** Controllers know the widgets that they run. */
  findWidget?(widgetType: string): Widget | undefined;
}

export type WidgetClass = new (config: WidgetConfig) => Widget;

/** What a widget knows of the application controller that runs it. */
export interface WidgetHost {
  readonly el: Element;
  readonly config: WidgetConfig;
  /** The skin instance of this start. */
  readonly uxCtrl: unknown;
  /** The element of a widget type, made when it is first asked for. */
  getWidgetEl(widgetType: string): HTMLElement;
  startWidget(widgetType: string, options: WidgetConfig): void;
  closeLoading(): void;
  sendMessage(message: { targetWidget: string; message: string; arguments?: unknown[] }): unknown;
}

/** Decides which classes draw widgets and blocks, and with which options. */
export interface SkinController {
  /** Fills the widget factory. */
  registerWidgets(): void;
}
