/*
 * Turns the category list of an editor into a drop-down that works by press and by keyboard. The
 * "open" class on the list's container is the one record of whether it is open; the button, a
 * choice, a click elsewhere in the editor and the returned function all go through it. The chosen
 * id is kept in the button's data, which also supplies the first selection.
 */
import { ignoreSecondTap, onPress, putFocusAttr, spokenShare, texts } from "#core";
import { findPart, findParts, textOf } from "./parts";

/** How many entries a key moves the focus by. */
const steps: Readonly<Record<string, number | undefined>> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1,
};

/** Lets the customer choose a category from a list that opens under its button. Returns a function that closes it. */
export function prepareCategories(editor: HTMLElement, onChoice: () => void) {
  const list = findPart(editor, ".pstory-categories-list-container");
  const button = findPart(list, ".quorv-categories-select-button-container");
  const categories = findParts(list, ".quorv-category-container");

  const isOpen = () => list.classList.contains("open");
  const toggle = () => {
    // classList.toggle returns the new state, so the announced state can't differ from the class.
    button.ariaExpanded = String(list.classList.toggle("open"));
    (isOpen() ? categories[0] : button)?.focus();
  };
  // Without the check, closing a closed list would open it.
  const close = () => {
    if (isOpen()) toggle();
  };

  // If no category has the id, all are unmarked and the button keeps its label, name and picture.
  const show = (chosenId = "") => {
    categories.forEach((category, index) => {
      const isChosen = category.id === chosenId;
      const name = textOf(category);
      category.classList.toggle("quorv-selected", isChosen);
      category.ariaLabel =
        `${name},${texts.getBuildText("accessibilityTransactionModalButton")},${spokenShare(index + 1, categories.length)}` +
        (isChosen ? `, ${texts.getText("accessibilitySelected")}` : "");
      if (!isChosen) return;
      button.dataset.id = chosenId;
      button.ariaLabel = `${texts.getBuildText("accessibilityDropDownCategories")}, ${name}`;
      findPart(button, ".quorv-drop-down-category-name").textContent = name;
      findPart(button, "img").src = findPart(category, "img").src;
    });
  };

  list.classList.toggle("quorv-no-apply-all", !editor.querySelector(".pstory-apply-all-category-checkbox"));
  putFocusAttr(categories);
  button.ariaExpanded = "false";
  button.ariaLabel = texts.getBuildText("accessibilityDropDownCategories");
  // Must follow the general label above, which it replaces if a category is already chosen.
  show(button.dataset.id);
  onPress(button, toggle);
  for (const category of categories) {
    onPress(category, () => {
      show(category.id);
      // Other controls of the editor are under the list.
      ignoreSecondTap();
      close();
      // Comes last, so that the button already holds the new id when the callback runs.
      onChoice();
    });
  }
  // Tab and the arrow keys stay in the open list.
  list.addEventListener("keydown", (event) => {
    const position = categories.indexOf(event.target as HTMLElement);
    const step = event.key === "Tab" ? (event.shiftKey ? -1 : 1) : steps[event.key];
    if (!step || position < 0) return;
    event.preventDefault();
    // Past either end there is no entry, so the focus stays: from the last of 5, index 4,
    // ArrowDown looks up 5.
    categories[position + step]?.focus();
  });
  editor.addEventListener("click", ({ target }) => {
    // The button is inside the list, so a click on it is left to its own handler.
    if (!list.contains(target as Element)) close();
  });
  return close;
}
