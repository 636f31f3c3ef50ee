/** Is a flag set? True, 1 and "1" count, the text "true" does not. */
export const isTrue = (value: unknown) => value === true || value === 1 || value === "1";

/** Is there a value? Some servers and hosts send "undefined" where they have none. */
export const isGiven = (value: unknown) => value != null && value !== "undefined";

/** Is a flag of a start set? True, 1, "1" and "true" count. */
export const isOn = (flag: unknown) => flag === "true" || Number(flag) === 1;
