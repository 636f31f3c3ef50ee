import { reporter } from "../reports/reporter";
import type { StartConfig } from "../session/host";
import { session } from "../session/session";
import { storySettings } from "../settings/story-settings";
import { base64Bytes } from "../tools/base64";
import { deepMerge } from "../tools/merge";
import { isPlainMap } from "../tools/own-entries";
import { removeWidgets } from "./running-widgets";

/** An empty map does not count as a bridge. */
const isBridge = (value: unknown) =>
  Boolean(value) && !(isPlainMap(value) && Object.keys(value).length === 0);

/**
 * Everything is copied, except the host's bridge. Null counts as absent. A host may start a widget with the
 * configuration of a closed one, whose controller must not be kept.
 */
export function mergeConfig(
  target: StartConfig,
  { pDelegate, parentCtrl: _oldController, ...given }: StartConfig,
) {
  deepMerge(target, Object.fromEntries(Object.entries(given).filter(([, value]) => value !== null)));
  if (isBridge(pDelegate)) target.pDelegate = pDelegate;
  return target;
}

/** Headers that the library also sets. */
const sharedHeaders = ["Content-Type", "authToken", "Authorization"];

/**
 * Writes header names as the library does, since they are the same in upper and lower case. Otherwise both values would
 * be sent.
 */
function normalizeHeaders(headers: StartConfig["requestHeaders"]) {
  const normalize = (name: string) =>
    sharedHeaders.find((shared) => shared.toLowerCase() === name.toLowerCase()) ?? name;
  return Object.fromEntries(Object.entries(headers ?? {}).map(([name, value]) => [normalize(name), value]));
}

/** Values that hold for all customers. All others are deleted when another customer starts. */
const keysOfPage = (
  "el deviceType pDelegate eventsDelegate pserverUrl protocolVersion ctxId useServiceServlet base64EncodeResponse " +
  "callInitQuorvane mode predefinedFile isPredefined isPayload enableNotifyEvents debugMode quorvEBMode " +
  "baseUrl localBaseUrl useRemoteAssets theme enableTransactionModal"
).split(" ");

/** Values that hold for one start only: its language and its story. */
const keysOfStart = ["lang", "insightId", "instanceId", "params", "teaserVariablesPayload"];

/** The configuration of the page, with the language and story of an earlier start. */
export function configOfStart(start: StartConfig): StartConfig {
  const config = { ...session.config };
  for (const key of keysOfStart) {
    if (start[key] == null) delete config[key];
    else config[key] = start[key];
  }
  return config;
}

const jsonWebToken = /^(?:Bearer )?[\w-]+\.([\w-]+)\.[\w-]+$/i;

/** What a renewal changes in a JSON Web Token. The rest is compared as text, since long numbers would lose digits. */
const renewedClaims = /"(iat|nbf|exp|jti|auth_time)"\s*:\s*("[^"]*"|[\d.]+)/g;

/** What a JSON Web Token says of the customer, since banks renew tokens. Any other text stands for itself. */
function customerIn(token: unknown) {
  const [, part = ""] = jsonWebToken.exec(String(token)) ?? [];
  try {
    const claims = base64Bytes(part.replaceAll("-", "+").replaceAll("_", "/"));
    return JSON.parse(claims).sub ? claims.replace(renewedClaims, "") : token;
  } catch {
    return token;
  }
}

/** Does a start name another customer? At banks that give no `userId`, headers and tokens tell customers apart. */
function namesOther({ userId, jwt }: StartConfig, headers: Record<string, string>) {
  const { config } = session;
  if (userId) return String(userId) !== String(config.userId);
  if (config.userId) return false;
  const isOther = (now: unknown, before: unknown) => now !== before && customerIn(now) !== customerIn(before);
  const hasOtherHeader = Object.entries(headers).some(([name, value]) =>
    isOther(value, config.requestHeaders?.[name]),
  );
  return hasOtherHeader || Boolean(jwt && isOther(jwt, config.jwt));
}

/** Who comes back is the same customer as before, whose alerts and answers are still there. */
const knownCustomers = new Map<string, object>();

/** Whatever is left of the current customer is sent or removed while requests still have that customer's headers. */
function changeCustomer({ userId }: StartConfig) {
  const { config, eventBuffer } = session;
  removeWidgets();
  eventBuffer?.sendEvents();
  eventBuffer?.pastEvents?.splice(0);
  reporter.setValue({ userId: "", insightId: "", instanceId: "" });
  for (const key of Object.keys(config)) if (!keysOfPage.includes(key)) delete config[key];
  session.customer = knownCustomers.get(String(userId)) ?? {};
  if (userId) knownCustomers.set(String(userId), session.customer);
}

/** Merges a start into the configuration of the page. */
export function mergeStart({ payload, isServerSilent: _notKept, ...given }: StartConfig) {
  const { config, pserverProxy } = session;
  const givenHeaders = normalizeHeaders(given.requestHeaders);
  const isOtherCustomer = namesOther(given, givenHeaders);
  if (isOtherCustomer) changeCustomer(given);
  for (const key of keysOfStart) delete config[key];
  const { userId, requestHeaders } = mergeConfig(config, { ...given, requestHeaders: givenHeaders });
  // Merging would keep the facts of earlier stories.
  if (payload !== undefined) config.payload = payload;
  storySettings.copyMap();
  storySettings.setLanguage(config.lang);
  if (userId && requestHeaders) requestHeaders.authToken = userId;
  pserverProxy?.setIdentity?.(config, isOtherCustomer ? givenHeaders : undefined);
}
