/** The object that the native app places into an extension's web view. It tells calls apart by their number of texts. */
declare const zintxBridgeMessage: Record<string, (...texts: string[]) => void>;

export interface ExtensionScript {
  source: string;
  /** A script expression: the next script is loaded only once it holds. */
  loadVerificationJs?: string | null;
}

/** How the host app wants an extension's page to look and to speak. */
export interface WebViewContext {
  backgroundColor: string;
  /** The message for script errors, with gaps for its details. */
  error_javascript: string;
}

/** What the page knows of its launch: the loader fills it in, the region comes from the client in the host app. */
interface LaunchValues {
  fsid: string | null;
  msid: string | null;
  _serverAlias: string | null;
  _serviceId: string | null;
  _baseServiceUrl: string | null;
  _baseResourceUrl: string | null;
  _webViewContext: WebViewContext | null;
  _appRegion: string | null;
  ready: boolean;
  asyncScriptQueue: ExtensionScript[];
}

const launchValues: LaunchValues = {
  fsid: null,
  msid: null,
  _serverAlias: null,
  _serviceId: null,
  _baseServiceUrl: null,
  _baseResourceUrl: null,
  _webViewContext: null,
  _appRegion: null,
  ready: false,
  asyncScriptQueue: [],
};

const native =
  (name: string) =>
  (...texts: string[]) =>
    zintxBridgeMessage[name]?.(...texts);

/** The one object through which a launch page and an extension's own scripts talk to the native app. */
const zintx = {
  ...launchValues,

  info: native("info"),
  error: native("error"),
  /** Raises an app event in the host. */
  fireEvent: (name: string, args?: unknown) => native("fireEvent")(`${name},${args}`),
  /** The app shows errors in its own way, so the page's loading ring would go on turning beside them. */
  showError(message: string, _context?: WebViewContext | null) {
    window.$.mobile.loading("hide");
    native("showError")(message);
  },

  // The app's navigation bar around the page: its title, and its one button. Handlers are names of page functions.
  setTitle: native("setTitle"),
  resetTitle: native("resetTitle"),
  /** Without a title the button goes. */
  setActionButton: native("setActionButton"),
  setActionButtonEnabled: native("setActionButtonEnabled"),
  setBackButton: native("setBackButton"),
  setRectButton: native("setRectButton"),
  setGlobalButton: native("setGlobalButton"),
  resetButton: native("resetButton"),

  close: native("close"),
  openURL: (address: string) => native("openURL")(`{url :${address}}`),

  /** The address of a path in the extension's own service, once it is launched. */
  serviceUrl: (path: string) =>
    `${zintx._baseServiceUrl}${zintx._serviceId}/${path}?qeb_server=${zintx._serverAlias}`,
};

export type Zintx = typeof zintx;

window.zintx = zintx;
