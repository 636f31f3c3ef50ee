const ownEntry = Object.prototype.hasOwnProperty;

/** Does a map have this key itself? Keys come from servers, so inherited ones such as "constructor" must not count. */
export const hasOwn = (value: unknown, key: PropertyKey): boolean =>
  value != null && ownEntry.call(value, key);

export type PlainMap = Record<string, unknown>;

/** The value of a key, if the map has it itself. */
export function readOwn<T>(map: Readonly<Record<string, T>> | undefined, key: string): T | undefined;
export function readOwn(value: unknown, key: string): unknown;
export function readOwn(value: unknown, key: string) {
  return hasOwn(value, key) ? (value as PlainMap)[key] : undefined;
}

/** Is the value a map, as it comes from JSON or a literal? Lists, class instances and page elements are not. */
export function isPlainMap(value: unknown): value is PlainMap {
  if (typeof value !== "object" || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === null || Object.getPrototypeOf(prototype) === null;
}

/** A list of a server. Some send a single entry without its list, and null, an empty text or map for an empty list. */
export function listOf(value: unknown): unknown[] {
  if (Array.isArray(value)) return value;
  const isEmpty = value == null || value === "" || (isPlainMap(value) && Object.keys(value).length === 0);
  return isEmpty ? [] : [value];
}

/** The maps in a list of a server. */
export const mapsOf = <Entry = PlainMap>(value: unknown) => listOf(value).filter(isPlainMap) as Entry[];

/** Keys that could change the prototype of a map. Data must not set them. */
export const isUnsafeKey = (key: string) =>
  key === "__proto__" || key === "constructor" || key === "prototype";
