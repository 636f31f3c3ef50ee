/**
 * The object that the native app adds to an extension's web view. It distinguishes calls by their number of arguments.
 */
declare const zintxBridgeMessage: Record<string, (...texts: string[]) => void>;

export interface ExtensionScript {
  source: string;
  /** A script expression. The next script is loaded only when it is true. */
  loadVerificationJs?: string | null;
}

/** The look and the error message that the host app wants for the page of an extension. */
export interface WebViewContext {
  backgroundColor: string;
  /** The message for script errors, with placeholders for its details. */
  error_javascript: string;
}

/** The values of the launch. The loader sets them, except the region, which comes from the client in the host app. */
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

const callNative =
  (name: string) =>
  (...texts: string[]) =>
    zintxBridgeMessage[name]?.(...texts);

/** The object with which launch pages and extensions call the native app. */
const zintx = {
  ...launchValues,

  info: callNative("info"),
  error: callNative("error"),
  /** Raises an app event in the host. */
  fireEvent: (name: string, args?: unknown) => callNative("fireEvent")(`${name},${args}`),
  /** The app shows the error itself, so the page's loading ring must be hidden. */
  showError(message: string, _context?: WebViewContext | null) {
    window.$.mobile.loading("hide");
    callNative("showError")(message);
  },

  // The app's navigation bar, with a title and one button. Handlers are names of functions in the page.
  setTitle: callNative("setTitle"),
  resetTitle: callNative("resetTitle"),
  /** Without a title, the button is removed. */
  setActionButton: callNative("setActionButton"),
  setActionButtonEnabled: callNative("setActionButtonEnabled"),
  setBackButton: callNative("setBackButton"),
  setRectButton: callNative("setRectButton"),
  setGlobalButton: callNative("setGlobalButton"),
  resetButton: callNative("resetButton"),

  close: callNative("close"),
  openURL: (address: string) => callNative("openURL")(`{url :${address}}`),

  /** The address of a path in the extension's own service. Available after the launch. */
  serviceUrl: (path: string) =>
    `${zintx._baseServiceUrl}${zintx._serviceId}/${path}?qeb_server=${zintx._serverAlias}`,
};

export type Zintx = typeof zintx;

window.zintx = zintx;
