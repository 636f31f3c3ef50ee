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

/** What every start needs from the folders above core. */
export interface WidgetSetup {
  createSkinController(): SkinController;
  /** Registers blocks, chart helpers and partial templates of teasers anew; stories may have replaced them. */
  setUpTeasers(): void;
}

let setup: WidgetSetup = {
  createSkinController: () => ({ registerWidgets() {} }),
  setUpTeasers() {},
};

/** Hands core what every start needs from the folders above it. */
export function setUpWidgets(widgetSetup: WidgetSetup) {
  setup = widgetSetup;
}

/** A new instance of the skin in force: each start has its own, since each has its own root on the page. */
export const createSkinController = () => setup.createSkinController();

/** The question to the server on which all starts wait. They go on when it is answered, or has failed. */
let firstRequest: { ask(): void; askedAt: number; starts: (() => void)[] } | undefined;

/** After this time an answer counts as lost, in milliseconds. */
const longestWait = 10_000;

/** Makes the page ready for a start: wholly at the first one, later ones only bring their configuration. */
export function initialize(config: StartConfig, onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
  if (firstRequest) {
    firstRequest.starts.push(() => initialize(config, onSuccess, onFailure));
    if (Date.now() - firstRequest.askedAt > longestWait) firstRequest.ask();
    return;
  }
  setup.setUpTeasers();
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
  const finish = (isInitialized: boolean, callback: () => void) => {
    if (firstRequest !== asked) return;
    firstRequest = undefined;
    session.isInitialized = isInitialized;
    try {
      callback();
    } finally {
      for (const start of asked.starts) continueStart(start);
    }
  };
  function ask() {
    asked.askedAt = Date.now();
    requests.initQuorvane(
      (reply) => finish(true, () => onSuccess?.(reply)),
      (error) => finish(false, () => onFailure?.(error)),
    );
  }
  firstRequest = asked;
  try {
    ask();
  } catch (error) {
    firstRequest = undefined;
    throw error;
  }
}

/**
 * Continues a start that has waited. A failure is thrown later, as an uncaught error, so that the other starts go on.
 */
function continueStart(start: () => void) {
  try {
    start();
  } catch (error) {
    setTimeout(() => {
      throw error;
    });
  }
}
