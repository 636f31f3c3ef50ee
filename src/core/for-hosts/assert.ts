/*
 * Answers simple questions about values for host scripts. Null and undefined are told apart in
 * some checks and treated alike in others, and a failed assertion is logged without a throw here.
 */
import { logger } from "../log";

export { isTrue } from "../tools/flags";
export { isString } from "../tools/strings";

export const isUndefined = (value: unknown) => value === undefined;
export const isNullOrUndefined = (value: unknown) => value == null;
/**
 * Null counts as defined unless `nullable` is false: `isDefined(null)` is true, `isDefined(null,
 * false)` is false.
 */
export const isDefined = (value: unknown, nullable?: boolean | null) =>
  value !== undefined && (value !== null || (nullable ?? true));
/**
 * Also true for null and lists, so check for null before reading a property.
 */
export const isObject = (value: unknown) => typeof value === "object";
export const isArray = Array.isArray;
export const isFunction = (value: unknown) => typeof value === "function";
/**
 * Null, 0 and "" are kept.
 */
export const assignDefaultValue = (value: unknown, defaultValue: unknown) =>
  value === undefined ? defaultValue : value;

export function AssertIsDefined(value: unknown, message = "Object is undefined") {
  if (isNullOrUndefined(value)) logger.error(message, message);
}

export function AssertIsNullOrUndefined() {}

/** The value at a dotted path. The first name of the path stands for the given value itself. */
export const exists = (first: unknown, path: string): unknown =>
  path
    .split(".")
    .slice(1)
    .reduce((value, name) => (value as Record<string, unknown> | null | undefined)?.[name], first) ??
  undefined;
