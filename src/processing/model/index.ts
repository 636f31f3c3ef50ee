export * from "./model";
export * from "./option-model";
export * from "./query";
