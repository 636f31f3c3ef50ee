/**
 * The public face of core. The API script publishes it as `Quorvane.core`, and every other script takes it from
 * there, so that a page has one logger, one settings store and one session.
 */
export * from "./api/chart-helper-factory";
export * from "./api/contracts";
export * from "./api/end-session";
export { createSkinController, setUpWidgets } from "./api/initialize";
export * from "./api/navigation";
export * from "./api/network";
export * from "./api/payload";
export * from "./api/quorvane";
export * from "./api/server-proxy";
export * from "./api/server-proxy-native";
export * from "./api/set-up";

export * from "./api/widget-base";
export * from "./api/widget-controller";
export * from "./api/widget-factory";

export * from "./log";
export * from "./markup/emoji";
export * from "./markup/harmless-markup";
export * from "./markup/html";
export * from "./markup/messages";
export * from "./markup/script-check";
export * from "./markup/templates";
export * from "./messenger";
export * from "./page/accessibility";
export * from "./page/breakpoints";
export * from "./page/browser-detector";
export * from "./page/dot-indicator";
export * from "./page/elements";
export * from "./page/ellipsis";
export * from "./page/motion";
export * from "./page/pictures";
export * from "./page/print-libraries";
export * from "./page/remote-assets";
export * from "./page/resize-detector";
export * from "./page/screen-scale";
export * from "./page/swipe";
export * from "./page/theming";
export * from "./public-names";
export * from "./reports/event-buffer";
export * from "./reports/report-message";
export * from "./reports/reporter";
export * from "./settings/project-settings";
export * from "./settings/story-settings";
export * from "./texts/name-tables";
export * from "./texts/texts";
export * from "./tools/base64";
export * from "./tools/dates";
export * from "./tools/flags";
export * from "./tools/merge";
export { isOldAndroidVersion } from "./tools/old-android";
export * from "./tools/own-entries";
export { displayedText, extractContent, stripSpecialChars, textWidth } from "./tools/strings";
export { decodePercents, getUrlParameter } from "./tools/url";
