import { createSkinController, type SkinController, storySettings } from "#core";
import { type BlockLayout, StoryProcessor } from "#processing";
import type { BlockHost, BlockNotification } from "./block";
import { BlockList } from "./block-list";
import type { StoryContext, StorySkin } from "./contracts";
import { TemplateController } from "./template-controller";

/** Draws blocks whose layout data is there already, without a story around them. Their choices go to the caller. */
export class BlockRenderer extends TemplateController implements BlockHost, StoryContext {
  layoutInstructions: readonly BlockLayout[] = [];
  room = { width: 0, height: 0 };
  private list?: BlockList;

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
    this.list?.end();
    this.layoutInstructions = layoutInstructions;
    this.room = { width: el.clientWidth, height: el.clientHeight };
    el.replaceChildren();
    this.list = new BlockList(this, this);
    for (const layout of layoutInstructions) this.list.add(layout);
    this.list.draw(el);
  }

  notifyEvent(...notification: BlockNotification) {
    this.parent.notifyEvent(...notification);
  }

  getAction(actionId: string, context?: unknown) {
    return StoryProcessor.getInstance().getAction({ actionId, context });
  }
}
