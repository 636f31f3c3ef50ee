import { storySettings } from "../settings/story-settings";
import { deepMerge } from "../tools/merge";
import { isPlainMap } from "../tools/own-entries";
import type { StartConfig } from "./host";
import { session } from "./session";

/** An empty map is no bridge. */
const isBridge = (value: unknown) =>
  Boolean(value) && !(isPlainMap(value) && Object.keys(value).length === 0);

/** The host's bridge stays the very object that the host gave; all else is copied. Null says nothing. */
export function mergeConfig(target: StartConfig, { pDelegate, ...given }: StartConfig) {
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

/** What belongs to the page, whoever uses it. All else that a start has said is forgotten with its customer. */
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

/** Adds what a start says to all that starts have said so far. */
export function takeConfiguration({ payload, ...given }: StartConfig) {
  const { config, eventBuffer, pserverProxy } = session;
  const givenHeaders = spellHeaders(given.requestHeaders);
  const isOtherCustomer = given.userId && given.userId !== config.userId;
  if (isOtherCustomer) {
    // What waits belongs to the customer before, and goes out in that name.
    eventBuffer?.sendEvents();
    for (const key of Object.keys(config)) if (!ofPage.includes(key)) delete config[key];
  }
  // Each start says these anew: its language, and the choices that it presets in a story.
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
