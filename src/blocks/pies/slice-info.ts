import { fill, html, type MarkupValue, markup, spokenText, texts } from "#core";
import type { SliceLayout } from "./processor";
import type { InfoPart } from "./versions";

/** Stories that name slices by the column "category" have only its value. */
export const sliceName = ({ category, categoryId }: SliceLayout) => String(category ?? categoryId ?? "");

/** One formatted amount: its spoken form, then the parts of the figure. Without it the label has to be read as markup. */
const amountAlone = /^<(\w+)[^<>]* aria-label='([^'<>&]*)'>(?:[^<]*<(\w+)[^<>]*>[^<]*<\/\3>)*<\/\1>$/;

/** A label as it is read aloud, with amounts in their spoken form. */
export function spokenLabel(label: unknown) {
  const written = String(label ?? "");
  if (!/[<&]/.test(written)) return written;
  const amount = amountAlone.exec(written)?.[2];
  if (amount) return amount;
  const text = document.createElement("span");
  fill(text, markup(label));
  return spokenText(text);
}

const part = (kind: string, content: MarkupValue) => html`
  <div class="pstory-pie-${kind} quorv-accessibility-no-read" aria-hidden="true"><span>${content}</span></div>`;

/** The info row of a slice. Screen readers read it as one text. */
export function sliceInfo(slice: SliceLayout, parts: readonly InfoPart[], total: readonly string[]) {
  const [title, amount] = total;
  const drawn: Record<InfoPart, () => MarkupValue> = {
    category: () => part("category", sliceName(slice)),
    amount: () => part("amount", markup(slice.label)),
    total: () => title && amount && part("total-text", [markup(title), " ", markup(amount)]),
  };
  return html`
    <span class="quorv-accessibility-read">${sliceName(slice)}, ${spokenLabel(slice.label)}</span>
    ${parts.map((name) => drawn[name]())}`;
}

export const describeSlice = (slice: SliceLayout) =>
  `${sliceName(slice)}, ${texts.getText("lblPieAmount")} ${spokenLabel(slice.label)}`;

/** The label of an arrow: the chosen slice, and the one that the arrow leads to. */
export function describeArrow(isNext: boolean, chosen: string, neighbour: string) {
  return [
    `${texts.getText("lblPieCurrentCategory")} ${chosen}`,
    `${texts.getText(isNext ? "lblPieNextCategory" : "lblPiePreviousCategory")} ${neighbour}`,
    texts.getText(isNext ? "accessibilityNextCategory" : "accessibilityPreviousCategory"),
  ].join(", ");
}
