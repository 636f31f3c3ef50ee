/** A small host: it starts widgets from a form, and sends their requests by HTTP. */
import {
  type HostBridge,
  isPlainMap,
  isSuccess,
  logger,
  type NavigationData,
  type PlainMap,
  quorvane,
  type StartConfig,
  type WidgetEventParams,
} from "#core";
import { callServer, openAddress, readBudgetStart } from "../actions";
import { field } from "../fields";
import { logText } from "../json-text";
import { postJson } from "../post-json";
import { createDefaultSettings } from "../stored-settings";

const element = (selector: string) => document.querySelector(selector) as HTMLElement;

/** The element of each widget, and the request whose reply it shows. */
const containers = {
  "teaser-widget-carousel": { container: "#carouselContainer", request: "getInsights" },
  "teaser-widget": { container: "#inboxContainer", request: "getInboxInsights" },
  "manage-budgets": { container: "#budgetContainer", request: "getBudgetsCategories" },
  "story-widget": { container: "#storyContainer", request: "getInsightDetails" },
};

type WidgetType = keyof typeof containers;

/** All starts share one configuration, so values from a story or an action are kept for later starts. */
const config: StartConfig = {};

const post = (body: object, onEnd: (reply?: unknown) => void) =>
  postJson(field("pserverUrl").value, config.userId ?? "", body, onEnd);

/** Starts a widget in its element, with its data if the page fetches them. */
function start(widgetType: WidgetType, given: StartConfig = {}) {
  const { container, request } = containers[widgetType];
  element(container).hidden = false;
  Object.assign(config, given, { widgetType, el: `${container} .quorv-widget-container` });
  delete config.payload;
  if (!field("isPayload").checked) {
    quorvane.startWidget(config);
    return;
  }
  const { ctxId, deviceType, lang } = config;
  const protocolVersion = quorvane.getProjectConfigValue("protocolVersion") ?? "2.6";
  const insightId = widgetType === "story-widget" ? given.insightId : undefined;
  post({ ctxId, deviceType, lang, protocolVersion, type: request, insightId }, (reply) => {
    if (isSuccess(reply)) config.payload = reply;
    quorvane.startWidget(config);
  });
}

function openStory(given: StartConfig) {
  element("#storyModal").hidden = false;
  start("story-widget", given);
}

function closeStory() {
  element("#storyModal").hidden = true;
  element("#storyContainer").hidden = true;
  element("#storyContainer .quorv-widget-container").replaceChildren();
}

function openBudgets(given?: StartConfig) {
  closeStory();
  element("#inboxContainer").hidden = true;
  element("#carouselContainer").hidden = true;
  start("manage-budgets", given);
}

class EventDelegate implements HostBridge {
  sendRequestToPServer(_headers: unknown, data: object, requestId?: string) {
    logger.debug(`EventDelegate.sendRequestToPServer ${logText(data)}, requestId: ${requestId}`);
    const failure = { ok: false, status: "600", statusMessage: "An error occurred" };
    post(data, (reply = failure) => quorvane.handlePServerResponse(reply, requestId));
  }

  navigateToPage(navigation: NavigationData) {
    const { navigateTarget } = navigation.data;
    const text = logText(navigation);
    logger.debug(`Customer : navigateToPage, Params : ${text}`);
    alert(`Navigate to ${navigateTarget} PARAMS ${text}`);
    if (navigateTarget === "manageBudget") openBudgets(readBudgetStart(navigation.data));
  }

  widgetEvent(widget: unknown, params: WidgetEventParams) {
    const { data, eventType, insightId, instanceId } = params;
    if (isPlainMap(data) && data.actionType) {
      if (data.actionType === "externalNavigation") this.navigateToPage(params as NavigationData);
      else if (data.actionType === "externalNavigationUrl") openAddress(data.navigateTarget);
      else this.handleWidgetAction(widget, params);
    }
    if (eventType === "teaserClick") openStory({ insightId, instanceId } as StartConfig);
    else console.log(`widget event${logText(params)}`);
  }

  handleWidgetAction(_widget: unknown, { data }: WidgetEventParams) {
    const action = data as PlainMap;
    if (action.actionType === "openStory") openStory(Object(action.payload));
    else if (action.actionType === "callQuorvaneAPI") {
      callServer(action);
      console.log("callQuorvaneAPI");
    } else console.log(`widget event${logText(action.payload)}`);
  }

  sessionEnded(config?: StartConfig) {
    console.log(`EventDelegate.sessionEnded${logText(config)}`);
  }

  registered() {
    console.log("EventDelegate.registered");
  }

  sessionStarted() {
    console.log("EventDelegate.sessionStarted");
  }

  sessionError(error?: unknown) {
    console.log(`EventDelegate.error ${logText(error)}`);
  }
}

Object.assign(globalThis, { EventDelegate });

function readTheme() {
  if (!field("adjustableColoring").checked) return undefined;
  const inputs = [...document.querySelectorAll<HTMLInputElement>(".theme-input")];
  const colors = inputs.map((input) => [input.dataset.color, input.value]);
  return Object.fromEntries(colors.filter(([, color]) => color));
}

element("form").addEventListener("submit", (event) => {
  event.preventDefault();
  const widgetType = field("widgetType").value as WidgetType;
  Object.assign(config, createDefaultSettings()["remote-assets"], {
    lang: "en",
    deviceType: "web",
    userId: field("userId").value,
    ctxId: field("ctxId").value,
    enableTransactionModal: field("enableTransactionModal").checked,
    theme: readTheme(),
  });
  element("#settings").hidden = true;
  element("#home").hidden = false;
  if (widgetType === "manage-budgets") openBudgets();
  else start(widgetType);
});

element("#storyModal .close").addEventListener("click", closeStory);
