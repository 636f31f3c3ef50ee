/** Is a flag set? True, 1 and "1" count, the text "true" does not. */
export const isTrue = (value: unknown) => value === true || value === 1 || value === "1";

/** Is there a value? Some servers and hosts send "undefined" where they have none. */
export const isGiven = (value: unknown) => value != null && value !== "undefined";

/** A flag of a server as a boolean, also if it sends "true", "0" or 1. Other values are returned unchanged. */
export function readFlag(value: unknown) {
  if (/^(true|1)$/.test(String(value))) return true;
  return /^(false|0)$/.test(String(value)) ? false : value;
}

/** Is a flag of a start set? True, 1, "1" and "true" count. */
export const isOn = (flag: unknown) => readFlag(flag) === true;
