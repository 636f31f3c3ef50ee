/** Starts the teasers of a customer from a form, with test data in the page or from the server. */
import { quorvane } from "#core";
import { field } from "../fields";
import { postJson } from "../post-json";

declare const testData: { richTeasers: { insights: unknown[] } } | undefined;

const config = { lang: "en", deviceType: "web", ctxId: "dashboard", widgetType: "master-teaser" };

function showTeasers(type: string) {
  const userId = field("userId").value;
  if (field("isPredefined").hasAttribute("checked") && typeof testData !== "undefined") {
    const { insights } = testData.richTeasers;
    quorvane.startWidget(Object.assign(config, { insights, userId, ok: true }));
    return;
  }
  const request = {
    type,
    protocolVersion: "2.5",
    userId,
    ctxId: config.ctxId,
    lang: config.lang,
    autoGenerate: true,
  };
  postJson("../quorvane/execute", userId, request, (reply) => {
    if (!reply) alert("Error");
    else if (Object(reply).ok === true) quorvane.startWidget(config);
  });
}

field("initQuorvaneButton").addEventListener("click", () => showTeasers("getInsights"));
field("inboxQuorvaneButton").addEventListener("click", () => showTeasers("getInboxInsights"));
