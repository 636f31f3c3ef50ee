/** The public face of the charts: drawing in SVG. */
export * from "./public-names";
export * from "./svg-text";
