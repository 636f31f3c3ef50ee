/** The public face of stories: dialogs, their blocks, and what a family of blocks builds on. */
import "./templates";

export * from "./arrow-keys";
export * from "./block";
export * from "./block-catalog";
export * from "./block-configuration";
export * from "./block-factory";
export * from "./block-life";
export * from "./block-renderer";
export * from "./block-session";
export * from "./contracts";
export * from "./dialog";
export * from "./family";
export * from "./options-block";
export * from "./prepare-layout";
export * from "./public-names";
export * from "./story";
export * from "./story-preview";
export * from "./template-controller";
export * from "./workflow";
