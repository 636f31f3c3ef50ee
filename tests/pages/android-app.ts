import type { Page } from "playwright";
import { SampleServer } from "../../tools/sample-server.js";

/** A call of the page to the app: a method of the Android bridge, with its data. */
export interface Message {
  method: string;
  data: Record<string, unknown>;
  requestId?: string;
}

/** Opens a host page in an Android app that records its calls. The test sends the replies. */
export async function openInAndroid(page: Page, build = "primary", query = "") {
  await page.addInitScript(() => {
    const messages: object[] = [];
    const record =
      (method: string) =>
      (json = "{}", requestId?: string) =>
        messages.push({ method, data: JSON.parse(json), requestId });
    const names = ["sendRequestToPServer", "sessionEnded", "sessionError", "quorvaneEvent", "navigateToPage"];
    const QuorvaneAndroid = Object.fromEntries(names.map((name) => [name, record(name)]));
    Object.assign(window, { messages, QuorvaneAndroid, errorTeaser: { goToInbox: record("goToInbox") } });
  });
  await page.goto(`/${build}/index.html${query}`);

  const messages = () => page.evaluate("messages") as Promise<Message[]>;
  const requests = async (type: string) => {
    const sent = (await messages()).filter(({ data }) => data.type === type);
    return sent.map(({ data, requestId }) => ({ data, requestId }));
  };
  return {
    messages,
    requests,

    start: (config: object) =>
      page.evaluate((given) => Object(window).quorvane.startWidget(given), {
        deviceType: "android",
        userId: "anna",
        lang: "en",
        ...config,
      }),

    /**
     * Answers a request of a type, by default the latest one: with a reply, with a failure for null, or with any text.
     */
    async answer(type: string, reply: object | null | string, index = -1) {
      const request = (await requests(type)).slice(index)[0];
      const failure = { ok: false, status: "500" };
      const text =
        typeof reply === "string" ? reply : JSON.stringify(reply ? { ok: true, ...reply } : failure);
      const encoded = Buffer.from(text).toString("base64");
      await page.evaluate(
        ([data, id]) => Object(window).quorvane.getJSBridge().handlePServerResponse(data, id),
        [encoded, request?.requestId] as const,
      );
    },
  };
}

/** Opens the story of a sample in an Android app. */
export async function openSample(page: Page, build: string, insightId: string, lang = "en") {
  const app = await openInAndroid(page, build);
  const start = { widgetType: "story-widget", insightId, instanceId: `${insightId}-2026-05`, lang };
  await app.start({ ...start, eventType: "teaserClick" });
  await app.answer(
    "getInsightDetails",
    new SampleServer().answer({ ...start, type: "getInsightDetails" }, "anna"),
  );
  await page.locator(".pstory-frame").waitFor();
  return app;
}
