import {
  append,
  assetUrls,
  buildNavigation,
  defaultSubstitutes,
  findTemplate,
  logger,
  markupTemplate,
  quorvane,
  WidgetBase,
  watchPictures,
} from "#core";
import { SlotBlocks } from "./blocks/slot-blocks";
import { hideEmptyParts, setColumnWidths } from "./card-columns";
import type { CardSettings } from "./card-context";
import { createCardContext } from "./create-card-context";
import type { InsightRecord, TeaserAction } from "./records";
import { getSkinSetup } from "./skin-setup";
import { bindTaps, type TeaserConfig } from "./taps";

/**
 * Shows one insight as a card: the layout draws its markup, blocks draw into the slots of that, and taps are sent to
 * the host. A list starts all of its cards, then prepares the blocks of all, then draws them. So the browser lays out
 * the page only once for all blocks that measure their slots.
 */
export class InsightCard extends WidgetBase {
  declare readonly config: TeaserConfig;
  /** The actions of the insight, for the blocks of the card. */
  actionsMap: readonly TeaserAction[] = [];
  private readonly settings = readSettings();
  private card?: HTMLElement;
  private blocks?: SlotBlocks;

  /** Adds the card at the end of a list. One that can't be drawn is left out. */
  override start(list: Element) {
    super.start(list);
    const { insight } = this.config;
    if (!insight) return;
    this.attempt(() => this.addCard(list, insight));
  }

  /** Called by the blocks of the card. Only their actions are passed on to the host. */
  notifyEvent(name: unknown, params?: unknown) {
    const { actionId: action } = Object(params) as { actionId?: TeaserAction };
    if (name !== "actionEvent" || !action) return;
    quorvane.sendWidgetEvent(null, buildNavigation(action));
    this.config.onAnswer?.();
  }

  prepareBlocks() {
    this.blocks?.prepare();
  }

  /** Draws the blocks and binds the taps. The slots of blocks without data are already hidden. */
  drawBlocks() {
    const { card, blocks, config } = this;
    const { insight } = config;
    if (!card || !blocks || !insight) return;
    this.attempt(() => {
      blocks.draw();
      // A block may have failed or drawn nothing.
      const filled = blocks.slots.filter((slot) => slot.hasChildNodes());
      if (filled.length < blocks.slots.length) hideEmptyParts(card, filled);
      this.watchPictures(card);
      bindTaps(card, insight, config, this);
    });
  }

  private attempt(step: () => void) {
    try {
      step();
    } catch (error) {
      logger.error(`The card of the insight '${this.config.insight?.id}' can't be shown: ${error}`);
    }
  }

  private addCard(list: Element, insight: InsightRecord) {
    this.actionsMap = insight.actions ?? [];
    const { layout, context, blocks } = createCardContext(insight, this.settings);
    if (!findTemplate(layout)) {
      logger.error(`InsightCard.start() - Couldn't find template: '${layout}'`);
      return;
    }
    const card = append(list, markupTemplate(layout)(context));
    if (!card) return;
    setColumnWidths(card);
    this.card = card;
    this.blocks = new SlotBlocks(card, blocks, insight.id, this);
    hideEmptyParts(card, this.blocks.slots);
  }

  private watchPictures(card: Element) {
    const { pictures, urls } = this.settings;
    const followed = ".quorv-image, .quorv-icon-box, .quorv-transaction-icon, .entity-img";
    watchPictures(card.querySelectorAll(followed), ({ dataset: { blockId = "" } }) => {
      const defaultPicture = pictures[blockId];
      const file = `${defaultPicture?.defaultAssetDirectory}/${defaultPicture?.defaultAsset}.${defaultPicture?.defaultAssetExtension}`;
      return defaultSubstitutes(urls.localBaseUrl, defaultPicture && file);
    });
  }
}

function readSettings(): CardSettings {
  const skin = getSkinSetup();
  return {
    urls: assetUrls("teaser"),
    pictures: skin.getTeaserAssetsTypes(),
    layoutOptions: skin.getTeaserTemplateConfig(),
    dateFormat: skin.getDateFormat?.(),
  };
}
