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
const keysOfPage = (
  "el deviceType pDelegate eventsDelegate pserverUrl protocolVersion ctxId useServiceServlet base64EncodeResponse " +
  "callInitQuorvane mode predefinedFile isPredefined isPayload enableNotifyEvents debugMode quorvEBMode " +
  "baseUrl localBaseUrl useRemoteAssets theme enableTransactionModal"
).split(" ");

/** What is never kept from an earlier start: its language, and what it says of one story. */
const keysOfStart = ["lang", "insightId", "instanceId", "params", "teaserVariablesPayload"];

/** The configuration of the page with what an earlier start says of its own story. */
export function configOfStart(start: StartConfig): StartConfig {
  const config = { ...session.config };
  for (const key of keysOfStart) {
    if (start[key] == null) delete config[key];
    else config[key] = start[key];
  }
  return config;
}

/** Merges a start into the configuration of the page. */
export function takeConfiguration({ payload, isServerSilent: _ofThisStart, ...given }: StartConfig) {
  const { config, eventBuffer, pserverProxy } = session;
  const givenHeaders = spellHeaders(given.requestHeaders);
  const isOtherCustomer = given.userId && String(given.userId) !== String(config.userId);
  if (isOtherCustomer) {
    // Waiting reports belong to the customer before, so they are sent with the old headers.
    eventBuffer?.sendEvents();
    for (const key of Object.keys(config)) if (!keysOfPage.includes(key)) delete config[key];
  }
  for (const key of keysOfStart) delete config[key];
  const { userId, requestHeaders } = mergeConfig(config, { ...given, requestHeaders: givenHeaders });
  // Merged, it would keep the facts of every story before.
  if (payload !== undefined) config.payload = payload;
  storySettings.startMap();
  storySettings.setLanguage(config.lang);
  if (userId && requestHeaders) requestHeaders.authToken = userId;
  pserverProxy?.setIdentity?.(config, isOtherCustomer ? givenHeaders : undefined);
}
