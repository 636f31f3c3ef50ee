const ownEntry = Object.prototype.hasOwnProperty;

/** Does a map hold this key itself? Keys come from servers, so nothing inherited may answer for them. */
export const hasOwn = (value: unknown, key: PropertyKey): boolean =>
  value != null && ownEntry.call(value, key);

export type PlainMap = Record<string, unknown>;

/** The value of a key that a map holds itself. */
export function readOwn<T>(map: Readonly<Record<string, T>> | undefined, key: string): T | undefined;
export function readOwn(value: unknown, key: string): unknown;
export function readOwn(value: unknown, key: string) {
  return hasOwn(value, key) ? (value as PlainMap)[key] : undefined;
}

/** A map as it comes from JSON or a literal: no list, no class instance, no page element. */
export function isPlainMap(value: unknown): value is PlainMap {
  if (typeof value !== "object" || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === null || Object.getPrototypeOf(prototype) === null;
}

/** Keys that would reach into the prototype of a map; data may not write them. */
export const isUnsafeKey = (key: string) =>
  key === "__proto__" || key === "constructor" || key === "prototype";
