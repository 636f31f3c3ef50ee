import { logger } from "../log";
import { EventBuffer } from "../reports/event-buffer";
import { isOn } from "../tools/flags";
import { BridgeServerProxy } from "./bridge-server-proxy";
import type { HostBridge, StartConfig } from "./host";
import { requests } from "./requests";
import type { FailureCallback, ReplyCallback } from "./server-messages";
import { session } from "./session";
import { takeConfiguration } from "./start-configuration";
import type { SkinController } from "./widgets";

/** The host's page defines this class, in a script that loads after the library. */
declare const EventDelegate: (new () => HostBridge) | undefined;

/** What every start needs from the rooms above core. */
export interface WidgetRooms {
  createSkinController(): SkinController;
  /** Registers blocks, chart helpers and partial templates of teasers anew; stories may have replaced them. */
  setUpTeasers(): void;
}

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

/** The question to the server on which all starts wait. They go on when it is answered, or has failed. */
let opening: { ask(): void; askedAt: number; starts: (() => void)[] } | undefined;

/** After this time an answer counts as lost, in milliseconds. */
const longestWait = 10_000;

/** Makes the page ready for a start: wholly at the first one, later ones only bring their configuration. */
export function initialize(config: StartConfig, onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
  if (opening) {
    opening.starts.push(() => initialize(config, onSuccess, onFailure));
    if (Date.now() - opening.askedAt > longestWait) opening.ask();
    return;
  }
  rooms.setUpTeasers();
  takeConfiguration(config);
  if (!session.isInitialized) {
    logger.setDebugMode(config.debugMode);
    logger.debug("quorvane.initialize() called");
    connect();
    if (isOn(session.config.callInitQuorvane)) {
      askServerFirst(onSuccess, onFailure);
      return;
    }
    session.isInitialized = true;
  }
  onSuccess?.();
}

/** Makes what stays for the life of the page. It runs again only when the server refused the first start. */
function connect() {
  const ServerProxy = session.pserverProxyClassName ?? BridgeServerProxy;
  session.pserverProxy = new ServerProxy();
  session.pserverProxy.start(session.config);
  session.eventsDelegate = session.config.pDelegate;
  if (typeof EventDelegate !== "undefined") session.eventsDelegate ??= new EventDelegate();
  if (!session.eventBuffer) {
    const buffer = new EventBuffer();
    buffer.start();
    session.eventBuffer = buffer;
  }
  session.skinController = createSkinController();
  session.skinController.registerWidgets();
}

function askServerFirst(onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
  const asked = { ask, askedAt: 0, starts: [] as (() => void)[] };
  const goOn = (isInitialized: boolean, callback: () => void) => {
    if (opening !== asked) return;
    opening = undefined;
    session.isInitialized = isInitialized;
    try {
      callback();
    } finally {
      for (const start of asked.starts) goOnWith(start);
    }
  };
  function ask() {
    asked.askedAt = Date.now();
    requests.initQuorvane(
      (reply) => goOn(true, () => onSuccess?.(reply)),
      (error) => goOn(false, () => onFailure?.(error)),
    );
  }
  opening = asked;
  try {
    ask();
  } catch (error) {
    opening = undefined;
    throw error;
  }
}

/**
 * Continues a start that has waited. A failure is thrown later, as an uncaught error, so that the other starts go on.
 */
function goOnWith(start: () => void) {
  try {
    start();
  } catch (error) {
    setTimeout(() => {
      throw error;
    });
  }
}
