// The web view's own history also holds the pages before the extension, so the framework keeps to its own.
window.$(document).on("mobileinit", () => {
  window.$.mobile.hashListeningEnabled = false;
});
