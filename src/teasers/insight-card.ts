import {
  append,
  assetPlaces,
  buildNavigation,
  findTemplate,
  followPictures,
  logger,
  markupTemplate,
  quorvane,
  storySettings,
  usualSubstitutes,
  WidgetBase,
} from "#core";
import { drawBlocks } from "./blocks/block-factory";
import { closeGaps, shareOutWidth } from "./card-columns";
import { type CardSettings, createCardContext } from "./card-context";
import type { InsightRecord, TeaserAction } from "./records";
import { getSkinSetup } from "./skin-setup";
import { bindTaps, type TeaserConfig } from "./taps";

/** Shows one insight as a card: its layout draws it, its blocks fill their places, and taps go to the host. */
export class InsightCard extends WidgetBase {
  declare readonly config: TeaserConfig;
  /** The actions of the insight, for the blocks of the card. */
  actionsMap: readonly TeaserAction[] = [];
  private readonly settings = readSettings();

  /** Adds the card at the end of a list. One that can't be drawn is left out, and the list goes on. */
  override start(list: Element) {
    super.start(list);
    const { insight, lang } = this.config;
    if (!insight) return;
    storySettings.setConfig("lang", lang);
    try {
      this.draw(list, insight);
    } catch (error) {
      logger.error(`The card of the insight '${insight.id}' can't be shown: ${error}`);
    }
  }

  /** Hears what blocks of the card report. Only their actions go on to the host. */
  notifyEvent(name: unknown, params?: unknown) {
    const { actionId: action } = Object(params) as { actionId?: TeaserAction };
    if (name === "actionEvent" && action) quorvane.sendWidgetEvent(null, buildNavigation(action));
  }

  private draw(list: Element, insight: InsightRecord) {
    this.actionsMap = insight.actions ?? [];
    const { layout, context, blocks } = createCardContext(insight, this.settings);
    if (!findTemplate(layout)) {
      logger.error(`InsightCard.start() - Couldn't find template: '${layout}'`);
      return;
    }
    const card = append(list, markupTemplate(layout)(context));
    if (!card) return;
    shareOutWidth(card);
    drawBlocks(card, blocks, insight.id, this);
    closeGaps(card);
    this.followPictures(card);
    bindTaps(card, insight, this.config, this);
  }

  private followPictures(card: Element) {
    const { pictures, places } = this.settings;
    const followed = ".quorv-image, .quorv-icon-box, .quorv-transaction-icon, .entity-img";
    followPictures(card.querySelectorAll(followed), ({ dataset: { blockId = "" } }) => {
      const usual = pictures[blockId];
      const file = `${usual?.defaultAssetDirectory}/${usual?.defaultAsset}.${usual?.defaultAssetExtension}`;
      return usualSubstitutes(places.localBaseUrl, usual && file);
    });
  }
}

function readSettings(): CardSettings {
  const skin = getSkinSetup();
  return {
    places: assetPlaces("teaser", quorvane.config),
    pictures: skin.getTeaserAssetsTypes(),
    layoutOptions: skin.getTeaserTemplateConfig(),
    dateFormat: skin.getDateFormat?.(),
  };
}
