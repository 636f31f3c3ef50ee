/** By these classes the story, its questions, its score and its links find each other on the page of a quiz. */
export const quizClasses = {
  /** Dialogs with a question, and links that look like its answers. */
  question: "quorv-trivia",
  /** The container of the dialogs, which stand beside each other in it. */
  row: "quorv-trivia-frame-container",
  /** The last dialog, with the score. The rating stands in it. */
  result: "quorv-result-page-frame",
};
