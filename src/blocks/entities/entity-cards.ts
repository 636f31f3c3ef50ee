/*
 * Draws the spending bar of each card and animates it when its card comes into view. Bars and
 * options are matched by position, so both must have the same order.
 */
import { readShare } from "#charts";
import { addThemeClass } from "#core";
import { EntitySelector } from "./entity-selector";

/** Cards in a row, one in view, with a bar that shows how much was spent. */
export class EntityCards extends EntitySelector {
  override afterRender(el: HTMLElement) {
    // This already shows the entity in view, so its bar can get the animation class before the
    // loop sets its share.
    super.afterRender(el);
    const { showIconProgressBar, alertThreshold, ...options } = this.config.configOptions;
    for (const [i, bar] of this.bars.entries()) {
      const { spendingPercentage } = this.layoutInstructions.options[i] ?? {};
      const gauge = bar.parentElement;
      // A percentage of 0 keeps its gauge. Only a missing or empty one hides it.
      if (gauge) gauge.hidden = !showIconProgressBar || (spendingPercentage ?? "") === "";
      const share = readShare(spendingPercentage);
      const isAlert = share > alertThreshold;
      bar.closest(".quorv-item")?.classList.toggle("quorv-above-threshold", isAlert);
      bar.style.setProperty("--quorv-share", String(share));
      bar.style.background =
        (isAlert ? options.spendingPercentageAlertFillColor : options.spendingPercentageFillColor) ?? "";
      if (gauge) gauge.style.background = options.spendingPercentageColor ?? "";
      addThemeClass([bar], isAlert ? "alertColor" : "pickerColor", "background");
      // While the class is still there, adding it again would not restart the animation.
      bar.addEventListener("animationend", () => bar.classList.remove("quorv-animate"));
    }
  }

  private get bars() {
    return this.find(".spending-percentage-filler");
  }

  protected override showEntity(index: number) {
    super.showEntity(index);
    if (this.config.configOptions.useAnimationsInPrecentage) this.bars[index]?.classList.add("quorv-animate");
  }
}
