export * from "./option-model";
export * from "./query";
export * from "./story-model";
