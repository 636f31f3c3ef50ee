import { logger } from "../log";
import { PEventsBuffer } from "../reports/event-buffer";
import { isTrue } from "../tools/flags";
import { deepMerge } from "../tools/merge";
import type { FailureCallback, HostBridge, ReplyCallback, StartConfig, WidgetRooms } from "./contracts";
import { requests } from "./requests";
import { PServerProxyNative } from "./server-proxy-native";
import { session } from "./session";

/** The host's page defines this class, in a script that loads after the library. */
declare const EventDelegate: (new () => HostBridge) | undefined;

let rooms: WidgetRooms = {
  createSkinController: () => ({ registerWidgets() {} }),
  setUpTeasers() {},
};

/** Hands core what every start needs from the rooms above it. */
export function setUpWidgets(widgetRooms: WidgetRooms) {
  rooms = widgetRooms;
}

/** A new instance of the skin in force: each start has its own, since each has its own root on the page. */
export const createSkinController = () => rooms.createSkinController();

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
  if (!session.isInitialized) {
    logger.setDebugMode(config.debugMode);
    logger.debug("quorvane.initialize() called");
    connect();
    if (isTrue(session.config.callInitQuorvane)) {
      askServerFirst(onSuccess, onFailure);
      return;
    }
    session.isInitialized = true;
  }
  onSuccess?.();
}

/** The host's bridge stays the very object that the host gave; all else is copied. */
export function mergeConfig(target: StartConfig, { pDelegate, ...given }: StartConfig) {
  deepMerge(target, given);
  if (pDelegate) target.pDelegate = pDelegate;
  return target;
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
  mergeConfig(config, given);
  config.requestHeaders ??= {};
  if (config.userId) config.requestHeaders.authToken = config.userId;
  pserverProxy?.setIdentity?.(config);
}

/** Makes what stays for the life of the page. It runs again only when the server refused the first start. */
function connect() {
  const ServerProxy = session.pserverProxyClassName ?? PServerProxyNative;
  session.pserverProxy = new ServerProxy();
  session.pserverProxy.start(session.config);
  session.eventsDelegate = session.config.pDelegate;
  if (typeof EventDelegate !== "undefined") session.eventsDelegate ??= new EventDelegate();
  if (!session.eventBuffer) {
    session.eventBuffer = new PEventsBuffer();
    session.eventBuffer.start();
  }
  session.skinController = createSkinController();
  session.skinController.registerWidgets();
}

function askServerFirst(onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
  const goOn = (isInitialized: boolean, callback: () => void) => {
    const waiting = waitingStarts ?? [];
    waitingStarts = undefined;
    session.isInitialized = isInitialized;
    try {
      callback();
    } finally {
      for (const start of waiting) start();
    }
  };
  // Without a bridge nobody answers, but a later start may bring one.
  if (session.eventsDelegate?.sendRequestToPServer) waitingStarts = [];
  try {
    requests.initQuorvane(
      (reply) => goOn(true, () => onSuccess?.(reply)),
      (error) => goOn(false, () => onFailure?.(error)),
    );
  } catch (error) {
    waitingStarts = undefined;
    throw error;
  }
}
