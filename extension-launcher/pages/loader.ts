import type { ExtensionScript } from "./bridge";
import { type ExtensionContent, isLoaded, placeContent, requestScript } from "./extension-content";
import { forgetLaunch, type LaunchArguments, storedLaunch, storeLaunch } from "./launch-storage";

const { $, zintx } = window;

const launch = {
  customInit: null as (() => void) | null,
  /** Milliseconds between two steps of loading the extension's scripts. */
  waitTime: 10,

  /** For the launch pages' own scripts: what to do first when the document is ready. */
  initHook(hook: () => void) {
    launch.customInit = hook;
  },

  canGoBack() {
    const { activeIndex } = $.mobile.urlHistory;
    zintx.info(`activeIndex: ${activeIndex}`);
    return activeIndex > 1;
  },

  /** Asks the extension service for the extension and puts it into the page. */
  launch(...[address, xml, webViewContext, fsid]: LaunchArguments) {
    zintx.info(`launching: ${address}`);
    zintx.fsid = fsid ?? null;
    zintx.fireEvent("zintApp:activity");
    storeLaunch(address, xml, webViewContext, fsid);
    zintx._webViewContext = webViewContext;

    const context = new DOMParser().parseFromString(xml, "application/xml");
    const textOf = (name: string) => context.querySelector(name)?.textContent ?? "";
    const app = context.querySelector("app");
    zintx._baseServiceUrl = textOf("baseServiceUrl");
    zintx._baseResourceUrl = textOf("baseResourceUrl");
    zintx._serverAlias = textOf("serverAlias");
    zintx._serviceId = address.slice(zintx._baseServiceUrl.length);
    zintx.msid = app?.getAttribute("msid") ?? null;
    // The client sets the region before it launches; after a reload only the context still knows it.
    zintx._appRegion ??= app?.getAttribute("region") ?? null;
    if (fsid) app?.setAttribute("fsid", fsid);

    document
      .querySelector("meta[name=viewport]")
      ?.setAttribute("content", "initial-scale=1.0, maximum-scale=1.0, user-scalable=no");

    // The context holds the customer's session id, so only the service's name is logged.
    zintx.info(`requesting init: ${zintx._serviceId}`);
    const request = new XMLHttpRequest();
    request.open("POST", `${address}/init?qeb_server=${zintx._serverAlias}`);
    request.setRequestHeader("Content-Type", "application/xml; charset=UTF-8");
    request.withCredentials = true;
    request.responseType = "json";
    request.onloadend = () => {
      if (isAccepted(request) && request.response) showExtension(request.response);
      else showFailure(request);
    };
    request.send(new XMLSerializer().serializeToString(context));
  },

  /** Requests the next script of the queue, once the verification of the one before it holds. */
  blockingJavaScriptLoad(verification?: string | null) {
    zintx.info("blockingJavaScriptLoad...");
    if (verification && !isLoaded(verification)) {
      zintx.info(`loadVerify returned FALSE: ${verification}`);
      setTimeout(() => launch.blockingJavaScriptLoad(verification), launch.waitTime);
      return;
    }
    const queue = zintx.asyncScriptQueue;
    zintx.info(`queue length: ${queue.length}`);
    const script = queue.shift();
    if (!script) return;
    zintx.info(`loading ${script.source}`);
    requestScript(script);
    if (queue.length > 0) {
      setTimeout(() => launch.blockingJavaScriptLoad(script.loadVerificationJs), launch.waitTime);
    }
  },
};

export type Launch = typeof launch;

const isAccepted = ({ status }: XMLHttpRequest) => status >= 200 && status < 300;

function showExtension(content: ExtensionContent) {
  // What the service sends is about the customer, so the log tells only which parts came.
  zintx.info(`init success: ${Object.keys(content)}`);
  placeContent(content);
  if (content.remoteJavaScript) {
    zintx.info("queueing remote javascript");
    for (const script of content.remoteJavaScript) enqueue(script);
    launch.blockingJavaScriptLoad();
  }
  $.mobile.loading("hide");
}

function enqueue(script: ExtensionScript) {
  zintx.info(`push: ${script.source}`);
  zintx.asyncScriptQueue.push(script);
}

function showFailure(request: XMLHttpRequest) {
  const { status, statusText } = request;
  // Newer protocols send no status text, and the customer should not look at an empty message.
  const error = isAccepted(request)
    ? "ZintX received an unreadable response"
    : statusText || `ZintX received an error, response status: ${status}`;
  zintx.info(`failure!!! ${status} ${error}`);
  zintx.showError(error);
  zintx.error("error loading ZintApp");
}

/** Shows a script error in the words of the host, once a launch has brought them. */
function showScriptError(message: string | Event, _source?: string, line?: number) {
  const template = zintx._webViewContext?.error_javascript;
  if (template === undefined) return false;
  const details = {
    "{MESSAGE}": message,
    "{LINENUM}": line,
    "{SERVICEID}": zintx._serviceId,
    // The address that comes with the error names the script's file, and nothing for inline scripts.
    "{URLHASH}": location.hash.slice(1),
  };
  let text = template;
  for (const [place, detail] of Object.entries(details)) text = text.replace(place, () => String(detail));
  zintx.showError(text);
  return true;
}

/** A page that the customer reloads, or comes back to, has no client to launch it. */
function isLoadedByClient() {
  const [navigation] = performance.getEntriesByType("navigation");
  return !navigation || (navigation as PerformanceNavigationTiming).type === "navigate";
}

// After a reload the fragment names a page that the extension has yet to bring; the framework would wait for it.
if (location.hash) history.replaceState(null, "", location.pathname + location.search);

window.launch = launch;
window.onerror = showScriptError;

document.addEventListener("DOMContentLoaded", () => {
  zintx.info("initializing...");
  launch.customInit?.();
  $.mobile.loading("show");
  $.mobile.defaultPageTransition = "none";
  $.mobile.defaultDialogTransition = "none";
  // The client brings a launch of its own, which may fail before it is stored: a reload must not open the one before.
  if (isLoadedByClient()) forgetLaunch();
  const earlier = storedLaunch();
  if (earlier) launch.launch(...earlier);
  zintx.ready = true;
  zintx.info("...init complete!");
});
