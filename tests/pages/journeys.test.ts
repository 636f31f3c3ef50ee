/*
 * Follows a customer from the list of insights to a story, through its question and back, for each
 * build with a finger and with the keyboard. In the app, the test stands between the page and a
 * sample server: it reads the requests of the page, asks the server and hands back the replies. On
 * the web, the page talks to the server itself and the test only records the requests. Both ways
 * must end with the same reports in the same order.
 */
import type { Page } from "playwright";
import { describe, expect, test } from "vitest";
import { SampleServer } from "../../tools/sample-server.js";
import { openInAndroid } from "./android-app";
import { builds, phone, recordRequests, useHost, webPage } from "./host";

const host = useHost();

/** Presses Tab until an element with this text has the focus. */
async function tabTo(page: Page, text: string) {
  const reached: string[] = [];
  // The newest element is at the front, so the first entry is the one that has the focus now.
  // Before the first Tab there is none.
  while (!reached[0]?.includes(text)) {
    // Gives up after 61 elements, as the focus may go round in circles. The list is reversed so
    // that the message shows the order in which they were reached.
    if (reached.length > 60) throw new Error(`The Tab key leads to ${reached.reverse().join(", ")}`);
    await page.keyboard.press("Tab");
    reached.unshift(
      await page.evaluate(() => {
        // Label and text are joined because a control may have only one of them, for example a
        // button with just an icon.
        const { ariaLabel, textContent } = document.activeElement ?? document.body;
        return `${ariaLabel ?? ""} ${textContent?.trim()}`;
      }),
    );
  }
}

/** How a customer uses the controls. */
const inputs = [
  {
    input: "a finger",
    // A control is found by its text or by its name as a button. Both can match, and without
    // first() Playwright refuses to tap when there are several matches.
    press: (page: Page, text: string) =>
      page
        .getByText(text)
        .or(page.getByRole("button", { name: text }))
        .first()
        .tap(),
    chooseSecondAnswer: (page: Page) => page.getByText("About $14,725").tap(),
  },
  {
    input: "the keyboard alone",
    async press(page: Page, text: string) {
      await tabTo(page, text);
      await page.keyboard.press("Enter");
    },
    async chooseSecondAnswer(page: Page) {
      // Tab reaches the first answer, and the arrow key moves from there to the second, the same
      // one that the finger taps.
      await tabTo(page, "12,000 dollars");
      await page.keyboard.press("ArrowDown");
      await page.keyboard.press("Enter");
    },
  },
];

/**
 * The list must match in length and order, while further fields of a report are ignored.
 */
const reports = [
  { type: "Quiz", params: { instanceId: "savings-quiz", insightId: "savings-quiz-2026-05", value: "Right" } },
  { type: "ExitInsight" },
];

/** All reports, which may be spread over several requests: a report waits up to two seconds for others. */
const readReports = (requests: Record<string, unknown>[]) =>
  requests.flatMap(({ eventsInfoList = [] }) => eventsInfoList as object[]);

/**
 * Two builds and two kinds of input make four journeys, each with a test in the app and one on the
 * web.
 */
const journeys = builds.flatMap((build) => inputs.map((input) => ({ build, ...input })));

describe.each(journeys)(
  "with $input a customer opens a story from the inbox, answers it and closes it, with the $build build",
  ({ build, input, press, chooseSecondAnswer }) => {
    test("in the app", async () => {
      const page = await host.newPage(phone);
      const app = await openInAndroid(page, build);
      const server = new SampleServer();
      const answer = async (type: string) => {
        // Takes the latest request of this type, in case the page has sent several.
        const [request] = (await app.requests(type)).slice(-1);
        await app.answer(type, server.answer(request?.data ?? {}, "anna"));
      };
      await app.start({});
      await answer("getInboxInsights");
      await press(page, "One question about saving");
      const heard = (await app.messages()).find(({ method }) => method === "quorvaneEvent");
      // Object() turns a tap that was not reported into an empty object, so that the comparison
      // below fails with a readable difference.
      const tap = Object(heard?.data.data);
      expect(tap).toMatchObject({ eventType: "teaserClick", insightId: "savings-quiz" });

      // The app opens the story with the data of the tap itself, so these fields have to be enough
      // to find the insight.
      await app.start({ ...tap, widgetType: "story-widget" });
      await answer("getInsightDetails");
      await chooseSecondAnswer(page);
      await page.getByText("That's right").waitFor();
      await press(page, "back");
      const messages = await app.messages();
      expect(readReports(messages.map(({ data }) => data))).toMatchObject(reports);
      // The end of the session must be the last message, after the reports. An app that closes the
      // page on it would otherwise lose them.
      expect(messages.pop()?.method).toBe("sessionEnded");
    });

    test("on the web, and back", async () => {
      const page = await host.newPage(phone);
      const requests = recordRequests(page);
      // Each journey has a customer of its own, such as "second, a finger". The server remembers
      // which insights were read, so with a shared customer the question would no longer be among
      // the unread ones.
      await page.goto(webPage(build, { userId: `${build}, ${input}` }));
      await page.getByRole("tab", { selected: true }).waitFor();
      await press(page, "Unread insights");
      await press(page, "One question about saving");
      await page.getByText("About $14,725").waitFor();
      await chooseSecondAnswer(page);
      await page.getByText("That's right").waitFor();
      await press(page, "back");
      // Going back returns to the chosen tab, and the insight that was just read has left it.
      await page.getByRole("tab", { name: "Unread insights", selected: true }).waitFor();
      expect(await page.getByText("One question about saving").count()).toBe(0);
      expect(readReports(requests)).toMatchObject(reports);

      // The choice of the tab lasts only as long as the page: after loading again, all insights
      // are shown.
      await page.reload();
      await page.getByRole("tab", { name: "All insights", selected: true }).waitFor();
    });
  },
);
