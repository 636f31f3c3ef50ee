export * from "./data-source";
export * from "./fact";
export * from "./story-cache";
export * from "./table";
export * from "./write-cell";
