import {
  browserDetector,
  getUrlParameter,
  isSuccess,
  type PlainMap,
  quorvane,
  type StartConfig,
  showFailure,
  storySettings,
  texts,
} from "#core";
import { postJson } from "../post-json";
import { forgetSelectedTab, type StoredSettings } from "../stored-settings";
import { findServer } from "../transports";
import { chooseTeasers, findWidgetContainer, leaveForSignIn } from "../web-host";
import { appendRoot, setUpTeasers } from "./home";

/** Replies that a page may contain, to be shown without a server. */
declare const testData: { richTeasers: { insights: unknown[] } } | undefined;

/** The title and heading of `web.html`. */
const defaultTitle = "Insights";

const firstRequests = new Map([
  ["manage-budgets", "getBudgetsCategories"],
  ["teaser-widget-carousel", "getInsights"],
]);

/**
 * The page as its own host: it requests insights from the server, and starts the widget that the address of the page
 * names.
 */
export class HomeWeb {
  readonly config: StartConfig;

  constructor(settings: StoredSettings) {
    const { adjustableColoring: _isOn, ...theme } = settings.theme ?? {};
    const assets = settings["remote-assets"];
    this.config = { deviceType: "web", ctxId: "dashboard", ...assets, theme };
    setUpTeasers();
    forgetSelectedTab();
    // The page shows texts before the first widget starts.
    const { lang } = this.getUrlParams();
    texts.setLanguage(lang ?? undefined);
    document.documentElement.lang = storySettings.locale;
    // A bank's copy of the page may have words of its own.
    for (const title of document.querySelectorAll("head title, .host-title h1")) {
      if (title.textContent === defaultTitle) title.textContent = texts.getText("insightsTitle");
    }
  }

  onDocumentReady() {
    const { userId, lang, teasersView, isPredefined } = this.getUrlParams();
    const container = findWidgetContainer();
    const deviceClass = browserDetector.getBrowserData().deviceType;
    for (const element of [container, ...document.querySelectorAll(".quorv-navbar")]) {
      element.classList.add(deviceClass);
    }
    const first = teasersView === "Budgets" ? { widgetType: "manage-budgets" } : chooseTeasers();
    Object.assign(this.config, { el: container, userId, pserverUrl: findServer(), lang }, first);
    if (isPredefined === "true" && typeof testData !== "undefined") {
      quorvane.startWidget({ ...this.config, payload: this.buildPayLoad() });
    } else {
      this.callStartWidget(this.config);
    }
    for (const button of document.querySelectorAll(".close-button")) {
      button.addEventListener("click", () => {
        if (quorvane.getDeviceType() === "web") leaveForSignIn();
        else quorvane.getJSBridge()?.sessionEnded?.();
      });
    }
  }

  getUrlParams() {
    return {
      userId: getUrlParameter("userId"),
      pserverUrl: getUrlParameter("pserverUrl"),
      isPredefined: getUrlParameter("isPredefined"),
      lang: getUrlParameter("lang"),
      teasersView: getUrlParameter("teasersView"),
      isPayload: getUrlParameter("isPayload"),
      config: getUrlParameter("config"),
    };
  }

  /** The replies in the page, in the form of a server's reply. */
  buildPayLoad() {
    return { insights: testData?.richTeasers.insights };
  }

  /** The carousel shows the existing insights. For all other widgets the server looks for new ones first. */
  callStartWidget(config: StartConfig) {
    if (config.widgetType === "teaser-widget-carousel") {
      config.ctxId = "sampleTopRelevant";
      this.startFirstWidget(config);
      return;
    }
    const { userId, ctxId, lang } = config;
    const container = findWidgetContainer();
    container.append(createMessage(texts.getText("generatingInsights")));
    this.post(config.pserverUrl ?? "", { type: "generateInsights", userId, ctxId, lang }, (reply) => {
      if (reply) {
        this.startFirstWidget(config);
        return;
      }
      const sensors = [...container.children].filter((child) => child.classList.contains("resize-sensor"));
      container.replaceChildren(...sensors);
      const retry = () => {
        container.replaceChildren(...sensors);
        this.callStartWidget(config);
      };
      showFailure(appendRoot(container), retry, { textSmall: texts.getText("generateInsightsFailed") });
      console.log("Generate insights request failed");
    });
  }

  /** Fetches the data of the first widget. After a failure the widget asks the server itself. */
  startWidgetWithPayload(config: StartConfig) {
    const type = firstRequests.get(config.widgetType ?? "") ?? "getInboxInsights";
    const request = { deviceType: "web", type, ctxId: config.ctxId, lang: config.lang };
    this.post("../../quorvane/execute", request, (reply, isServerSilent) => {
      quorvane.startWidget({ ...config, payload: isSuccess(reply) ? reply : undefined, isServerSilent });
    });
  }

  private startFirstWidget(config: StartConfig) {
    if (getUrlParameter("isPayload") === "true") this.startWidgetWithPayload({ ...config, isPayload: true });
    else quorvane.startWidget(config);
  }

  private post(url: string, request: PlainMap, onEnd: (reply: unknown, isSilent: boolean) => void) {
    const protocolVersion = quorvane.getProjectConfigValue("protocolVersion");
    postJson(url, this.config.userId ?? "", { ...request, protocolVersion }, onEnd);
  }
}

function createMessage(text: string) {
  const block = document.createElement("div");
  block.className = "host-message";
  block.dir = "auto";
  block.textContent = text;
  return block;
}
