import { createSkinController, type SkinController, storySettings } from "#core";
import { type BlockLayout, StoryProcessor } from "#processing";
import { createBlock, drawBlock } from "./block-life";
import type { BlockHost, BlockNotification, StoryContext, StorySkin } from "./contracts";
import { TemplateController } from "./template-controller";

/** Draws blocks whose layout data is there already, without a story around them. Whoever asks for them hears them. */
export class BlockRenderer extends TemplateController implements BlockHost, StoryContext {
  layoutInstructions: readonly BlockLayout[] = [];

  constructor(
    readonly parent: Pick<BlockHost, "notifyEvent">,
    readonly uxCtrl = createSkinController() as SkinController & StorySkin,
  ) {
    super();
    uxCtrl.registerBlocks();
  }

  get lang() {
    return storySettings.getConfig("lang");
  }

  get model() {
    return StoryProcessor.getInstance().getModel();
  }

  renderBlocks(el: HTMLElement, layoutInstructions: readonly BlockLayout[]) {
    this.layoutInstructions = layoutInstructions;
    el.replaceChildren();
    for (const layout of layoutInstructions) drawBlock(createBlock(this, layout, this), el);
  }

  notifyEvent(...notification: BlockNotification) {
    this.parent.notifyEvent(...notification);
  }

  getAction(actionId: string, context?: unknown) {
    return StoryProcessor.getInstance().getAction({ actionId, context });
  }
}
