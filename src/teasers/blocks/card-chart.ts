import { html, isShown, type MarkupValue } from "#core";
import type { CardBlock } from "../card-context";
import { Block } from "./block";
import type { TeaserBlockClass } from "./block-factory";

/**
 * The class of a chart on cards. Its template writes the frame, and `draw` fills that from the block and the
 * configuration of its type. A chart without data is not drawn.
 */
export const cardChart = (
  templateId: string,
  draw: (frame: HTMLElement, block: CardBlock, config: object) => void,
): TeaserBlockClass =>
  class extends Block {
    override getHtmlTemplateId() {
      return templateId;
    }

    override isEmpty({ series, slices, centerText }: CardBlock) {
      return ![series, slices, centerText].flat(2).some(isShown);
    }

    override render(slot: HTMLElement, block: CardBlock) {
      super.render(slot, block);
      draw(this.frameEl ?? slot, block, Object(this.defaultConfig));
    }
  };

/** The frame of a chart. */
export const chartFrame = (kind: string, className: string | undefined, content: MarkupValue) => html`
  <div class="pstory-block-frame ${kind} ${className}">
    <div class="pstory-block-container"><div class="pstory-block-content">${content}</div></div>
  </div>`;
