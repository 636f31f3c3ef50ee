import { Block } from "#story";
import type { CompareLayout } from "./processor";

/** Compares two or more series, each with a bar as long as its value. */
export class CompareBlock extends Block<CompareLayout> {
  override getHtmlTemplateId() {
    return "compare-block";
  }

  override afterRender() {
    // The first series is shown even if its amount can't be calculated.
    const values = this.layoutInstructions.seriesValues.map((value) => value || 0);
    const largest = Math.max(...values);
    const bars = this.find(".quorv-compare-bar-wrapper");
    for (const [i, bar] of bars.entries()) {
      const value = values[i] ?? 0;
      if (value && value === largest) bar.classList.add("quorv-compare-bar-max-width");
      // Small bars can still be seen, and told from 0.
      else bar.style.width = `${value ? Math.max(2, Math.round((100 * value) / largest)) : 1}%`;
    }
    if (values.length !== 1) return;
    const column = this.frameEl?.closest(".pstory-hbox-column-frame.quorv-right-separator");
    column?.classList.add("quorv-single-compare");
  }
}
