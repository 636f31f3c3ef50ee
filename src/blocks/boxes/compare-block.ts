import type { CompareLayout } from "#processing";
import { Block } from "#story";

/** Two or more series against each other, each with a bar as long as its value. */
export class CompareBlock extends Block<CompareLayout> {
  override getHtmlTemplateId() {
    return "compare-block";
  }

  override afterRender() {
    // The first series stays even when its amount can't be worked out.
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

/** How much of the width a bar has, in per cent. All but the largest end before the edge, and none is too short to see. */
function barShare(value: number, largest: number) {
  if (value === largest) return 100;
  if (!value) return 1;
  const share = (value / largest) * 94;
  return Math.round(share > 5 ? share : share + 5);
}
