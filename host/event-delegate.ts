import {
  createNetworkError,
  type HostBridge,
  isPlainMap,
  logger,
  type NavigationData,
  type PlainMap,
  quorvane,
  readReply,
  type ServerReply,
  type StartConfig,
  typeOfRequest,
  type WidgetEventParams,
} from "#core";
import { callServer, openAddress, readBudgetStart, runActionInPage } from "./actions";
import { jsonText, logText, readJson } from "./json-text";
import {
  type BridgeMessage,
  callAndroidBridge,
  callIphoneBridge,
  callWebViewPhoneBridge,
  postToServer,
  type RequestHeaders,
  transports,
} from "./transports";
import {
  addHistoryEntry,
  dropOutdatedList,
  fetchNextList,
  findInboxOf,
  findWidgetContainer,
  leaveForSignIn,
  rememberCard,
  returnToTeasers,
  startInPage,
  tryCloseDialog,
  unlessLeft,
} from "./web-host";

/** Is the page its own host? Apps need not name their device type, so without one all messages go to the app. */
const isOwnHost = () => quorvane.getDeviceType() === "web";

// The Back button may leave the page. The browser then asks the customer itself.
addEventListener("beforeunload", (event) => {
  if (isOwnHost() && !tryCloseDialog()) event.preventDefault();
});

/** The error of a failed reply is in the reply. A status text such as "timeout" means that there was no reply. */
function readError(error: unknown) {
  if (isPlainMap(error) || Array.isArray(error)) return error;
  const { status, statusMessage } = createNetworkError();
  return { status, statusMessage };
}

/**
 * The host's side of the bridge: all messages to the host, and all replies of a native app, pass through it. On a
 * native channel it forwards the customer's actions to the app; on the web channel the page is the host and handles
 * them itself.
 */
export class EventDelegate implements HostBridge {
  sessionEnded(config: StartConfig = {}) {
    logger.debug("Customer: sessionEnded");
    if (!isOwnHost()) this.sendToApp({ requestString: "sessionEnded", widgetType: config.widgetType });
    else if (config.ExistInbox) leaveForSignIn();
    else returnToTeasers(config);
  }

  registered() {
    logger.debug("Customer: Registration completed");
  }

  sessionStarted() {
    logger.debug("Customer : sessionStarted");
  }

  sendRequestToPServer(headers: RequestHeaders, data: object, requestId?: string) {
    logger.debug(`Quorvane Events Delegate requestDataFromNative: ${logText(data)}, requestId: ${requestId}`);
    dropOutdatedList(data);
    const { requestString = "sendRequestToPServer" } = data as { requestString?: string };
    const channel = quorvane.getDeviceType();
    const message: BridgeMessage = [headers, { requestData: data, requestId }, requestString, requestId];
    // Hosts override these methods to reach a server or an app in their own way.
    if (channel === "web") this.sendAjaxRequest(headers, data, requestId);
    else if (channel === "android") this.callAndroidBridge(...message);
    else if (channel === "ios") {
      this.callIphoneBridge(...message);
      this.callWebViewPhoneBridge(...message);
    } else {
      const send = transports.get(channel);
      if (!send) throw `invalid deviceType '${channel}'`;
      send(...message);
    }
  }

  sendAjaxRequest(headers: RequestHeaders, requestData: object, requestId?: string) {
    postToServer(headers, requestData, requestId);
  }

  /** Called by native apps with the reply to a request: JSON as Base64 text. */
  handlePServerResponse(text: string, requestId?: string) {
    quorvane.handlePServerResponse(readReply(text, typeOfRequest(requestId), true), requestId);
  }

  callIphoneBridge(...message: BridgeMessage) {
    callIphoneBridge(...message);
  }

  callWebViewPhoneBridge(...message: BridgeMessage) {
    callWebViewPhoneBridge(...message);
  }

  callAndroidBridge(...message: BridgeMessage) {
    callAndroidBridge(...message);
  }

  navigateToPage(navigation: NavigationData) {
    logger.debug(`Customer : navigateToPage, Params : ${logText(navigation)}`);
    if (!isOwnHost()) this.sendToApp(navigation);
    else if (navigation.data.navigateTarget === "manageBudget") this.openBudgets(navigation.data);
  }

  /** Sends the error to the app, always as JSON text. */
  sessionError(error?: unknown) {
    const isReady = readJson(String(error)) !== undefined;
    const data = isReady ? error : jsonText(readError(error));
    logger.debug(`Customer : sessionError, Params: ${logText(data)}`);
    this.sendToApp({ requestString: "sessionError", data });
  }

  widgetEvent(widget: unknown, params: WidgetEventParams) {
    const { data, eventType } = params;
    rememberCard(widget);
    if (isPlainMap(data) && data.actionType) {
      if (data.actionType === "externalNavigation") this.navigateToPage(params as NavigationData);
      else if (data.actionType === "externalNavigationUrl") openAddress(data.navigateTarget);
      else this.handleWidgetAction(widget, params);
    }
    if (eventType !== "teaserClick" && eventType !== "refreshInsights") {
      // The payload contains the customer's insights, and phones keep their logs after the page is closed.
      const { payload: _insights, ...event } = params;
      console.log(`widget event${logText(event)}`);
    } else if (!isOwnHost()) {
      logger.debug(`Customer: ${eventType}`);
      this.sendToApp({ requestString: "quorvaneEvent", data: params });
    } else if (eventType === "teaserClick") {
      this.openTappedStory(widget, params);
    }
  }

  /** The payload of a tap is that of the list, not of a story. Passing it on would keep all cards in memory. */
  private openTappedStory(
    card: unknown,
    { payload: _insights, clickedTeaser: _card, ...tap }: WidgetEventParams,
  ) {
    const inbox = findInboxOf(card);
    if (inbox) inbox.startStory(tap);
    else this.openWidget({ ...tap, widgetType: "story-widget" });
  }

  /** Fetches the data of the widget and starts it with them. After a failure the widget sends the request itself. */
  startWidgetWithPayload(config: StartConfig) {
    const onReply = unlessLeft((reply?: ServerReply) => this.onGetResponse(reply, config));
    const onFailure = unlessLeft((error: unknown) =>
      this.onError({ ...config, isServerSilent: error === "timeout" }),
    );
    if (config.widgetType === "story-widget") {
      quorvane.getInsightDetails({ insightId: config.insightId }, onReply, onFailure);
    } else if (config.widgetType === "manage-budgets") {
      quorvane.getBudgetsCategories(onReply, onFailure);
    }
  }

  onGetResponse(payload: unknown, config: StartConfig) {
    startInPage({ ...config, payload });
  }

  onError(config: StartConfig) {
    startInPage({ ...config, payload: null });
  }

  handleWidgetAction(widget: unknown, { requestString, data }: WidgetEventParams) {
    const action = data as PlainMap;
    if (isOwnHost()) {
      runActionInPage(action, widget);
      return;
    }
    logger.debug("Customer: openStory");
    if (requestString === "callQuorvaneAPI") callServer(action, widget);
    else this.sendToApp({ requestString: "quorvaneEvent", data });
  }

  private sendToApp(message: object) {
    this.sendRequestToPServer(null, message);
  }

  /** Opens the budget screen with the recommendation of a story or teaser. */
  private openBudgets(data: PlainMap) {
    this.openWidget({ ...readBudgetStart(data), widgetType: "manage-budgets" });
  }

  /** Opens a widget in the page. If the page fetches the data of its widgets, it does so first. */
  private openWidget(config: StartConfig) {
    addHistoryEntry();
    const start = { ...config, el: findWidgetContainer() };
    if (quorvane.config.isPayload) this.startWidgetWithPayload(start);
    else startInPage(start);
    fetchNextList();
  }
}
