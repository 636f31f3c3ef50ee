/*
 * Draws a set of blocks into one element and serves as both their host and their story context.
 * The constructor has the skin register its classes with the shared block factory, which must
 * happen before any block is created. Each `renderBlocks` call then replaces the previous set, and
 * notifications from the blocks pass through to `parent`.
 */
import { createSkinController, logger, type SkinController, storySettings } from "#core";
import { type BlockLayout, StoryProcessor } from "#processing";
import type { BlockHost, BlockNotification } from "./block";
import { BlockList } from "./block-list";
import type { StoryContext, StorySkin } from "./contracts";
import { TemplateController } from "./template-controller";

/** Values that blocks need. In a story, the processors set them. */
const emptyLayout = {
  text: "",
  url: "",
  date: "",
  options: [],
  categories: [],
  series: [],
  seriesLabels: [],
  seriesValues: [],
};

/** Fills missing layout data with empty values. */
const completeLayout = (layout: BlockLayout): BlockLayout => ({
  ...emptyLayout,
  ...Object.fromEntries(Object.entries(layout).filter(([, value]) => value != null)),
  type: layout.type,
});

/** Draws blocks without a story, from complete layout data. The choices of the customer go to `parent`. */
export class BlockRenderer extends TemplateController implements BlockHost, StoryContext {
  layoutInstructions: readonly BlockLayout[] = [];
  size = { width: 0, height: 0 };
  private lists: BlockList[] = [];

  constructor(
    readonly parent: Pick<BlockHost, "notifyEvent">,
    public uxCtrl = createSkinController() as SkinController & StorySkin,
  ) {
    super();
    // Comes before `registerBlocks`, so that a skin can already read the story while it registers
    // its classes.
    uxCtrl.setStory?.(this);
    uxCtrl.registerBlocks();
  }

  get skin() {
    return this.uxCtrl;
  }

  get lang() {
    return storySettings.getConfig("lang");
  }

  get model() {
    return StoryProcessor.getInstance().getModel();
  }

  renderBlocks(el: HTMLElement, layoutInstructions: readonly BlockLayout[]) {
    // Ending a list doesn't remove its elements; `replaceChildren` below does that.
    for (const list of this.lists) list.end();
    this.layoutInstructions = layoutInstructions;
    // Set before the blocks are created, because they receive this object as their story.
    this.size = { width: el.clientWidth, height: el.clientHeight };
    el.replaceChildren();
    this.lists = layoutInstructions.filter(Boolean).map((layout) => {
      const list = new BlockList(this, this);
      try {
        // Null and undefined become the empty defaults, but 0 and false stay: `{ text: null,
        // value: 0 }` gets `text: ""` and keeps `value: 0`.
        list.add(completeLayout(layout));
        list.draw(el);
      } catch (failure) {
        // `BlockList` logs ordinary failures itself but throws a `ScriptError` again. Since each
        // layout has its own list, such an error costs only this block.
        logger.error(`A block of type '${layout.type}' can't be shown: ${failure}`);
      }
      return list;
    });
  }

  notifyEvent(...notification: BlockNotification) {
    this.parent.notifyEvent(...notification);
  }

  getAction(actionId: string, context?: unknown) {
    return StoryProcessor.getInstance().getAction({ actionId, context });
  }
}
