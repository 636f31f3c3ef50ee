export { amountFormat, withoutDecimals } from "./amount-format";
export * from "./amounts";
export { formatDate } from "./date-format";
export { offsetDate } from "./dates";
export * from "./expression";
export * from "./numbers";
export { isAbsent, looselyEqual, readText, toText } from "./operators";
export * from "./text-template";
