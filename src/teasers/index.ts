/** The public face of teasers: insights as cards, and lists of them. */
import "./cards.css";
import "./card-bodies.css";
import "./feedback-card.css";
import "./inbox/inbox.css";
import "./carousel/carousel.css";
import "./templates";

export * from "./blocks/block";
export * from "./blocks/block-factory";
export * from "./carousel/carousel-widget";
export * from "./inbox/inbox-beside-story";
export * from "./inbox/insight-list";
export * from "./public-names";
export * from "./records";
export * from "./skin-setup";
export * from "./taps";
export * from "./teaser-widget";
