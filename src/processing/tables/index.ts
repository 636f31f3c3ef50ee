export { columnTypes } from "./columns";
export * from "./fact";
export { aggregators } from "./grouping";
export * from "./named-data";
export { storyCache } from "./story-cache";
export * from "./typed-table";
