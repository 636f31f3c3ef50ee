import { PEventsBuffer } from "../reports/event-buffer";
import { PEvent, PEventOptInOut } from "../reports/report-message";
import { PEventReporting } from "../reports/reporter";
import { widgetTexts } from "../texts/widget-texts";
import { chartHelperFactory } from "./chart-helper-factory";
import { bind, Callback, PWebAnalytics, versions } from "./host-extras";
import * as network from "./network";
import { quorvane } from "./quorvane";
import { PServerProxy } from "./server-proxy";
import { PServerProxyNative } from "./server-proxy-native";
import { WidgetBase } from "./widget-base";
import { PWidgetCtrl } from "./widget-controller";
import { widgetFactory } from "./widget-factory";

/** The public names of the host API. */
export const apiPublicNames = {
  API: { PServerProxy, PServerProxyNative, quorvane },
  story: { BlockChartFactory: chartHelperFactory, PWebAnalytics },
  bind,
  Widget: WidgetBase,
};

export const apiUtilities = {
  network: { ...network },
  quorvVersioning: versions,
  scope: { bind, Callback },
  PEvent,
  PEventsBuffer,
  PEventOptInOut,
  PEventReporting,
};

export const widgetPublicNames = {
  PWidgetCtrl,
  PWidgetFactory: widgetFactory,
  PWidgetsTextsFactory: widgetTexts,
};
