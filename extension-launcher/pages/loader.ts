import type { ExtensionScript } from "./bridge";
import { addContent, type ExtensionContent, isLoaded, requestScript } from "./extension-content";
import { forgetLaunch, type LaunchArguments, storedLaunch, storeLaunch } from "./launch-storage";

const { $, zintx } = window;

const launch = {
  customInit: null as (() => void) | null,
  /** Time between two steps of loading the extension's scripts, in milliseconds. */
  waitTime: 10,

  /** Sets a function that runs first when the document is ready. For the scripts of single launch pages. */
  initHook(hook: () => void) {
    launch.customInit = hook;
  },

  canGoBack() {
    const { activeIndex } = $.mobile.urlHistory;
    zintx.info(`activeIndex: ${activeIndex}`);
    return activeIndex > 1;
  },

  /** Requests the extension from its service, and shows it. */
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
    // The client sets the region before the launch. After a reload, it is only in the context.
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

  /** Requests the next script of the queue when the verification of the previous one is true. */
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
  // The reply contains data of the customer, so only the names of its parts are logged.
  zintx.info(`init success: ${Object.keys(content)}`);
  addContent(content);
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
  // With newer versions of HTTP there is no status text, and the message must not be empty.
  const error = isAccepted(request)
    ? "ZintX received an unreadable response"
    : statusText || `ZintX received an error, response status: ${status}`;
  zintx.info(`failure!!! ${status} ${error}`);
  zintx.showError(error);
  zintx.error("error loading ZintApp");
}

/** Shows a script error with the message of the host, which is known after a launch. */
function showScriptError(message: string | Event, _source?: string, line?: number) {
  const template = zintx._webViewContext?.error_javascript;
  if (template === undefined) return false;
  const details = {
    "{MESSAGE}": message,
    "{LINENUM}": line,
    "{SERVICEID}": zintx._serviceId,
    // The script address of the error event is empty for inline scripts, so the page is named instead.
    "{URLHASH}": location.hash.slice(1),
  };
  let text = template;
  for (const [name, detail] of Object.entries(details)) text = text.replace(name, () => String(detail));
  zintx.showError(text);
  return true;
}

/**
 * Has the client opened this page? After a reload, or when the customer returns to the page, there is no client to
 * launch the extension.
 */
function isLoadedByClient() {
  const [navigation] = performance.getEntriesByType("navigation");
  return !navigation || (navigation as PerformanceNavigationTiming).type === "navigate";
}

// After a reload, the fragment names a page of the extension, which is not loaded yet. The framework would wait for it.
if (location.hash) history.replaceState(null, "", location.pathname + location.search);

window.launch = launch;
window.onerror = showScriptError;

document.addEventListener("DOMContentLoaded", () => {
  zintx.info("initializing...");
  launch.customInit?.();
  $.mobile.loading("show");
  $.mobile.defaultPageTransition = "none";
  $.mobile.defaultDialogTransition = "none";
  // The client will launch another extension, which may fail before it is stored. A reload must not open the previous
  // one.
  if (isLoadedByClient()) forgetLaunch();
  const earlier = storedLaunch();
  if (earlier) launch.launch(...earlier);
  zintx.ready = true;
  zintx.info("...init complete!");
});
