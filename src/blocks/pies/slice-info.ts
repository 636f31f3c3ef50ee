import { fill, html, type MarkupValue, markup, spokenText, texts } from "#core";
import type { SliceLayout } from "#processing";
import type { InfoPart } from "./versions";

/** Stories that name slices by the column "category" have only its value. */
export const nameOf = ({ category, categoryId }: SliceLayout) => String(category ?? categoryId ?? "");

/** A label as it is read aloud, with amounts in their spoken form. */
export function speak(label: unknown) {
  if (typeof label === "string" && !/[<&]/.test(label)) return label;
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
    category: () => part("category", nameOf(slice)),
    amount: () => part("amount", markup(slice.label)),
    total: () => title && amount && part("total-text", [markup(title), " ", markup(amount)]),
  };
  return html`
    <span class="quorv-accessibility-read">${nameOf(slice)}, ${speak(slice.label)}</span>
    ${parts.map((name) => drawn[name]())}`;
}

export const describeSlice = (slice: SliceLayout) =>
  `${nameOf(slice)}, ${texts.getText("lblPieAmount")} ${speak(slice.label)}`;

/** The label of an arrow: the chosen slice, and the one that the arrow leads to. */
export function describeArrow(isNext: boolean, chosen: string, neighbour: string) {
  return [
    `${texts.getText("lblPieCurrentCategory")} ${chosen}`,
    `${texts.getText(isNext ? "lblPieNextCategory" : "lblPiePreviousCategory")} ${neighbour}`,
    texts.getText(isNext ? "accessibilityNextCategory" : "accessibilityPreviousCategory"),
  ].join(", ");
}
