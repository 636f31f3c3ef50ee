import { readShare, SpendingRing } from "#charts";
import { append, fill, html, onceInView } from "#core";
import { EntitySelector } from "./entity-selector";
import { line } from "./selector-templates";

/** Round icons in a row, each with a gauge of what was spent. The texts of the one in the middle are below them. */
export class EntityIcons extends EntitySelector {
  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    const icons = this.find(".pstory-entity-icon");
    for (const [i, icon] of icons.entries()) {
      const grow = this.drawGauge(icon, readShare(this.layoutInstructions.options[i]?.spendingPercentage));
      onceInView(icon, 1, this.signal, () => {
        grow?.();
        icon.classList.add("quorv-fill-over");
      });
    }
  }

  /** The gauge around or under an icon. Versions of hosts may have another, or none. */
  getPercentageShape() {
    return this.version.gauge;
  }

  /** Draws the gauge, and returns a function that starts its animation. */
  private drawGauge(icon: HTMLElement, share: number) {
    const { configOptions: options } = this.config;
    const isStatic = !options.useAnimationsInPrecentage;
    icon.classList.toggle("quorv-above-threshold", share > options.alertThreshold);
    icon.parentElement?.classList.toggle("quorv-anti-clockwise", options.indicatorFillDirectionAntiClockWise);
    const shape = this.getPercentageShape();
    if (shape === "circle") {
      const { selectedIndicatorSize: centre, selectedIndicatorRadius: radius } = options;
      const ring = new SpendingRing(icon, share, {
        className: "pstory-entity-icon-indicator",
        centre,
        radius,
        isStatic,
      });
      return () => ring.animate();
    }
    if (shape !== "rectangle") return undefined;
    const track = append(
      icon,
      html`<div class="pstory-entity-icon-indicator"><div class="quorv-partial-rectangle"></div></div>`,
    );
    const bar = track?.firstElementChild as HTMLElement | null;
    bar?.style.setProperty("width", `${share * 100}%`);
    return () => bar?.classList.toggle("quorv-animate", !isStatic);
  }

  override getAccessibilityEntityText(index: number) {
    const { text = "", text2 = "" } = this.layoutInstructions.options[index] ?? {};
    return `${text} ${text2}`;
  }

  protected override showEntity(index: number) {
    const details = this.frameEl?.querySelector(".pstory-entity-details");
    const { text, text2 } = this.layoutInstructions.options[index] ?? {};
    if (details) {
      // Screen readers already read this at the icon.
      details.ariaHidden = "true";
      fill(details, html`${line("entity-text", text)}${line("entity-text2", text2)}`);
    }
    super.showEntity(index);
  }
}
