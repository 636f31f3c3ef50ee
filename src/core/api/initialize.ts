import { logger } from "../log";
import { EventBuffer } from "../reports/event-buffer";
import { isTrue } from "../tools/flags";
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
  const goOn = (isInitialized: boolean, callback: () => void) => {
    const waiting = waitingStarts ?? [];
    waitingStarts = undefined;
    session.isInitialized = isInitialized;
    try {
      callback();
    } finally {
      for (const start of waiting) goOnWith(start);
    }
  };
  waitingStarts = [];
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

/** Lets a start go on. Its host was returned to long ago, so a failure is the browser's to tell, and ends no other start. */
function goOnWith(start: () => void) {
  try {
    start();
  } catch (error) {
    setTimeout(() => {
      throw error;
    });
  }
}
