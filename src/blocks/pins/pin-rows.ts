import { isChartMirrored, NameRow, pinLengths, setPinLengths } from "#charts";
import { settings, storySettings } from "#core";
import { Block } from "#story";
import type { ShownPins } from "./templates";
import type { PinVersion } from "./versions";

/** A few amounts with their dates, each with a bar as long as its share of the largest. The first is the newest. */
export class PinRows extends Block<ShownPins, PinVersion> {
  protected override readonly chartType = "pin-graph";

  /** The project may make horizontal pins vertical. */
  private get isVertical() {
    const isHorizontal = () => settings.readOr("pinChartConfigs", { isHorizontal: true }).isHorizontal;
    return this.version.isVertical || !isHorizontal();
  }

  override getHtmlTemplateId() {
    const { template, isVertical } = this.version;
    return this.isVertical && !isVertical ? "pure-pinGraph-chart-pcv3" : template;
  }

  protected override completeLayout({ mode }: ShownPins) {
    const kinds = [
      String(mode).toLowerCase() === "out" && "quorv-negative",
      isChartMirrored() && "pstory-pinGraph-chart-rtl",
    ];
    return { kind: kinds.filter(Boolean).join(" ") };
  }

  /** A chart without amounts shows nothing. */
  override render(el: HTMLElement) {
    const { series, categories } = this.layoutInstructions;
    if (series.length > 0) super.render(el);
    if (!this.frameEl) return;
    const { maxWidthBarPercent } = this.story.skin.getHorizontalPinGraphChartOptions();
    const lengths = pinLengths(
      series.map(({ value }) => value),
      maxWidthBarPercent,
    );
    setPinLengths(this.frameEl, lengths, this.isVertical ? "height" : "width");
    const [row] = this.find(".quorv-pinGraph-rows-container");
    const [dates, names] = [this.find(".quorv-date-txt"), categories.map((name) => String(name ?? ""))];
    // The first is the newest, on the side where reading begins.
    if (row && storySettings.isRtl()) new NameRow(row, dates.reverse(), names.reverse(), names.length - 1);
    else if (row) new NameRow(row, dates, names, 0);
    this.setThemeClasses();
  }

  protected setThemeClasses() {
    const { kind } = this.layoutInstructions;
    const [first, others] = [":first-child", ":not(:first-child)"].map((row) => `.quorv-pinGraph-raw${row}`);
    const flow = kind.includes("quorv-negative") ? "outflowColor" : "inflowColor";
    this.addThemeClass(flow, `${first} .quorv-pinGraph-bar`, "background");
    this.addThemeClass("pickerColor", `${first} .quorv-date-txt`);
    this.addThemeClass("pickerColor", `${others} .quorv-date-txt`, "color-sixty-opacity");
    this.addThemeClass("headerColor", ".quorv-pinGraph-amount");
  }

  /** Starts the animations: bars grow, then the amounts appear. */
  protected override startAnimation() {
    const pins = this.frameEl?.querySelector(".quorv-pinGraph-container");
    pins?.classList.add("quorv-do-bar-animation", "quorv-do-amount-animation");
  }

  /** From the first row the left arrow key leads back to the content. */
  protected override get arrowStops() {
    return this.find(".pstory-block-content, .quorv-pinGraph-raw");
  }
}
