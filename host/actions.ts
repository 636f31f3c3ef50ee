/** What a web page does for the actions of cards and stories, where a native app would do it. */
import { hasOwn, logger, type PlainMap, quorvane, type StartConfig } from "#core";
import { logText } from "./json-text";
import { addHistoryEntry, fetchNextList, findWidgetContainer, startInPage } from "./web-host";

/** The start of the budget screen for an action. Some hosts get the recommendation together with its insight. */
export function readBudgetStart({ payload, insightId, instanceId }: PlainMap): StartConfig {
  const start = hasOwn(payload, "params") ? payload : { params: payload, insightId, instanceId };
  const { params, ...ids } = start as StartConfig;
  return { params, insightId: ids.insightId, instanceId: ids.instanceId };
}

/** Sends the request that an action defines. If a block of a story sends it, it gets the ids of that story. */
export function callServer({ apiName, apiBody }: PlainMap, sender?: unknown) {
  const { story } = Object(sender) as { story?: { startConfig?: StartConfig } };
  quorvane.callQuorvaneAPI(apiName as string, apiBody as object, story?.startConfig);
}

export function runActionInPage(action: PlainMap, sender?: unknown) {
  if (action.actionType === "openStory") {
    addHistoryEntry();
    startInPage({ ...Object(action.payload), widgetType: "story-widget", el: findWidgetContainer() });
    fetchNextList();
  } else if (action.actionType === "callQuorvaneAPI") {
    callServer(action, sender);
    console.log("callQuorvaneAPI");
  } else {
    console.log(`widget event${logText(action.payload)}`);
  }
}

const runnable = new Set(["javascript:", "data:"]);

/**
 * Opens an address instead of the page. Ignores missing addresses, and those that would run a script with the
 * customer's rights.
 */
export function openAddress(address: unknown) {
  if (!address) {
    logger.error("An action opens an address but names none");
    return;
  }
  const url = new URL(String(address), document.baseURI);
  if (runnable.has(url.protocol))
    logger.error(`Refused to open an address that begins with '${url.protocol}'`);
  else location.assign(url);
}
