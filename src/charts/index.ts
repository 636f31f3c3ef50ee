/** The public face of the charts: geometry first, then drawing. */
export * from "./column-geometry";
export * from "./columns";
export * from "./pins";
export * from "./svg-text";
