import { createNetworkError, getUrlParameter, logger, quorvane } from "#core";
import { jsonText } from "./json-text";
import { postRequest } from "./post-json";

export type RequestHeaders = Record<string, string> | null;

/** The form in which native apps get data. Messages other than server requests have no id. */
export interface BridgeEnvelope {
  requestData: object;
  requestId?: string;
}

/** The request string says what the host should do with the data. */
export type BridgeMessage = [
  headers: RequestHeaders,
  envelope: BridgeEnvelope,
  requestString: string,
  requestId: string | undefined,
];

type Transport = (...message: BridgeMessage) => void;

declare global {
  /** What native apps and page wrappers add to the page. */
  interface Window {
    webkit?: { messageHandlers?: { quorvaneApple?: { postMessage(message: string): void } } };
    QuorvaneAndroid?: Record<string, (...json: (string | null)[]) => void>;
    ReactNativeWebView?: { postMessage(message: string): void };
    QuorvWidget?: { widgetEventHandler(message: object): void };
  }
}

export const callIphoneBridge: Transport = (_headers, envelope, requestString) => {
  const message = { sender: "quorvane", requestType: requestString, requestInformation: envelope };
  window.webkit?.messageHandlers?.quorvaneApple?.postMessage(jsonText(message));
};

/** For iOS web views without message handlers: the app reads the message from the address that a frame loads. */
export const callWebViewPhoneBridge: Transport = (_headers, envelope, requestString) => {
  const frame = document.createElement("iframe");
  frame.src = `quorvane://${requestString}/${encodeURIComponent(jsonText(envelope))}`;
  document.documentElement.append(frame);
  frame.remove();
};

const reportedMissing = new Set<string>();

/**
 * Calls a method of an object that the app should have added to the page. If either is missing, the message is lost:
 * that is logged once, and a waiting request fails at once.
 */
function callApp(
  name: "QuorvaneAndroid" | "ReactNativeWebView" | "QuorvWidget",
  method: string,
  message: unknown[],
  requestId?: string | null,
) {
  const app = window[name] as Record<string, (...message: unknown[]) => void> | undefined;
  if (app?.[method]) {
    app[method](...message);
    return;
  }
  const missing = app ? `${name}.${method}` : name;
  if (!reportedMissing.has(missing)) {
    reportedMissing.add(missing);
    logger.error(`The page has no '${missing}', so these messages don't reach the app`);
  }
  if (requestId) quorvane.handlePServerResponse(createNetworkError(), requestId);
}

/** The methods of the Android app, and whether they take a request id: Android finds a method by its arguments. */
const androidMethods = new Map([
  ["sessionEnded", true],
  ["sessionError", true],
  ["navigateToPage", false],
  ["sendRequestToPServer", true],
  ["quorvaneEvent", false],
]);

export const callAndroidBridge: Transport = (_headers, { requestData, requestId = null }, requestString) => {
  const takesId = androidMethods.get(requestString);
  if (takesId === undefined) return;
  const json = jsonText(requestData);
  callApp("QuorvaneAndroid", requestString, takesId ? [json, requestId] : [json], requestId);
};

const callReactNative: Transport = (_headers, envelope, requestString) => {
  callApp(
    "ReactNativeWebView",
    "postMessage",
    [jsonText({ requestString, ...envelope })],
    envelope.requestId,
  );
};

const callPageWrapper: Transport = (requestHeaders, envelope, requestString) => {
  const { requestId } = envelope;
  const message = { requestHeaders, json: envelope, requestString, requestId };
  callApp("QuorvWidget", "widgetEventHandler", [message], requestId);
};

/** The full address, resolved against that of the page. */
const resolve = (address = "") => Object.assign(document.createElement("a"), { href: address });

/**
 * The server that the page's address names, else that of the starts. Anybody could write a link that sends the
 * customer's requests, tokens included, to another server. So a server of another origin is accepted only if the host
 * has configured exactly the same address.
 */
export function findServer() {
  const address = getUrlParameter("pserverUrl") ?? quorvane.config.pserverUrl ?? "";
  const { origin, href } = resolve(address);
  if (origin === resolve().origin || href === resolve(quorvane.config.pserverUrl).href) return address;
  logger.error(`Sent no request to ${origin}: the address of the page names this server, but no start does`);
}

/**
 * On the web the page sends the request itself, or reports success at once if it only shows its own data: its address
 * says which, else the starts do by naming a server.
 */
export function postToServer(headers: RequestHeaders, requestData: object, requestId?: string) {
  const { type } = requestData as { type?: string };
  const answer = (reply: unknown) => quorvane.handlePServerResponse(reply, requestId);
  const isPredefined = getUrlParameter("isPredefined") ?? String(!quorvane.config.pserverUrl);
  if (isPredefined !== "false") {
    logger.debug(
      "The page asks no server: no start names its 'pserverUrl', or its address has 'isPredefined'",
    );
    answer({ ok: "true", status: "200" });
    return;
  }
  const address = findServer();
  if (address === undefined) {
    answer(createNetworkError());
    return;
  }
  postRequest(address, headers ?? {}, requestData, (reply) => {
    if (!reply && type) logger.error(`The server has not answered '${type}' with JSON`);
    answer(reply ?? createNetworkError());
  });
}

/** How messages are sent for the device types that have no method in the event delegate. */
export const transports = new Map<unknown, Transport>([
  ["RN", callReactNative],
  ["RJS", callPageWrapper],
  ["Angular", callPageWrapper],
]);
