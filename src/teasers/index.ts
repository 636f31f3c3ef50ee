/** The public face of teasers: insights as cards, and lists of them. */
import "./templates";

export * from "./blocks/block";
export * from "./blocks/block-factory";
export * from "./blocks/card-chart";
export * from "./carousel/insight-carousel";
export * from "./inbox/inbox-beside-story";
export * from "./inbox/insight-list";
export * from "./insight-card";
export * from "./public-names";
export * from "./records";
export * from "./skin-setup";
export * from "./taps";
