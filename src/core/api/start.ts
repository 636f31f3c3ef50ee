import { logger } from "../log";
import { elementOf } from "../page/elements";
import { PEventsBuffer } from "../reports/event-buffer";
import { settings } from "../settings/project-settings";
import { isTrue } from "../tools/flags";
import { deepMerge } from "../tools/merge";
import { isPlainMap } from "../tools/own-entries";
import type {
  FailureCallback,
  HostBridge,
  ReplyCallback,
  StartConfig,
  Widget,
  WidgetRooms,
} from "./contracts";
import { requests } from "./requests";
import { PServerProxyNative } from "./server-proxy-native";
import { session } from "./session";
import { widgetFactory } from "./widget-factory";

let rooms: WidgetRooms = {
  createSkinController: () => ({ registerWidgets() {} }),
  setUpTeasers() {},
};

/** Hands core what every start needs from the rooms above it. */
export function setUpWidgets(widgetRooms: WidgetRooms) {
  rooms = widgetRooms;
}

/** Starts that came while the first one waits for the server. They go on when it is through, or has failed. */
let waitingStarts: (() => void)[] | undefined;

/** Makes the page ready for a start: wholly at the first one, later ones only bring their configuration. */
export function initialize(config: StartConfig, onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
  if (waitingStarts) {
    waitingStarts.push(() => initialize(config, onSuccess, onFailure));
    return;
  }
  rooms.setUpTeasers();
  takeConfiguration(config);
  if (session.isInitialized) {
    onSuccess?.();
    return;
  }
  logger.setDebugMode(config.debugMode);
  logger.debug("quorvane.initialize() called");
  connect();
  if (isTrue(session.config.callInitQuorvane)) askServerFirst(onSuccess, onFailure);
  else {
    session.isInitialized = true;
    onSuccess?.();
  }
}

function takeConfiguration(given: StartConfig) {
  const { config, eventBuffer, pserverProxy } = session;
  if (given.userId && given.userId !== config.userId) {
    // Another customer: what waits belongs to the one before, and nobody inherits a token.
    eventBuffer?.sendEvents();
    delete config.jwt;
    delete config.requestHeaders?.Authorization;
  }
  // It presets the choices of one story only.
  delete config.teaserVariablesPayload;
  deepMerge(config, given);
  config.requestHeaders = {
    ...config.requestHeaders,
    ...(config.userId ? { authToken: config.userId } : {}),
  };
  pserverProxy?.setIdentity?.(config);
}

function connect() {
  const ServerProxy = session.pserverProxyClassName ?? PServerProxyNative;
  session.pserverProxy = new ServerProxy();
  session.pserverProxy.start(session.config);
  session.eventsDelegate = session.config.pDelegate || createEventDelegate();
  session.eventBuffer?.stop();
  session.eventBuffer = new PEventsBuffer();
  session.eventBuffer.start();
  session.skinController = rooms.createSkinController();
  session.skinController.registerWidgets();
}

/** The host's page defines this class, in a script that loads after the library. */
function createEventDelegate() {
  const { EventDelegate } = globalThis as { EventDelegate?: new () => HostBridge };
  return EventDelegate && new EventDelegate();
}

function askServerFirst(onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
  const finish = (isInitialized: boolean, goOn: () => void) => {
    const waiting = waitingStarts ?? [];
    waitingStarts = undefined;
    session.isInitialized = isInitialized;
    try {
      goOn();
    } finally {
      for (const start of waiting) start();
    }
  };
  waitingStarts = [];
  try {
    requests.initQuorvane(
      (reply) => finish(true, () => onSuccess?.(reply)),
      (error) => finish(false, () => onFailure?.(error)),
    );
  } catch (error) {
    waitingStarts = undefined;
    throw error;
  }
}

/** Shows a widget: the one way in for hosts. */
export function startWidget(given: StartConfig) {
  if (!given) throw new Error("quorvane.startWidget Error: invalid widget configuration object");
  given.filter ??= given.widgetType !== "teaser-widget-carousel";
  const place = given.el ? elementOf(given.el) : document.body;
  if (!place) throw new Error("quorvane.startWidget Error: the page has no element for 'el'");
  // The bridge decodes replies itself.
  const config = deepMerge<StartConfig>({}, given, { base64EncodeResponse: false });
  initialize(
    config,
    (reply) => {
      if (isPlainMap(reply?.projectConfiguration)) settings.setConfig(reply.projectConfiguration);
      startMaster(config, place);
    },
    () => {
      logger.debug("Failed to call initQuorvane");
      startMaster(given, place);
    },
  );
}

const masters = new Map<Element, Widget>();

function startMaster(config: StartConfig, place: Element) {
  const master = widgetFactory.createWidget("master", config);
  for (const [earlierPlace, earlier] of masters) {
    if (earlierPlace.isConnected && !place.contains(earlierPlace)) continue;
    masters.delete(earlierPlace);
    earlier.stop?.();
  }
  masters.set(place, master);
  master.start(place);
}
