import { hostTheme, html, isShown, type MarkupValue, type ThemeColors } from "#core";
import type { CardBlock } from "../card-context";
import { Block } from "./block";
import type { TeaserBlockClass } from "./block-factory";

/** A chart without data is not drawn. */
export class ChartBlock extends Block {
  override isEmpty({ series, slices, centerText }: CardBlock) {
    return ![series, slices, centerText].flat(2).some(isShown);
  }
}

/**
 * The class of a chart on cards. Its template draws the frame, and `draw` fills it with the data of the block and the
 * configuration of its type.
 */
export const cardChart = (
  templateId: string,
  draw: (frame: HTMLElement, block: CardBlock, config: object, chart: Block) => void,
): TeaserBlockClass =>
  class extends ChartBlock {
    override getHtmlTemplateId() {
      return templateId;
    }

    override render(slot: HTMLElement, block: CardBlock) {
      super.render(slot, block);
      draw(this.frameEl ?? slot, block, Object(this.defaultConfig), this);
    }
  };

/** Adds the class for the colours of a host's theme, if the theme has one of these colours. */
export function markTheme(chart: Element, themeClass: string, ...colors: (keyof ThemeColors)[]) {
  if (colors.some((color) => hostTheme()[color])) chart.classList.add(themeClass);
}

/** The frame of a chart. */
export const chartFrame = (kind: string, className: string | undefined, content: MarkupValue) => html`
  <div class="pstory-block-frame ${kind} ${className}">
    <div class="pstory-block-container"><div class="pstory-block-content">${content}</div></div>
  </div>`;
