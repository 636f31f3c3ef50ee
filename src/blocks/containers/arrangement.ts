import { Container } from "./container";
import type { ArrangementLayout } from "./processor";

/** The width of one of several blocks side by side, with 3 pixels between them. */
const shareOf = (count: number) => `calc(${100 / count}% - 3px)`;

/** Blocks below each other, or side by side in equal widths. */
export class Arrangement extends Container<ArrangementLayout> {
  override getHtmlTemplateId() {
    return "layout";
  }

  override render(el: HTMLElement) {
    super.render(el);
    const content = this.frameEl?.querySelector<HTMLElement>(".quorv-layout-block-content");
    if (!content) return;
    const { layout, blocks } = this.layoutInstructions;
    const isHorizontal = layout === "horizontal";
    // Blocks must have their width before they are drawn: charts depend on it.
    if (isHorizontal) content.style.setProperty("--quorv-share", shareOf(blocks.length));
    this.drawBlocks(content, blocks);
    if (!isHorizontal) return;
    const frames = content.querySelectorAll(":scope > .pstory-block-frame");
    content.style.setProperty("--quorv-share", shareOf(frames.length));
    for (const frame of frames) frame.classList.add("quorv-horizontal-block");
  }

  override afterRender() {}
}
