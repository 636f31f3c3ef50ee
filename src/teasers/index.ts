/** Teasers show insights as cards. These are the parts that other folders use. */
import "./templates";

export * from "./blocks/block";
export * from "./blocks/block-factory";
export * from "./blocks/card-chart";
export { ColumnChart } from "./blocks/column-chart";
export { EntityRings } from "./blocks/entity-rings";
export { svgCharts } from "./blocks/svg-charts";
export { CarouselEngine } from "./carousel/carousel-engine";
export * from "./carousel/insight-carousel";
export * from "./inbox/inbox-beside-story";
export * from "./inbox/insight-list";
export * from "./insight-card";
export * from "./records";
export * from "./skin-setup";
export * from "./taps";
