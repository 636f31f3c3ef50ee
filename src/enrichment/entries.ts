import { onPress, putFocus } from "#core";
import type { TransactionRow } from "#processing";
import { prepareCategories } from "./category-list";
import type { Changes } from "./changes";
import { findPart, findParts, say, textOf } from "./parts";

const longestTag = 24;

/** Punctuation, but for ` and ~. Letters of all languages, digits and blanks are fine. */
const forbiddenInTags = /[!-/:-@[-_{-}]/;

const isChecked = ({ classList }: Element) => classList.contains("quorv-checked");

/**
 * What the customer can enter in the editor: a category, a tag, and whether they are for all payments to the merchant.
 * `read` gives what differs from the transaction as it is.
 */
export function prepareEntries(editor: HTMLElement, { txCategoryId, txTag }: TransactionRow) {
  const input = findPart(editor, ".quorv-tag-user-input");
  const boxes = findParts(editor, ".quorv-checkbox");
  const formerTag = String(txTag ?? "");

  /** A tag that can't be saved is no change. */
  const read = (): Changes => {
    const changes: Changes = {};
    const isForAll = (kind: string) => isChecked(findPart(editor, `.pstory-apply-all-${kind}-checkbox`));
    const { id } = findPart(editor, ".quorv-category-container.quorv-selected");
    if (id && id !== String(txCategoryId)) {
      const name = textOf(findPart(editor, ".quorv-drop-down-category-name"));
      changes.category = { id, name, isForAll: isForAll("category") };
    }
    const text = input.value.trim();
    if (text !== formerTag && !forbiddenInTags.test(text)) {
      changes.tag = { text: text || null, isForAll: isForAll("tag") };
    }
    return changes;
  };

  /** Shows what follows from the entries. */
  const update = () => {
    const mark = (selector: string, state: string, isOn: boolean) => {
      for (const part of findParts(editor, selector)) part.classList.toggle(state, isOn);
    };
    const { category, tag } = read();
    mark(".pstory-block-apply-all-category-checkbox", "quorv-hide", !category);
    mark(".pstory-apply-all-tag-checkbox, .pstory-apply-all-tag-text", "quorv-hide", !tag);
    mark(".quorv-updateButton", "quorv-disabled", !category && !tag);
    findPart(editor, ".quorv-updateButton").ariaDisabled = String(!category && !tag);

    const { length } = input.value;
    const isWrong = forbiddenInTags.test(input.value);
    input.ariaInvalid = String(isWrong);
    mark(".pstory-block-tag-user-input", "quorv-edited", length > 0);
    mark(".pstory-block-tag-user-input, .quorv-text-validation", "quorv-error", isWrong);
    const counter = findPart(editor, ".quorv-tag-character-counter");
    counter.textContent = `${length}/${longestTag}`;
    counter.ariaLabel = `${length} ${say("accessibilityOfLbl")} ${longestTag}`;
    for (const box of boxes) {
      const state = say(isChecked(box) ? "accessibilityChecked" : "accessibilityUnchecked");
      box.ariaLabel = `${box.getAttribute("value")},${say("accessibilityCheckBox")},${state},`;
    }
  };

  input.maxLength = longestTag;
  input.value = formerTag;
  input.ariaLabel = textOf(findPart(editor, ".pstory-block-modal-title"));
  input.addEventListener("input", update);
  const clearButton = findPart(editor, ".quorv-tag-edit-button");
  clearButton.ariaLabel = say("accessibilityDeleteTag");
  onPress(clearButton, () => {
    input.value = "";
    input.focus();
    update();
  });
  for (const box of boxes) {
    box.classList.add("quorv-checked");
    onPress(box, () => {
      box.classList.toggle("quorv-checked");
      update();
      // Screen readers then say its new state.
      putFocus(box);
    });
  }
  const closeList = prepareCategories(editor, update);
  update();
  return { read, closeList };
}
