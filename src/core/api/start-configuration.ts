import { storySettings } from "../settings/story-settings";
import { deepMerge } from "../tools/merge";
import { isPlainMap } from "../tools/own-entries";
import type { StartConfig } from "./host";
import { session } from "./session";

/** An empty map is no bridge. */
const isBridge = (value: unknown) =>
  Boolean(value) && !(isPlainMap(value) && Object.keys(value).length === 0);

/**
 * The host's bridge stays the very object that the host gave; all else is copied. Null counts as absent. A host may
 * start a widget with the configuration of an ended one, whose controller must not be kept.
 */
export function mergeConfig(target: StartConfig, { pDelegate, parentCtrl: _ended, ...given }: StartConfig) {
  deepMerge(target, Object.fromEntries(Object.entries(given).filter(([, value]) => value !== null)));
  if (isBridge(pDelegate)) target.pDelegate = pDelegate;
  return target;
}

/** Headers that the library writes too. */
const sharedHeaders = ["Content-Type", "authToken", "Authorization"];

/** Header names have no case: in one spelling a host's value takes the place of an earlier one, and never joins it. */
function spellHeaders(headers: StartConfig["requestHeaders"]) {
  const spell = (name: string) =>
    sharedHeaders.find((shared) => shared.toLowerCase() === name.toLowerCase()) ?? name;
  return Object.fromEntries(Object.entries(headers ?? {}).map(([name, value]) => [spell(name), value]));
}

/** What belongs to the page, whoever uses it. All other values of a start are deleted when another customer starts. */
const ofPage = [
  ...["deviceType", "pserverUrl", "protocolVersion", "ctxId", "enableNotifyEvents", "callInitQuorvane"],
  ...[
    "baseUrl",
    "localBaseUrl",
    "useRemoteAssets",
    "theme",
    "isPayload",
    "isPredefined",
    "predefinedFile",
    "mode",
  ],
  ...[
    "pDelegate",
    "eventsDelegate",
    "useServiceServlet",
    "base64EncodeResponse",
    "debugMode",
    "quorvEBMode",
    "el",
  ],
  "enableTransactionModal",
];

/** Merges a start into the configuration of the page. */
export function takeConfiguration({ payload, ...given }: StartConfig) {
  const { config, eventBuffer, pserverProxy } = session;
  const givenHeaders = spellHeaders(given.requestHeaders);
  const isOtherCustomer = given.userId && given.userId !== config.userId;
  if (isOtherCustomer) {
    // Waiting reports belong to the customer before, so they are sent with the old headers.
    eventBuffer?.sendEvents();
    for (const key of Object.keys(config)) if (!ofPage.includes(key)) delete config[key];
  }
  // These are never kept from an earlier start: the language, and choices that are preset in a story.
  delete config.lang;
  delete config.teaserVariablesPayload;
  const { userId, requestHeaders } = mergeConfig(config, { ...given, requestHeaders: givenHeaders });
  // Merged, it would keep the facts of every story before.
  if (payload !== undefined) config.payload = payload;
  storySettings.startMap();
  storySettings.setLanguage(config.lang);
  if (userId && requestHeaders) requestHeaders.authToken = userId;
  pserverProxy?.setIdentity?.(config, isOtherCustomer ? givenHeaders : undefined);
}
