import type { WebViewContext } from "../pages/bridge";
import type { HostRuntime, WebRequest, WebView } from "./host-runtime";
import { bankAddress, type LaunchData, launchContext } from "./launch-context";
import { isPageReady, markOldPage, setRegion, showError, startExtension } from "./page-scripts";

const linkPrefix = "zintx://";
const pageFolder = "/shared/mkoding/zintX/";
const defaultLaunchVersion = "mPF-1.3.0";

/** The reply of the service to a launch: which page to load, and the id of this launch. */
interface LaunchReply {
  launchVersion?: string;
  fsid?: string;
}

interface ExtensionTarget {
  regionId?: string | null;
}

type Failure = (message: string) => void;

/** Characters in a service id that would send the launch, with its session id, to another address. */
const unsafeServiceId = /[?#%\\\s]|(^|\/)\.{1,2}(\/|$)/;

/** Runs in the host app, and opens extensions in the app's web views. */
export class ZintClient {
  readonly LAUNCH_TIMEOUT_MS = 100;
  private isListening = false;
  private readonly latestLaunches = new WeakMap<WebView, object>();

  constructor(private readonly host: HostRuntime) {}

  isZintX(link: string | null | undefined) {
    return Boolean(link?.startsWith(linkPrefix));
  }

  serviceId(link: string) {
    return link.slice(linkPrefix.length);
  }

  launchUrl(launchVersion?: string) {
    return `${pageFolder}launch-${encodeURIComponent(launchVersion || defaultLaunchVersion)}.html`;
  }

  /** The context for the plugin drawer, and for apps that are declared in page metadata. */
  zintContext(target: ExtensionTarget, data?: { region?: string; detailId?: string } | null) {
    this.info(`target.region: ${target.regionId}`);
    const region = target.regionId ?? data?.region;
    if (!data) {
      this.warn("data undefined for zintContext!");
      return { region };
    }
    this.info(data.detailId ? `detailId for ${region}: ${data.detailId}` : `no detailId for ${region}`);
    return { region, detailId: data.detailId };
  }

  registerRefreshAccountsEvent<T>(refresh: (this: T, accounts: unknown) => void, owner: T) {
    this.host.events.listen("zintApp:refreshAccounts", (event) =>
      refresh.call(owner, event?.accounts ?? null),
    );
  }

  /**
   * Opens an extension. Without a web view, it only sends the request to the service. A newer launch in the same web
   * view replaces this one, which then calls neither callback.
   */
  launch(data: LaunchData, webView: WebView | null, onSuccess: () => void, onFailure: Failure) {
    this.info("launching...");
    const { host } = this;
    const pollLimit = Number.parseInt(host.style("ZINT_CLIENT_LIMIT_CALLS"), 10);
    const isLatest = this.registerLaunch(webView);
    this.listenToExtensions();

    const serviceId = this.serviceId(data.url);
    const address = bankAddress(host.value("zintServiceUrl"), data) + serviceId;
    this.info(`Zint.X URL: ${address}`);
    const context = this.zintXml(data);
    const webViewContext: WebViewContext = {
      backgroundColor: host.style("BACKGROUND_COLOR"),
      error_javascript: host.text("lang_zintx_error_javascript"),
    };

    const load = (launchVersion: string | undefined, start: (page: WebView) => void) => {
      if (!webView) return;
      webView.evaluate(markOldPage);
      webView.address = this.launchUrl(launchVersion);
      this.launchWhenReady(webView, () => start(webView), pollLimit, isLatest);
    };

    const fail = (message: string) => {
      if (!isLatest()) return;
      if (webView) this.warn(`loading error page: ${message}`);
      load(undefined, (page) => page.evaluate(showError(message, webViewContext)));
      onFailure(message);
    };

    if (unsafeServiceId.test(serviceId)) return fail("ZintX link names no service. Cannot continue");

    this.launchService(
      address,
      context,
      ({ launchVersion, fsid }) => {
        if (!isLatest()) return;
        if (webView) this.info(`loading launch: ${launchVersion}`);
        load(launchVersion, (page) => {
          page.evaluate(setRegion(data.region));
          page.evaluate(startExtension(address, context, webViewContext, fsid));
          this.info("...launch complete!");
          onSuccess();
        });
      },
      fail,
    );
  }

  /** Asks the extension service which launch page an extension needs. */
  launchService(address: string, context: string, onReply: (reply: LaunchReply) => void, onFailure: Failure) {
    const { host } = this;
    const request = host.createWebRequest();
    request.withCredentials = true;
    // `onloadend` also covers a timeout, which the host's hooks may set.
    request.onloadend = () => {
      host.log.debug(`launch received a response: ${request.status}`);
      if (request.status !== 200) return onFailure(failureMessage(request));
      const reply = readReply(request.responseText);
      if (reply) onReply(reply);
      else onFailure("ZintX received an unreadable response. Cannot continue");
    };

    host.requestHooks.beforeOpen(request);
    request.open("POST", `${address}/launch?qeb_server=${host.value("serverAlias")}`);
    host.requestHooks.afterOpen(request);
    request.send(context);
  }

  zintXml(data: LaunchData) {
    return this.host.toXml(launchContext(this.host, data));
  }

  /** Asks the page repeatedly whether it is ready, at most `pollLimit` times, and then starts it. */
  launchWhenReady(webView: WebView | null, start: () => void, pollLimit: number, isWanted = () => true) {
    this.info("launchWhenReady...");
    const poll = (polls: number) => {
      // If the limit is not a number, the page is never asked.
      if (!webView || !(polls < pollLimit) || !isWanted()) return;
      if (webView.evaluate(isPageReady) === "true") {
        this.info("ZintX launcher is ready, launching");
        start();
      } else {
        this.info("ZintX launcher not ready, try again later");
        setTimeout(() => poll(polls + 1), this.LAUNCH_TIMEOUT_MS);
      }
    };
    poll(0);
  }

  /** Registers a launch as the latest of its web view. The returned function tells whether it still is. */
  private registerLaunch(webView: WebView | null) {
    if (!webView) return () => true;
    const launch = {};
    this.latestLaunches.set(webView, launch);
    return () => this.latestLaunches.get(webView) === launch;
  }

  /** Listens to the app events with which extensions keep the session alive and open addresses in the browser. */
  private listenToExtensions() {
    if (this.isListening) return;
    this.isListening = true;
    const { host } = this;
    const tickle = () => host.events.fire(host.timerEvents.TIMER_TICKLE_REQUEST, { isSoft: 1 });
    host.events.listen("zintApp:activity", tickle);
    host.events.listen("zintApp:openURL", (event) => host.openInBrowser(String(event?.url)));
  }

  private info(message: string) {
    this.host.log.info(`ZintClient - ${message}`);
  }

  private warn(message: string) {
    this.host.log.warn(`ZintClient - ${message}`);
  }
}

function failureMessage({ status }: WebRequest) {
  if (status === 403) return "Forbidden response from ZintX service. Cannot continue";
  if (status === 400) return "bad request response from ZintX service. Cannot continue";
  return `ZintX received an error, response status: ${status}`;
}

function readReply(text: string): LaunchReply | undefined {
  try {
    return Object(JSON.parse(text));
  } catch {
    return undefined;
  }
}
