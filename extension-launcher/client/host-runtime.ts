/** The host's own request client, which works like XMLHttpRequest. */
export type WebRequest = Pick<
  XMLHttpRequest,
  "open" | "send" | "withCredentials" | "status" | "responseText" | "onloadend"
>;

/** The web view in which an extension runs. */
export interface WebView {
  address: string;
  /** Runs a script in the current page, and returns its result as text. */
  evaluate(script: string): string;
}

/** An XML element of the launch context, in the form that the host converts to text. */
export interface XmlElement {
  name: string;
  attributes?: Record<string, string>;
  content: string | XmlElement[];
}

type AppEvent = Record<string, unknown>;

/**
 * The parts of the host app that the client uses: the scripting interface of its framework, and the app's own modules.
 */
export interface HostRuntime {
  events: {
    listen(name: string, listener: (event?: AppEvent) => void): void;
    fire(name: string, event: AppEvent): void;
  };
  timerEvents: { TIMER_TICKLE_REQUEST: string };
  log: Record<"debug" | "info" | "warn", (message: string) => void>;

  createWebRequest(): WebRequest;
  /** Called for all requests of the app, before and after the request is opened. */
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
