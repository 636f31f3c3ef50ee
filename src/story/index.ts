/** The public face of stories: dialogs, their blocks, and what a family of blocks builds on. */
export * from "./block";
export * from "./block-catalog";
export * from "./block-configuration";
export * from "./block-factory";
export * from "./block-life";
export * from "./block-session";
export * from "./contracts";
export * from "./dialog";
export * from "./family";
export * from "./options-block";
export * from "./prepare-layout";
export * from "./public-names";
export * from "./story";
export * from "./templates";
export * from "./workflow";
