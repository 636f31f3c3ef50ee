import type { SettingsLayer } from "../settings/project-settings";
import type { RequestRow } from "./requests";

/** A reply of the insights server. What else it holds depends on the request; read it as `unknown` at the border. */
export interface ServerReply {
  ok?: unknown;
  status?: unknown;
  statusMessage?: string;
  [key: string]: unknown;
}

/** The body of a request to the insights server. */
export interface ServerRequest {
  type: string;
  ctxId?: unknown;
  protocolVersion?: string;
  lang?: string;
  deviceType?: string;
  [key: string]: unknown;
}

export type ReplyCallback = (reply?: ServerReply) => void;
/** Gets the failed reply, or a status text where none came. */
export type FailureCallback = (error?: unknown) => void;

/** Takes the requests of a page to the insights server: over the host's bridge, by HTTP, or a host's own way. */
export interface ServerProxy {
  start(config: StartConfig): void;
  getData(
    options: RequestOptions,
    onSuccess?: ReplyCallback,
    onFailure?: FailureCallback,
    isBare?: boolean,
  ): void;
  notifyEvent(request: ServerRequest, onSuccess?: ReplyCallback, onFailure?: FailureCallback): void;
  /** Hears whose requests these are from now on, and which headers a new customer has brought. */
  setIdentity?(config: StartConfig, ownHeaders: StartConfig["requestHeaders"]): void;
  handlePServerResponse?(reply: unknown, requestId?: string): void;
}

export interface RequestOptions {
  postData: ServerRequest;
  /** Query parameters, where the request goes by HTTP. */
  requestParams?: Record<string, string>;
}

/** What a widget or block tells the host: a tap, a navigation, something to report. */
export interface WidgetEventParams {
  eventType?: string;
  requestString?: string;
  data?: unknown;
  [key: string]: unknown;
}

/** A place the customer asked for; the host goes there. */
export interface NavigationData {
  requestString: "navigateToPage" | "callQuorvaneAPI";
  data: Record<string, unknown>;
}

/** The host's side of the bridge: `EventDelegate`, or an object of the host's own. */
export interface HostBridge {
  sendRequestToPServer?(headers: Record<string, string> | null, data: object, requestId?: string): void;
  widgetEvent(widget: unknown, params: WidgetEventParams | NavigationData): void;
  navigateToPage?(data: NavigationData): void;
  sessionError?(error?: unknown): void;
  sessionEnded?(config?: StartConfig): void;
}

/** An element, a list-like wrapper of one (its first entry counts), or a selector. */
export type ElementLike = Element | ArrayLike<Element> | string;

/** The colours of a host, by what they paint. */
export interface ThemeColors {
  headerColor?: string;
  outflowColor?: string;
  brandColor?: string;
  inflowColor?: string;
  pickerColor?: string;
  datesColor?: string;
  alertColor?: string;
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
  /** The skin of this start; the widget host makes one when none is given. */
  uxCtrl?: unknown;
  callbackOnSuccess?: (config: StartConfig) => void;
  quorvEBMode?: unknown;
  teaserVariablesPayload?: unknown;
  ExistInbox?: unknown;
  eventType?: string;
  enableTransactionModal?: unknown;
  widgetId?: string;
  parentCtrl?: WidgetHost;
  [key: string]: unknown;
}

export interface Widget {
  start(element: Element): void;
  /** Called when a later start takes the widget's place: it stops listening, and its late replies do nothing. */
  stop?(): void;
}

export type WidgetClass = new (config: StartConfig) => Widget;

/** What a widget knows of the application controller that runs it. */
export interface WidgetHost {
  readonly el: Element;
  readonly config: StartConfig;
  /** The skin instance of this start. */
  readonly uxCtrl: unknown;
  /** The element of a widget type, made when it is first asked for. */
  getWidgetEl(widgetType: string): HTMLElement;
  startWidget(widgetType: string, options: StartConfig): void;
  closeLoading(): void;
  sendMessage(message: { targetWidget: string; message: string; arguments?: unknown[] }): unknown;
}

/** Decides which classes draw widgets and blocks, and with which options. */
export interface SkinController {
  /** Fills the widget factory. */
  registerWidgets(): void;
}

/** What every start needs from the rooms above core. */
export interface WidgetRooms {
  createSkinController(): SkinController;
  /** Registers blocks, chart helpers and partial templates of teasers anew; stories may have replaced them. */
  setUpTeasers(): void;
}

/** What a build is made of; everything else is the same in all of them. */
export interface BuildProfile {
  settings: SettingsLayer;
  /** Texts by language. */
  texts: Record<string, Record<string, string>>;
  /** What only this build asks the server: operations of `quorvane`, and their types in its `urls`. */
  requests?: Record<string, RequestRow>;
  urls?: Record<string, string>;
}
