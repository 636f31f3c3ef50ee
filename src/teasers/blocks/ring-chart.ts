import { Donut, fontSizeInRing, largestText, type Ring, splitCentreText } from "#charts";
import { fill, html, markup } from "#core";
import type { CardBlock } from "../card-context";
import { ChartBlock, markTheme } from "./card-chart";

interface CardSlice {
  value: number;
  category?: unknown;
  label?: string;
  /** True for the chosen slice. If the server sets it, taps choose no other slice. */
  highlight?: boolean;
}

/** What a host may change or register with a ring. Everything else is up to the style sheet. */
interface RingConfig {
  /** The colours of the chosen slice, and those of all others. Slices use them in turn. */
  pieGraphPalette?(): readonly string[];
  pieGrayColors?(): readonly string[];
  pieOptions?: {
    arcs?: { cornerRadius?: { radiusCorner?: number } };
    /** How the first line in the middle is written */
    centerText?: { fontSize?: number | string; fontWeight?: number | string; color?: string };
    /** The amount and the name of the chosen slice are below the ring. */
    showInfoContainer?: boolean;
  };
}

/** The configuration of rings unless a host registers another. */
export const defaultRingConfig = (): RingConfig => ({
  pieGraphPalette: () => [],
  pieGrayColors: () => [],
  pieOptions: {
    arcs: { cornerRadius: { radiusCorner: 0 } },
    centerText: {},
    showInfoContainer: false,
  },
});

/** A ring with its text in the middle. */
class RingChart extends ChartBlock {
  protected readonly ring: Ring = [26, 34];
  protected readonly chosenRing: Ring = [25, 37];
  private readonly config: RingConfig = Object(this.defaultConfig);
  private slices: readonly CardSlice[] = [];
  private donut?: Donut;

  override getHtmlTemplateId() {
    return "pie-chart";
  }

  override render(slot: HTMLElement, block: CardBlock) {
    super.render(slot, block);
    this.slices = (block.slices ?? []) as CardSlice[];
    const container = this.frameEl?.querySelector(".pstory-pie-chart");
    if (!this.frameEl || !container) return;
    markTheme(this.frameEl, "quorv-theme-teaser-pie-chart", "outflowColor", "brandColor");
    this.donut = this.drawRing(container, splitCentreText(block.centerText as string | undefined));
    const chosen = this.slices.findIndex(({ highlight }) => highlight);
    if (chosen >= 0) this.donut.choose(chosen);
    this.showInfo(Math.max(0, chosen));
  }

  private drawRing(container: Element, lines: readonly string[]) {
    const { ring, chosenRing, config, slices } = this;
    const [colors, restingColors] = [config.pieGraphPalette?.() ?? [], config.pieGrayColors?.() ?? []];
    const shown = slices.map(({ value, category }, i) => ({
      value,
      category: String(category ?? ""),
      color: colors[i % colors.length],
      restingColor: restingColors[i % restingColors.length],
    }));
    const options = {
      ...{ width: 128, height: 90, middle: 45, gap: 0, ring, chosenRing },
      cornerRadius: config.pieOptions?.arcs?.cornerRadius?.radiusCorner ?? 0,
      centre: lines.map((text, i) => ({
        className: "quorv-total-txt",
        text,
        offset: `${lines.length > 1 ? 0.9 * i - 0.3 : 0.25}em`,
      })),
    };
    const donut = new Donut(container, shown, options, "", (slice) => {
      if (slices[slice]?.highlight === undefined) this.choose(slice);
    });
    const sizes = lines.map((line) => fontSizeInRing(line, 2 * chosenRing[0]));
    donut.svg.style.setProperty("--quorv-max-text-size", `${Math.min(...sizes, largestText)}px`);
    const { fontSize, fontWeight, color } = config.pieOptions?.centerText ?? {};
    const style = donut.svg.querySelector<SVGElement>(".quorv-total-txt")?.style;
    if (style) Object.assign(style, { fill: color, fontWeight, fontSize: fontSize && `${fontSize}px` });
    return donut;
  }

  /** Style sheets of hosts may show the arrows beside the ring. */
  override bindEvents() {
    for (const [arrow, step] of [["next", 1] as const, ["previous", -1] as const]) {
      this.frameEl?.querySelector(`.pstory-${arrow}-arrow`)?.addEventListener("click", (event) => {
        // A tap on the card itself opens the story.
        event.stopPropagation();
        const { length } = this.slices;
        if (length > 0) this.choose(((this.donut?.chosen ?? 0) + step + length) % length);
      });
    }
  }

  private choose(slice: number) {
    this.donut?.choose(slice);
    this.showInfo(slice);
    this.parent.notifyEvent(this, "setSelectedValue", this.slices[slice]?.category);
  }

  private showInfo(position: number) {
    const info = this.frameEl?.querySelector(".pstory-pie-info");
    const slice = this.slices[position];
    if (!info || !slice || !this.config.pieOptions?.showInfoContainer) return;
    const { label, category } = slice;
    fill(
      info,
      html`
        <div class="pstory-pie-amount"><span>${markup(label)}</span></div>
        <div class="pstory-pie-category"><span>${markup(category)}</span></div>`,
    );
  }
}

class ThinRingChart extends RingChart {
  protected override readonly ring: Ring = [30, 34];
  protected override readonly chosenRing: Ring = [27.5, 34.5];
}

/** The classes by their public names. */
export const ringCharts = {
  PieChartBlock: ThinRingChart,
  PieChartBlockProduct: ThinRingChart,
  NewPieChartBlock: RingChart,
  NewPieChartBlockProduct: RingChart,
};
