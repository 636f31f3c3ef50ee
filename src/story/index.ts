/** Everything that stories export: dialogs, blocks, and the base for families of blocks. */
import "./templates";

export * from "./arrow-keys";
export * from "./block";
export * from "./block-catalog";
export * from "./block-configuration";
export * from "./block-factory";
export * from "./block-list";
export * from "./block-renderer";
export { BlockSession } from "./block-session";
export * from "./contracts";
export { StoryDialog } from "./dialog";
export * from "./family";
export * from "./options-block";
export * from "./quiz-classes";
export * from "./story";
export type { StoryConfig } from "./story-config";
export * from "./story-preview";
export { TemplateController } from "./template-controller";
export { Workflow } from "./workflow";
