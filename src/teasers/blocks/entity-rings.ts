import { defaultAlertThreshold, readShare, SpendingRing } from "#charts";
import { isShown, mergeLayers, readOwn, settings, texts } from "#core";
import type { CardBlock } from "../card-context";
import type { TeaserOption } from "../records";
import { Block } from "./block";

/**
 * An entity of which more than this share was spent is shown as an alert. One setting of projects applies to stories
 * and cards.
 */
function readAlertThreshold() {
  const { configOptions } = Object(readOwn(settings.getConfig("entitySelector"), "icons"));
  return Number(readOwn(configOptions, "alertThreshold") ?? defaultAlertThreshold);
}

const defaultConfig = {
  /** The middle of a ring and its radius, in the units of its drawing */
  selectedIndicatorSize: 20,
  selectedIndicatorRadius: 18.5,
  indicatorFillDirectionAntiClockWise: false,
  useAnimationsInPrecentage: true,
  /** How many entities get a ring */
  entitiesToDisplay: 3,
  entityDirectionRtl: false,
};

/** Draws rings around the entities in the layout of the card, such as budgets. */
export class EntityRings extends Block {
  /** Classes of hosts return their own settings, or only some of them. */
  getEntitySelectorConfigs(): object {
    return { ...defaultConfig };
  }

  override getHtmlTemplateId() {
    return "entitySelector";
  }

  override isEmpty({ options }: CardBlock) {
    return !isShown(options);
  }

  override afterRender(el: HTMLElement, { options = [] }: CardBlock) {
    const config = mergeLayers<typeof defaultConfig & { alertThreshold: number }>(
      null,
      defaultConfig,
      { alertThreshold: readAlertThreshold() },
      this.getEntitySelectorConfigs(),
    );
    el.classList.toggle("quorv-rtl", config.entityDirectionRtl);
    const ringOptions = {
      className: "quorv-entity-indicator",
      centre: config.selectedIndicatorSize,
      radius: config.selectedIndicatorRadius,
      isStatic: !config.useAnimationsInPrecentage,
    };
    for (const [i, entity] of el.querySelectorAll(".quorv-entity-selector-item").entries()) {
      const option = options[i];
      const icon = entity.querySelector(".quorv-entity");
      if (!option || !icon) continue;
      entity.ariaLabel = describeEntity(option, i, options.length);
      const share = readShare(option.spendingPercentage);
      icon.classList.toggle("quorv-above-threshold", share > config.alertThreshold);
      icon.parentElement?.classList.toggle(
        "quorv-anti-clockwise",
        config.indicatorFillDirectionAntiClockWise,
      );
      if (i < config.entitiesToDisplay) new SpendingRing(icon, share, ringOptions).animate();
    }
    const links = el.parentElement?.querySelector(".pstory-block-buttons .pstory-block-content");
    if (links?.childElementCount === 0) links.parentElement?.classList.add("quorv-hide");
    const button = el.closest(".quorv-teaser-template")?.querySelector(".quorv-teaser-config-buttons");
    if (button) button.ariaLabel = texts.getText("accessibilityESSettingsButton");
  }
}

function describeEntity({ budgetCategoryName, text, text2 }: TeaserOption, index: number, count: number) {
  const [button, outOf] = [
    texts.getText("accessibilityESButtonTxt"),
    texts.getText("accessibilityESOutOfTxt"),
  ];
  const position = `${button} ${index + 1} ${outOf} ${count}`;
  return [budgetCategoryName, text, text2, position].filter(Boolean).join(", ");
}
