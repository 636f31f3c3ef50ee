import { onPress, putFocus, texts } from "#core";
import type { TransactionRow } from "#processing";
import { prepareCategories } from "./category-list";
import type { Change } from "./changes";
import { findPart, findParts, textOf } from "./parts";

const maxTagLength = 24;

/** All punctuation except ` and ~. Letters of all languages, digits and spaces are allowed. */
const forbiddenInTags = /[!-/:-@[-_{-}]/;

const isChecked = ({ classList }: Element) => classList.contains("quorv-checked");

/**
 * What the customer can enter in the editor: a category, a tag, and whether they are for all payments to the merchant.
 * `read` returns what differs from the transaction.
 */
export function prepareEntries(editor: HTMLElement, { txCategoryId, txTag, txDevice }: TransactionRow) {
  const input = findPart(editor, ".quorv-tag-user-input");
  const boxes = findParts(editor, ".quorv-checkbox");
  const savedTag = String(txTag ?? "").trim();

  /** The tag from the bank may contain characters that customers can't enter. */
  const isInvalid = () => input.value.trim() !== savedTag && forbiddenInTags.test(input.value);

  /** A tag that can't be saved does not count as a change. */
  const read = () => {
    const changes: Change[] = [];
    const add = (change: Omit<Change, "isForAll">) => {
      const box = findPart(editor, `.pstory-apply-all-${change.kind}-checkbox`);
      changes.push({ ...change, isForAll: isChecked(box) });
    };
    const chosen = findPart(editor, ".quorv-category-container.quorv-selected");
    if (chosen.id && chosen.id !== String(txCategoryId))
      add({ kind: "category", value: chosen.id, name: textOf(chosen) });
    const tag = input.value.trim();
    if (tag !== savedTag && !isInvalid()) add({ kind: "tag", value: tag || null });
    return changes;
  };

  /** Updates the buttons and messages after an entry. */
  const update = () => {
    const mark = (selector: string, state: string, isOn: boolean) => {
      for (const part of findParts(editor, selector)) part.classList.toggle(state, isOn);
    };
    const changed = read().map(({ kind }) => kind);
    // Without a known merchant there are no other payments to change.
    const hidesAll = (kind: Change["kind"]) => !txDevice || !changed.includes(kind);
    mark(".pstory-block-apply-all-category-checkbox", "quorv-hide", hidesAll("category"));
    mark(".pstory-apply-all-tag-checkbox, .pstory-apply-all-tag-text", "quorv-hide", hidesAll("tag"));
    // With an invalid tag nothing can be saved. Otherwise the customer would read "Saved", but the tag would be lost.
    const isDisabled = changed.length === 0 || isInvalid();
    mark(".quorv-updateButton", "quorv-disabled", isDisabled);
    findPart(editor, ".quorv-updateButton").ariaDisabled = String(isDisabled);

    const { length } = input.value;
    input.ariaInvalid = String(isInvalid());
    mark(".pstory-block-tag-user-input", "quorv-edited", length > 0);
    mark(".pstory-block-tag-user-input, .quorv-text-validation", "quorv-error", isInvalid());
    const counter = findPart(editor, ".quorv-tag-character-counter");
    counter.textContent = `${length}/${maxTagLength}`;
    counter.ariaLabel = `${length} ${texts.getText("accessibilityOfLbl")} ${maxTagLength}`;
    for (const box of boxes) {
      const state = texts.getText(isChecked(box) ? "accessibilityChecked" : "accessibilityUnchecked");
      box.ariaLabel = `${box.getAttribute("value")},${texts.getBuildText("accessibilityCheckBox")},${state},`;
    }
  };

  input.maxLength = maxTagLength;
  input.value = savedTag;
  input.ariaLabel = textOf(findPart(editor, ".pstory-block-modal-title"));
  input.addEventListener("input", update);
  const clearButton = findPart(editor, ".quorv-tag-edit-button");
  clearButton.ariaLabel = texts.getBuildText("accessibilityDeleteTag");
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
      // Screen readers then read its new state.
      putFocus(box);
    });
  }
  const closeList = prepareCategories(editor, update);
  update();
  return { read, closeList };
}
