import type { ArrangementLayout } from "#processing";
import { Container } from "./container";

/** What lies between two blocks that stand side by side, in pixels. */
const gap = 3;

/** Blocks below each other, or side by side in equal widths. */
export class Arrangement extends Container<ArrangementLayout> {
  override getHtmlTemplateId() {
    return "layout";
  }

  private get contentEl() {
    return this.frameEl?.querySelector<HTMLElement>(".quorv-layout-block-content");
  }

  override render(el: HTMLElement) {
    super.render(el);
    if (this.contentEl) this.drawBlocks(this.contentEl, this.layoutInstructions.blocks);
  }

  override afterRender() {
    if (this.layoutInstructions.layout !== "horizontal" || !this.contentEl) return;
    const frames = this.contentEl.querySelectorAll<HTMLElement>(":scope > .pstory-block-frame");
    for (const frame of frames) {
      frame.classList.add("quorv-horizontal-block");
      frame.style.width = `calc(${100 / frames.length}% - ${gap}px)`;
    }
  }
}
