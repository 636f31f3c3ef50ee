/*
 * Draws a list of entities, colours its texts and passes presses on its buttons to the parent as
 * action events. The settings and texts are put together in completeLayout, because the templates
 * read them from the layout. A build setting decides whether the entities also get spoken labels.
 */
import {
  addAltTextToElement,
  ignoreDoubleTaps,
  mergeLayers,
  onPress,
  settings,
  spokenRow,
  texts,
} from "#core";
import { Block, type PreparedLayout } from "#story";
import { findFolder, type ShownPictures, substituteOf } from "../images/picture-settings";
import type { EntityListLayout } from "./processor";

export interface ShownEntityList extends EntityListLayout, PreparedLayout, ShownPictures {
  isEntityListAmountOnBottom?: boolean;
  texts?: { lastModifiedlbl: string; doubleTabButton?: string };
}

const defaultConfig = () => ({
  defaultAssetName: "logo-default",
  defaultAssetDirectory: "logos",
  defaultAssetExtension: settings.read("defaultIconExtension"),
  isEntityListAmountOnBottom: settings.read("isEntityListAmountOnBottom"),
});

/** Entities one under the other, such as subscriptions, each perhaps with a button that opens a page of the app. */
export class EntityList extends Block<ShownEntityList> {
  /** Builds whose lists have separate buttons also have texts for them. */
  private readonly isSeparate = settings.read("separateFigures");
  /**
   * Holds the plain defaults until completeLayout replaces them.
   */
  private config = defaultConfig();

  /** Versions of hosts return their own settings, or only some of them. */
  getEntityListConfigs(): Partial<typeof this.config> {
    return defaultConfig();
  }

  protected override completeLayout(layout: ShownEntityList) {
    // The defaults are a layer of their own, because the other layer may have only some of the
    // settings.
    this.config = mergeLayers(defaultConfig(), this.getEntityListConfigs());
    return {
      texts: {
        lastModifiedlbl: texts.getText("lastPaymentlbl"),
        ...(this.isSeparate && {
          doubleTabButton: texts.getBuildText("accessibilityEntityListDoubleTab"),
        }),
      },
      ...findFolder(layout, this.config),
      isEntityListAmountOnBottom: this.config.isEntityListAmountOnBottom,
    };
  }

  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    this.addThemeClass("headerColor", ".quorv-last-payment, .quorv-label");
    this.addThemeClass("brandColor", ".quorv-value");
    this.addThemeClass("brandColor", ".quorv-button-wrapper .pstory-button", "background");
    if (this.isSeparate) this.labelEntities();
  }

  /** The labels of the first and the last entity say that the list begins and ends there. */
  private labelEntities() {
    if (!this.frameEl) return;
    addAltTextToElement(this.frameEl, texts.getBuildText("accessibilityEntityListTitle"));
    // Only the arrangement with separate buttons has these elements. In the others there is
    // nothing to label.
    const entities = this.find(".quorv-entity-textbox-top-container");
    for (const [i, entity] of entities.entries()) {
      const words = spokenRow(entity);
      // Of three entities, the first begins with the start text, the second has just its words and
      // the third ends with the end text. A single entity counts as the first.
      if (i === 0) entity.ariaLabel = `${texts.getBuildText("accessibilityEntityListStart")}, ${words}`;
      else if (i < entities.length - 1) entity.ariaLabel = words;
      else entity.ariaLabel = `${words}, ${texts.getBuildText("accessibilityEntityListEnd")}`;
    }
  }

  override bindEvents() {
    super.bindEvents();
    for (const button of this.arrowStops) {
      const entity = button.closest<HTMLElement>("[data-entity-index]");
      // The templates write the position in the options on the element around the button, so a
      // button in the entity with index 2 sends options[2] as context.
      const context = this.layoutInstructions.options[Number(entity?.dataset.entityIndex ?? 0)];
      // Made once for each button and not inside the handler, because it must remember the
      // previous tap.
      const runAction = ignoreDoubleTaps(() => {
        const actionId = button.getAttribute("action-id");
        if (actionId) this.parent.notifyEvent(this, "actionEvent", { actionId, context });
      });
      onPress(button, (event) => {
        // This comes before the action and outside the double tap check, so an ignored tap doesn't
        // reach the elements around the button either.
        event.stopPropagation();
        runAction();
      });
    }
    this.watchPictures(() => substituteOf(this.config));
  }

  /**
   * These are also the buttons that bindEvents connects, so a change of this selector changes what
   * can be pressed.
   */
  protected override get arrowStops() {
    return this.find(".quorv-button-wrapper .pstory-button");
  }
}
