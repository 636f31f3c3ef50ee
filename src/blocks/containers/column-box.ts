import { append, contentSize, ResizeDetector } from "#core";
import type { ColumnBoxLayout } from "#processing";
import { Container } from "./container";

/** The full width, in the unit of column widths. */
const totalWidth = 12;

/** Blocks in columns. */
export class ColumnBox extends Container<ColumnBoxLayout> {
  override getHtmlTemplateId() {
    return "hbox";
  }

  override render(el: HTMLElement) {
    super.render(el);
    const content = this.frameEl?.querySelector<HTMLElement>(".quorv-hbox-block-content");
    if (!content) return;
    const { layoutInstructions, story } = this;
    append(content, story.getTemplate("#pstory-block-hbox-columns")(layoutInstructions));
    const columns = content.querySelectorAll<HTMLElement>(".pstory-hbox-blocks-container");
    // Some blocks, such as charts, measure their column when they are drawn.
    this.setColumnWidths();
    for (const [i, column] of columns.entries()) {
      this.drawBlocks(column, layoutInstructions.columns[i]?.blocks ?? []);
    }
  }

  /** The columns of boxes inside this one get shares of its width too. Stories depend on that. */
  override afterRender() {
    this.setColumnWidths();
    if (this.frameEl) new ResizeDetector(this.frameEl, () => this.setColumnWidths(), this.signal);
  }

  private setColumnWidths() {
    const around = this.frameEl?.parentElement;
    if (!around) return;
    const { width } = contentSize(around);
    for (const column of this.find(".pstory-hbox-column-frame")) {
      const part = Number(column.dataset.width);
      if (!Number.isNaN(part)) column.style.width = `${Math.floor((part / totalWidth) * width)}px`;
    }
  }
}
