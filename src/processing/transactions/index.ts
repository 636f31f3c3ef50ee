export * from "./configuration";
export * from "./icons";
export * from "./table-formats";
export * from "./transaction-rows";
export * from "./written-rows";
