/*
 * Runs an inbox that has the list of insights and the story of the opened one side by side, and
 * checks which card is marked, which stories are requested and how the widths change. `open`
 * starts the widget, with the insights in its payload or with `answer` playing the server
 * afterwards. `marked` reads the highlighted cards, and `opened` reads the recorded requests for
 * stories. Emptying `#quorvane-story` closes a story; the list notices that a little later, so the
 * tests poll before they go on.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { browserDetector, quorvane, type StartConfig } from "#core";
import { find, findAll, passDoubleTapTime, read } from "../read-page";
import { useScreen } from "../use-screen";
import { answer, app, insight, requests, start } from "./show-list";

beforeEach(() => localStorage.clear());
// Some tests set a device type, which would otherwise stay in force for the next ones.
afterEach(() => browserDetector.setDeviceType(null));

const open = (config: StartConfig = {}) => start({ widgetType: "inbox-story-widget", ...config });

const marked = () => findAll(".quorv-selected .quorv-teaser-text").map(read);
/** The insights whose stories were requested, in order. */
const opened = () =>
  app.sendRequestToPServer.mock.calls
    .map(([, request]) => request as { type: string; insightId: string })
    .filter(({ type }) => type === "getInsightDetails")
    .map(({ insightId }) => insightId);

/**
 * The second insight has an `insightId` besides its id, but its story is requested by the id, as
 * `2`.
 */
const insights = [
  insight(1),
  insight(2, { status: "new", insightId: "two" }),
  insight(3, { highlighted: true }),
];

test("the story of the first insight opens at the start, and a tap opens another", async () => {
  open();
  expect(read(find("#quorvane-inbox-container"))).toContain("Checking for Insights");
  answer({ insights });
  expect(marked()).toEqual(["About 1."]);
  await userEvent.click(find("#quorv-teaser-template_2 .quorv-teaser-template-inner"));
  expect(marked()).toEqual(["About 2."]);
  expect(opened()).toEqual(["1", "2"]);
  expect(app.widgetEvent.mock.lastCall?.[1]).not.toHaveProperty("eventType");
});

test("a reply to an inbox that was replaced meanwhile opens no story", () => {
  open();
  // The third argument of a request is its id, by which a reply is matched. The reply below
  // carries the id of the first inbox after a second one has taken its place.
  const id = app.sendRequestToPServer.mock.lastCall?.[2];
  open({ payload: [] });
  quorvane.handlePServerResponse({ ok: true, insights }, id);
  expect(opened()).toEqual([]);
});

test("an opened insight is marked as read, and its card is highlighted until its story is closed", async () => {
  const series = [{ value: 5 }, { value: 7, selected: true }];
  const chart = { blockId: "chart", type: "bar-chart", categories: ["Apr", "May"], series };
  const spending = insight(1, { teaserTemplate: "verticalBar", teaserBlocks: [chart] });
  open({ payload: [spending, ...insights.slice(1)] });
  const card = find("#quorv-teaser-template_2");
  const unread = () => read(find('[data-id="unread"]'));
  // The story of the first insight is open by now, but that one wasn't new, so the count is still
  // 1.
  expect([card.matches(".quorv-new"), unread()]).toEqual([true, "Unread (1)"]);
  await userEvent.click(find("#quorv-teaser-template_2 .quorv-teaser-template-inner"));
  expect([card.matches(".quorv-read"), unread()]).toEqual([true, "Unread (0)"]);

  find("#quorvane-story").replaceChildren();
  await expect.poll(marked).toEqual([]);
  // The chosen column of the chart has the class `quorv-selected` as well and must keep it when
  // the card loses its own.
  expect(findAll(".quorv-bar.quorv-selected")).toHaveLength(1);
  passDoubleTapTime();
  // The key reaches the card only because the focus is on it again, or still, after the story was
  // closed.
  await userEvent.keyboard("{Enter}");
  expect(marked()).toEqual(["About 2."]);
});

test("the host can name the first story, with a number or a text as its id", () => {
  // The insights have numbers as ids, so the text `3` must match the number 3.
  open({ payload: insights, story: { insightId: "3" } });
  expect(marked()).toEqual(["About 3."]);
  expect(opened()).toEqual(["3"]);
});

test("a story that the host passes is used only for the first insight", async () => {
  // The story comes with the config, so nothing is requested for the first insight; the second one
  // is requested as usual.
  open({ payload: insights, story: { payload: { story: { dialogs: [] } } } });
  expect(opened()).toEqual([]);
  await userEvent.click(find("#quorv-teaser-template_2 .quorv-teaser-template-inner"));
  expect(opened()).toEqual(["2"]);
});

test("a list has the whole width while no story is beside it, and on a web page only the story can be closed", async () => {
  browserDetector.setDeviceType("quorv-desktop");
  open();
  // A fixed width makes the result independent of the size of the test page.
  find("main").style.width = "1200px";
  const widthOfList = () => find("#quorvane-inbox-container").offsetWidth;
  expect(widthOfList()).toBe(1200);
  answer({ insights });
  expect(widthOfList()).toBeLessThan(600);
  expect(document.querySelector(".quorv-teaser-title .pstory-title-close")).not.toBeNull();
  find("#quorvane-story").replaceChildren();
  await expect.poll(widthOfList).toBe(1200);
  // The list is 1200 px wide again, but a card in it stops growing at 640 px.
  expect(find(".quorv-teaser-template").offsetWidth).toBe(640);

  open({ payload: [], deviceType: "web" });
  find("main").style.width = "1200px";
  expect(widthOfList()).toBe(1200);
  expect(document.querySelector(".quorv-teaser-title .pstory-title-close")).toBeNull();
});

test("on a tablet with large text a card of the list shows all of an amount", async () => {
  browserDetector.setDeviceType("quorv-tablet");
  await useScreen(768, 1000, 32);
  const saved = { blockId: "box-value1", type: "text", text: "$12,345.67" };
  open({ payload: [insight(1, { teaserTemplate: "doubleBox", teaserBlocks: [saved] })] });
  find("main").style.width = "768px";
  // A range measures the text itself. The box of the element could end inside the card while its
  // text runs over the edge.
  const amount = document.createRange();
  amount.selectNodeContents(find(".quorv-double-box-value"));
  const { right } = find(".teaser-body").getBoundingClientRect();
  expect(amount.getBoundingClientRect().right).toBeLessThanOrEqual(right);
});

// At 768 px the tabs above the cards take a second line beside a story.
test.each([1200, 768])("at %i px a card keeps its place when its story closes and opens", async (width) => {
  browserDetector.setDeviceType("quorv-desktop");
  // A sentence of this length can take more lines in a narrow list than in a wide one, which
  // changes the height of the cards above the tapped one.
  const text = "You spent a little more on groceries than in other months.";
  open();
  find("main").style.width = `${width}px`;
  answer({ insights: Array.from({ length: 30 }, (_, index) => insight(index, { text })) });
  const card = find("#quorv-teaser-template_20 .quorv-teaser-template-inner");
  card.scrollIntoView({ block: "center" });
  const top = () => card.getBoundingClientRect().top;
  card.click();
  // Measured after the click, so this is the place of the card while its story is open.
  const topAtTap = top();
  find("#quorvane-story").replaceChildren();
  await expect.poll(marked).toEqual([]);
  // A precision of -1 allows a difference of less than 5 px.
  expect(top()).toBeCloseTo(topAtTap, -1);
  passDoubleTapTime();
  card.click();
  expect(top()).toBeCloseTo(topAtTap, -1);
});

test("a tab opens the story of its first insight, and one without insights closes the story", () => {
  const tab = (name: string) => find(`[data-id="${name}"]`).click();
  open({ payload: insights });
  tab("flagged");
  expect(marked()).toEqual(["About 3."]);
  tab("unread");
  // The tab `unread` has opened the story of insight 2, its only one, and that marks the insight
  // as read.
  expect(opened()).toEqual(["1", "3", "2"]);

  // The story of the only unread insight was opened, so it is read now.
  tab("unread");
  expect(read(find(".quorv-multi-teaser-template"))).toBe("We didn't find anything to show here");
  expect(find("#quorvane-story").childElementCount).toBe(0);
});

test("without a filter the host's story stays as it is, and no card is marked", () => {
  // The story belongs to none of the listed insights, so it is requested but no card can be marked
  // for it.
  open({ payload: insights, filter: false, story: { insightId: "other" } });
  expect(opened()).toEqual(["other"]);
  expect(marked()).toEqual([]);
  expect(document.querySelector(".pstory-title.quorv-teaser-title")).toBeNull();
});

test("after an error the customer can try again, and the title stays, as in an empty inbox", async () => {
  open();
  answer({ ok: false });
  expect(read()).toMatch(/^Insights Inbox Oh No! .* Try Again/);
  await userEvent.click(find(".quorvane-no-insights-btn"));
  answer({ insights });
  // Opening the first story leaves the count of unread insights at 1, as the new one is the
  // second.
  expect(read(find(".quorv-teaser-filter"))).toBe("All (3) Highlighted (1) Unread (1)");
  expect(marked()).toEqual(["About 1."]);

  open({ payload: [] });
  expect(read()).toMatch(/^Insights Inbox There are no insights for you right now/);
  await userEvent.click(find(".pstory-title-close"));
  // An inbox that got its insights from the host and opened no story ends without a config and
  // without a request.
  expect(app.sessionEnded).toHaveBeenCalledWith(undefined);
  expect(requests()).toEqual([]);
});
