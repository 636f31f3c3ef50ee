/*
 * Gathers classes, functions and lookup tables from the neighbouring modules into one object,
 * whose keys are a contract with hosts. Most keys differ from the internal names, so those can be
 * renamed freely, but `Block` and `OptionsBlock` are shorthand: renaming either import would also
 * change its public name.
 */
import { Block } from "./block";
import * as catalog from "./block-catalog";
import { blockConfigObjectMapping, getConfigObject, setConfigObject } from "./block-configuration";
import { blockFactory } from "./block-factory";
import { BlockRenderer } from "./block-renderer";
import { BlockSession } from "./block-session";
import { StoryDialog } from "./dialog";
import { OptionsBlock } from "./options-block";
import { Story } from "./story";
import { StoryPreview } from "./story-preview";
import { TemplateController } from "./template-controller";
import { Workflow } from "./workflow";

/** The names under which hosts find the story room in `Quorvane.story`; the block classes join them there. */
export const storyPublicNames = {
  Block,
  OptionsBlock,
  PBlockCatalog: { blockMapping: catalog.blockMapping },
  PBlockConfigObject: { blockConfigObjectMapping },
  // Called without `new`, which an arrow function rejects. Each call returns a fresh object with
  // the same two functions, so replacing one on a result doesn't affect later callers.
  PBlockConfigObjectManager: () => ({ getConfigObject, setConfigObject }),
  PBlockFactory: blockFactory,
  PBlockMappingUtility: catalog,
  PBlockRenderer: BlockRenderer,
  PBlockSessionManager: BlockSession,
  PCtrlBase: TemplateController,
  PDialog: StoryDialog,
  PStory: Story,
  PStoryPreview: StoryPreview,
  PWorkflowCtx: Workflow,
};
