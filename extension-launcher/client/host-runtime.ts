/** What the host's request client offers; the browser's own has the same shape. */
export type WebRequest = Pick<
  XMLHttpRequest,
  "open" | "send" | "withCredentials" | "status" | "responseText" | "onloadend"
>;

/** The web view in which an extension runs. */
export interface WebView {
  address: string;
  /** Runs a script in the page that is shown now, and returns its result as text. */
  evaluate(script: string): string;
}

/** An element of the launch context, as the host's converter takes it. */
export interface XmlElement {
  name: string;
  attributes?: Record<string, string>;
  content: string | XmlElement[];
}

type AppEvent = Record<string, unknown>;

/** What the client uses of the host app: the scripting interface of its framework, and the app's own modules. */
export interface HostRuntime {
  events: {
    listen(name: string, listener: (event?: AppEvent) => void): void;
    fire(name: string, event: AppEvent): void;
  };
  timerEvents: { TIMER_TICKLE_REQUEST: string };
  log: Record<"debug" | "info" | "warn", (message: string) => void>;

  createWebRequest(): WebRequest;
  /** What the app does to each of its requests, before and after the request is opened. */
  requestHooks: Record<"beforeOpen" | "afterOpen", (request: WebRequest) => void>;
  openInBrowser(address: string): void;

  /** The host's values of the session: service addresses, server alias, session id. */
  value(name: string): string | undefined;
  configurationProperty(name: string): string;
  appProperty(name: string): string;
  style(name: string): string;
  text(name: string): string;

  display: { dpi: number; height: number; width: number; density: number };
  device: { id?: string; model: string; osName: string; osVersion: string; formFactor: string };
  app: { version: string; platformName: string };
  toPixels(independentPixels: number): number;
  toXml(element: XmlElement): string;
}
