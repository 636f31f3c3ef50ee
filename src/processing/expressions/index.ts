export * from "./amounts";
export * from "./date-format";
export * from "./dates";
export * from "./expression";
export * from "./expression-error";
export { getUtilsInstance } from "./function-library";
export { looselyEqual } from "./operators";
export * from "./text-template";
export * from "./texts";
