export * from "./configuration";
export * from "./format-rows";
export * from "./icons";
export * from "./table-formats";
export * from "./transaction-rows";
