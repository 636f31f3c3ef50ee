import { findTemplate, getTemplate } from "../markup/templates";
import type { WidgetEventParams } from "../session/host";
import type { WidgetConfig, WidgetHost } from "../session/widgets";
import { quorvane } from "./quorvane";

/** The base of widgets with a controller: configuration, events for the host, templates. */
export class WidgetController {
  /** The map that the factory was given, not a copy. */
  readonly config: WidgetConfig;
  readonly widgetId?: string;
  /** The controller that started this widget. */
  parentCtrl?: WidgetHost;

  constructor(config: WidgetConfig) {
    this.config = config;
    this.widgetId = config.widgetId;
    this.parentCtrl = config.parentCtrl;
  }

  sendWidgetEvent(params: WidgetEventParams) {
    params.widgetId = this.widgetId;
    quorvane.sendWidgetEvent(this, params);
  }

  getTemplateHtml(id: string, context?: unknown) {
    return getTemplate(id)(context);
  }

  getTemplate(id: string) {
    return getTemplate(id);
  }

  getPrecompiledTemplate(id: string) {
    return findTemplate(id);
  }
}
