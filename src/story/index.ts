/** The public face of stories: dialogs, their blocks, and what a family of blocks builds on. */
import "./templates";

export * from "./arrow-keys";
export * from "./block";
export * from "./block-catalog";
export * from "./block-configuration";
export * from "./block-factory";
export * from "./block-life";
export * from "./block-renderer";
export * from "./contracts";
export * from "./family";
export * from "./options-block";
export * from "./public-names";
export * from "./story";
export * from "./story-preview";
