import { logger } from "../log";
import { EventBuffer } from "../reports/event-buffer";
import type { HostBridge, StartConfig } from "../session/host";
import type { FailureCallback, ReplyCallback } from "../session/server-messages";
import { session } from "../session/session";
import type { SkinController } from "../session/widgets";
import { isOn } from "../tools/flags";
import { BridgeServerProxy } from "./bridge-server-proxy";
import { requests } from "./requests";
import { mergeStart } from "./start-configuration";

/** The host's page defines this class, in a script that loads after the library. */
declare const EventDelegate: (new () => HostBridge) | undefined;

/** What every start needs from folders that core must not import. */
export interface WidgetSetup {
  createSkinController(): SkinController;
  /**
   * Registers the blocks, chart helpers and partial templates of teasers again, since stories may have replaced them.
   */
  setUpTeasers(): void;
}

let setup: WidgetSetup = {
  createSkinController: () => ({ registerWidgets() {} }),
  setUpTeasers() {},
};

/** Called by each build, before any start. */
export function setUpWidgets(widgetSetup: WidgetSetup) {
  setup = widgetSetup;
}

/** Each start has a skin controller of its own, since each draws in an element of its own. */
export const createSkinController = () => setup.createSkinController();

/** The request "initQuorvane", while it runs. All starts wait until it is answered or has failed. */
let firstRequest: { send(): void; sentAt: number; starts: (() => void)[] } | undefined;

/** The next start after this time, in milliseconds, sends the first request again: its reply counts as lost. */
const resendTime = 10_000;

/** Prepares the page for a start. After the first start, only the configuration is taken. */
export function initialize(config: StartConfig, onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
  if (firstRequest) {
    firstRequest.starts.push(() => initialize(config, onSuccess, onFailure));
    if (Date.now() - firstRequest.sentAt > resendTime) firstRequest.send();
    return;
  }
  setup.setUpTeasers();
  mergeStart(config);
  if (!session.isInitialized) {
    logger.setDebugMode(config.debugMode);
    logger.debug("quorvane.initialize() called");
    connect();
    if (isOn(session.config.callInitQuorvane)) {
      sendFirstRequest(onSuccess, onFailure);
      return;
    }
    session.isInitialized = true;
  }
  onSuccess?.();
}

/** Creates what all starts of the page share. It runs again only if the server refused the first start. */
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

function sendFirstRequest(onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
  const request = { send, sentAt: 0, starts: [] as (() => void)[] };
  const finish = (isInitialized: boolean, callback: () => void) => {
    if (firstRequest !== request) return;
    firstRequest = undefined;
    session.isInitialized = isInitialized;
    try {
      callback();
    } finally {
      for (const start of request.starts) continueStart(start);
    }
  };
  function send() {
    request.sentAt = Date.now();
    requests.initQuorvane(
      (reply) => finish(true, () => onSuccess?.(reply)),
      (error) => finish(false, () => onFailure?.(error)),
    );
  }
  firstRequest = request;
  try {
    send();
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
