/** By these classes the story, its questions, its score and its links find each other on the page of a quiz. */
export const quizClasses = {
  /** Dialogs with a question, and links that look like its answers. */
  question: "quorv-trivia",
  /** The container of the dialogs, which lie side by side. */
  row: "quorv-trivia-frame-container",
  /** The last dialog, with the score and the rating. */
  result: "quorv-result-page-frame",
};
