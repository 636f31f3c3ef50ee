/** Classes by which the parts of a quiz find each other on the page. */
export const quizClasses = {
  /** Dialogs with a question, and links that look like answers. */
  question: "quorv-trivia",
  /** The container of the dialogs, which are side by side. */
  row: "quorv-trivia-frame-container",
  /** The last dialog, with the score and the rating. */
  result: "quorv-result-page-frame",
};
