/** Is a flag on? Hosts give flags as true, 1 or "1"; the text "true" does not count. */
export const isTrue = (value: unknown) => value === true || value === 1 || value === "1";

/** Is there a value at all? Some servers and hosts write "undefined" where they have none. */
export const isGiven = (value: unknown) => value != null && value !== "undefined";

/** Is a flag of a start on? Hosts write it as true, 1, "1" or "true". */
export const isOn = (flag: unknown) => flag === "true" || Number(flag) === 1;
