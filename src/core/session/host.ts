/** The types that hosts and the library share. */

/** An element, a list of elements such as a jQuery-like object, or a selector. */
export type ElementLike = Element | ArrayLike<Element> | string;

/** The colours that a host can set. */
export interface ThemeColors {
  headerColor?: string;
  outflowColor?: string;
  brandColor?: string;
  inflowColor?: string;
  pickerColor?: string;
  datesColor?: string;
  alertColor?: string;
  /** The backgrounds of account cards, in some versions. */
  backgroundColor?: string;
  backgroundDarkColor?: string;
}

/** What a host passes to `startWidget`. Every key is optional; `deviceType` is needed before the first request. */
export interface StartConfig {
  widgetType?: string;
  el?: ElementLike;
  deviceType?: string;
  userId?: string;
  lang?: string;
  ctxId?: string;
  protocolVersion?: string;
  enableNotifyEvents?: unknown;
  pserverUrl?: string;
  requestHeaders?: Record<string, string>;
  requestParams?: Record<string, string>;
  jwt?: string;
  base64EncodeResponse?: unknown;
  callInitQuorvane?: unknown;
  mode?: unknown;
  predefinedFile?: unknown;
  isPredefined?: unknown;
  debugMode?: unknown;
  pDelegate?: HostBridge;
  eventsDelegate?: HostBridge;
  useServiceServlet?: unknown;
  filter?: boolean | null;
  payload?: unknown;
  isPayloadEncoded?: unknown;
  isPayload?: unknown;
  /** The first request of the start got no reply in time, so the widget shows its error without waiting again. */
  isServerSilent?: boolean;
  baseUrl?: string;
  localBaseUrl?: string;
  useRemoteAssets?: unknown;
  theme?: ThemeColors | null;
  insightId?: string;
  instanceId?: string;
  params?: Record<string, unknown>;
  bankInfo?: unknown;
  insightIdToDisplay?: string | number;
  story?: StartConfig;
  templateId?: string;
  widthMode?: string;
  /** The skin of this start. Without one, the application controller creates it. */
  uxCtrl?: unknown;
  callbackOnSuccess?: (config: StartConfig) => void;
  quorvEBMode?: unknown;
  teaserVariablesPayload?: unknown;
  ExistInbox?: unknown;
  eventType?: string;
  enableTransactionModal?: unknown;
  widgetId?: string;
  [key: string]: unknown;
}

/** An event for the host: a tap, a navigation, or something to report. */
export interface WidgetEventParams {
  eventType?: string;
  requestString?: string;
  data?: unknown;
  [key: string]: unknown;
}

/** A page of the app that the customer wants to open. */
export interface NavigationData {
  requestString: "navigateToPage" | "callQuorvaneAPI";
  data: Record<string, unknown>;
}

/** The object that gets all messages to the host: an `EventDelegate`, or an object of the host. */
export interface HostBridge {
  sendRequestToPServer?(headers: Record<string, string> | null, data: object, requestId?: string): void;
  widgetEvent(widget: unknown, params: WidgetEventParams | NavigationData): void;
  navigateToPage?(data: NavigationData): void;
  sessionError?(error?: unknown): void;
  sessionEnded?(config?: StartConfig): void;
}
