/** English texts that only this build has, and one that differs from the other build. */
export const english = {
  accessibilityTransactionOpenModal: "show more options",
  accessibilityTransactionModalText: "Transaction modal opened",
  accessibilityDropDownCategories: "Drop down with categories. Select to change category",
  accessibilityTransactionModalButton: "button",
  accessibilityCheckBox: "checkbox",
  accessibilityDeleteTag: "Delete your personal tag.",
  accessibilityEntityListTitle: "This table presents a list of entities",
  accessibilityEntityListStart: "table start",
  accessibilityEntityListEnd: "table end",
  accessibilityEntityListDoubleTab: "a button, press here, double tap to select",
  accessibilityTextInput: "text input",
  confirmButton: "Confirm",
  cancelButton: "Cancel",
  submitButton: "Add budget",
  submittedBudgetRecommended: "Recommended budget",
  lblPieNoTransaction: "No transactions this month",
};
