import { html, isPlainMap, type PlainMap } from "#core";
import { contentFrame, OptionsBlock } from "#story";

interface Entry {
  id?: string;
  event?: string;
  txt?: string;
}

const entry = ({ id, event, txt }: Entry) => html`
  <div class="pstory-selectOne-wrapper">
    <span class="pstory-selectOne" pstory-id="${id}" pstory-event="${event}">${txt}</span>
    <input type="button" class="pstory-button pstory-selectOne-icon" pstory-id="${id}" pstory-event="${event}">
  </div>`;

/** The entries are in the record itself or in a list inside it. */
export const selectOne = (record: PlainMap) =>
  contentFrame("selectOne", "", Object.values(record).flat().filter(isPlainMap).map(entry));

/** A list of words, each with a button to choose it. */
export class SelectOneBlock extends OptionsBlock {
  override getHtmlTemplateId() {
    return "selectOne";
  }

  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    for (const button of this.optionElements)
      button.ariaLabel = button.previousElementSibling?.textContent ?? "";
  }
}
