// The history of the web view also contains the pages before the extension, so the framework must use its own.
window.$(document).on("mobileinit", () => {
  window.$.mobile.hashListeningEnabled = false;
});
