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
      const share = barShare(values[i] ?? 0, largest);
      if (share === 100) bar.classList.add("quorv-compare-bar-max-width");
      else bar.style.width = `${share}%`;
    }
    if (values.length !== 1) return;
    const column = this.frameEl?.closest(".pstory-hbox-column-frame.quorv-right-separator");
    column?.classList.add("quorv-single-compare");
  }
}

/** The width of a bar, in per cent. Only the largest reaches the edge, and all are long enough to be seen. */
function barShare(value: number, largest: number) {
  if (!value) return 1;
  if (value === largest) return 100;
  const share = (value / largest) * 94;
  // Small bars are widened, but never beyond those of larger values.
  return Math.round(Math.max(share, Math.min(share + 5, 10)));
}
