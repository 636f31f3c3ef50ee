import type { SettingsLayer } from "./project-settings";

/** What holds in every build until a later layer says otherwise. */
export const baseSettings: SettingsLayer = {
  protocolVersion: "2.5",
  enableNotifyEvents: true,
  eventDelayInterval: 2000,

  useProjectDefaultCurrency: false,
  supportHtmlTagInProcessor: true,
  dateFormat: "MM/DD/YY",
  amountFormat: "###,###,###",
  currencySymbol: "$",

  // The context in which the server answers, by type of request.
  getInsights: "sampleTopRelevant",
  getInboxInsights: "dashboard",
  getInsightDetails: "dashboard",
  getNumberOfInsights: "sampleNew",
  getInsightRating: "dashboard",
  sendEvents: "dashboard",
  updateInsightRating: "dashboard",
  updateInsightFeedback: "dashboard",
  defaultCtxId: "dashboard",

  analytics: false,
  localBaseUrl: "../quorvane-product/resources/assets",
  defaultImageExtension: "svg",
  defaultIconExtension: "svg",
};
