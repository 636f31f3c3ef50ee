import { Block } from "./block";
import * as catalog from "./block-catalog";
import { blockConfigObjectMapping, getConfigObject, setConfigObject } from "./block-configuration";
import { blockFactory } from "./block-factory";
import { PBlockRenderer } from "./block-renderer";
import { BlockSession } from "./block-session";
import { StoryDialog } from "./dialog";
import { OptionsBlock } from "./options-block";
import { PStory } from "./story";
import { PStoryPreview } from "./story-preview";
import { PCtrlBase } from "./template-controller";
import { Workflow } from "./workflow";

/** The names under which hosts find the story room in `Quorvane.story`; the block classes join them there. */
export const storyPublicNames = {
  Block,
  OptionsBlock,
  PBlockCatalog: { blockMapping: catalog.blockMapping },
  PBlockConfigObject: { blockConfigObjectMapping },
  PBlockConfigObjectManager: () => ({ getConfigObject, setConfigObject }),
  PBlockFactory: blockFactory,
  PBlockMappingUtility: catalog,
  PBlockRenderer,
  PBlockSessionManager: BlockSession,
  PCtrlBase,
  PDialog: StoryDialog,
  PStory,
  PStoryPreview,
  PWorkflowCtx: Workflow,
};
