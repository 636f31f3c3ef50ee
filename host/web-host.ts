/** What a web page does itself where a native app would act: it opens stories and goes back to the teasers. */
import { getUrlParameter, logger, type PlainMap, quorvane, type StartConfig } from "#core";
import { logText } from "./json-text";

/** Where the host signs customers in, seen from its pages. */
const signInPage = "../demo/sign-in.html";

export const leaveForSignIn = () => location.assign(signInPage);

/** The element for widgets. A story that was opened in the body has removed it. */
export const findWidgetContainer = () =>
  document.querySelector<HTMLElement>("#quorv-widget-container") ?? document.body;

/** Starts a widget in the language of the page, which actions and events need not name. */
export function startInPage(config: StartConfig) {
  quorvane.startWidget({ lang: quorvane.config.lang, ...config });
}

/** Brings back the teasers with which the page was opened. What belonged to the closed story stays behind. */
export function returnToTeasers({ payload: _payload, filter: _filter, ...config }: StartConfig) {
  const isCarousel = getUrlParameter("teasersView") === "Carousel";
  const widgetType = isCarousel ? "teaser-widget-carousel" : "teaser-widget";
  startInPage({ ...config, el: findWidgetContainer(), widgetType });
}

export function callServer({ apiName, apiBody }: PlainMap) {
  quorvane.callQuorvaneAPI(apiName as string, apiBody as object);
}

export function runActionInPage(action: PlainMap) {
  if (action.actionType === "openStory") {
    startInPage({ ...Object(action.payload), widgetType: "story-widget", el: document.body });
  } else if (action.actionType === "callQuorvaneAPI") {
    callServer(action);
    console.log("callQuorvaneAPI");
  } else {
    console.log(`widget event${logText(action.payload)}`);
  }
}

const runnable = new Set(["javascript:", "data:"]);

/** Opens an address in place of the page, unless it would run a script with the customer's rights. */
export function openAddress(address: unknown) {
  const url = new URL(String(address), document.baseURI);
  if (runnable.has(url.protocol))
    logger.error(`Refused to open an address that begins with '${url.protocol}'`);
  else location.assign(url);
}
