/** The public face of teasers: insights as cards, and lists of them. */
export * from "./records";
export * from "./teaser-widget";
