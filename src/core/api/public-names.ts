/*
 * Gathers classes, factories and helpers into three plain objects, whose keys stay the same when
 * something is renamed inside the library. Apart from the copy of `network`, the entries are the
 * library's own objects, so changing a member of one also affects the library.
 */
import { EventBuffer } from "../reports/event-buffer";
import { ConsentMessage, ReportMessage } from "../reports/report-message";
import { reporter } from "../reports/reporter";
import { widgetTexts } from "../texts/widget-texts";
import { BridgeServerProxy } from "./bridge-server-proxy";
import { chartHelperFactory } from "./chart-helper-factory";
import { bind, Callback, versions, WebAnalytics } from "./host-extras";
import { HttpServerProxy } from "./http-server-proxy";
import * as network from "./network";
import { quorvane } from "./quorvane";
import { WidgetBase } from "./widget-base";
import { WidgetController } from "./widget-controller";
import { widgetFactory } from "./widget-factory";

/** The public names of the host API. */
export const apiPublicNames = {
  API: { PServerProxy: HttpServerProxy, PServerProxyNative: BridgeServerProxy, quorvane },
  story: { BlockChartFactory: chartHelperFactory, PWebAnalytics: WebAnalytics },
  bind,
  Widget: WidgetBase,
};

/**
 * Spreading `network` gives an ordinary object: replacing a function in it leaves the module's own
 * exports as they were.
 */
export const apiUtilities = {
  network: { ...network },
  quorvVersioning: versions,
  scope: { bind, Callback },
  PEvent: ReportMessage,
  PEventsBuffer: EventBuffer,
  PEventOptInOut: ConsentMessage,
  PEventReporting: reporter,
};

export const widgetPublicNames = {
  PWidgetCtrl: WidgetController,
  PWidgetFactory: widgetFactory,
  PWidgetsTextsFactory: widgetTexts,
};
