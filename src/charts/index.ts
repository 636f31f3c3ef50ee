/** The public face of the charts: drawing in SVG. */
export * from "./svg-text";
