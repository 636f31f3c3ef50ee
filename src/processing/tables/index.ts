export { PTableTypes } from "./columns";
export * from "./data-source";
export * from "./fact";
export { PTableMappingMethods } from "./grouping";
export { PStoryCache } from "./story-cache";
export * from "./table";
export * from "./write-cell";
