/** The English texts. A key may be misspelt: builds and hosts override texts by these names. */
export const english = {
  OhNo: "Oh No!",
  inboxTechnicalIssues: "Something is wrong. Please try again or contact support",
  TryAgain: "Try Again",
};
