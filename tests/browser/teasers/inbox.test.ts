/*
 * Exercises the inbox as a list by itself: how it reads payloads and replies, its tabs, the
 * answers given on cards, and where it is scrolled when a customer comes back from a story. A test
 * calls `start` with a payload, or without one and then lets `answer` play the server. Calling
 * `start` again stands for a later visit, so what has to outlast it, such as the chosen tab or an
 * answer, is checked after the second call. Answers are kept for each customer, which is why some
 * tests have a `userId` of their own.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { encodeBase64, html, quorvane, registerTemplates, type StartConfig, templates } from "#core";
import { find, findAll, nextFrames, read } from "../read-page";
import { answer, app, insight, requests, start } from "./show-list";

beforeEach(() => {
  localStorage.clear();
  // Keeps whatever is logged for the broken payloads below out of the test output.
  vi.spyOn(console, "error").mockReturnValue();
});

/** The sentences of the cards in the list. */
const cards = () => findAll(".quorv-teaser-text").map(read);
const tab = (name: string) => find(`.quorv-teaser-filter-tab[data-id="${name}"]`);

const error = "Oh No! Something is wrong. Please try again or contact support Try Again";
const nothing = "There are no insights for you right now We will let you know when you receive new ones";
/**
 * Three ways to be unreadable: no object, a bare text, and a layout that doesn't exist. Such
 * entries are left out and the others are still shown.
 */
const broken = [null, "text", { id: "x", teaserTemplate: "unknown", teaserBlocks: [] }];
/**
 * The `>` inside the quotes does not end the tag, and HTML allows a line break before the equals
 * sign, so `onerror` is a real handler here.
 */
const hostile = insight("bad", { text: `<img alt=">" onerror\n=steal()>` });
/**
 * The blocks are an object with the key 0 instead of an array, and the card must still show its
 * sentence.
 */
const withoutBlocks = {
  teaserTemplate: "simpleText",
  teaserBlocks: { 0: { blockId: "title", type: "text" } },
};
/**
 * Harmless markup and words such as `redirect` must not get a payment left out.
 */
const payment = insight(2, { text: "<b>You paid</b> Post redirect 12 months" });

// An empty, missing or null list means that there is nothing to show. It is an error if something
// was sent and none of it can be shown, as with a text in place of the list.
test.each<[string, unknown, string]>([
  ["some of which are broken", { insights: [insight(1), ...broken, insight(2)] }, "About 1. About 2."],
  ["as a bare list", [insight(1)], "About 1."],
  ["with a map instead of blocks", [{ ...insight(1), ...withoutBlocks }], "About 1."],
  ["none", { insights: [] }, nothing],
  ["none that can be read", { insights: [null, "text"] }, error],
  ["no list of them", { ok: true }, nothing],
  ["null instead of a list", { insights: null }, nothing],
  ["a text instead of a list", { insights: "soon" }, error],
  ["one with a script in it", { insights: [insight(1), hostile] }, "About 1."],
  ["only one with a script in it", { insights: [hostile] }, error],
  ["a payment that sounds like a script", { insights: [payment] }, "You paid Post redirect 12 months"],
])("the inbox shows the insights of a host: %s", (_what, payload, expected) => {
  start({ payload, filter: false });
  expect(read()).toBe(expected);
  // The same payload as Base64 of its JSON must give the same page. The flag is a text here and a
  // boolean in the next test; both count.
  start({ payload: encodeBase64(JSON.stringify(payload)), isPayloadEncoded: "true", filter: false });
  expect(read()).toBe(expected);
  expect(requests()).toEqual([]);
});

test("a payload that can't be read is an error, and a requested insight is shown alone", () => {
  start({ payload: "{", isPayloadEncoded: true });
  expect(read()).toBe(error);
  // The id is the text `7` and the host asks for the number 7, so the two have to be compared
  // regardless of type.
  start({ payload: [insight("7"), insight(8)], insightIdToDisplay: 7, filter: false });
  expect(cards()).toEqual(["About 7."]);
});

test("the inbox waits for the server, and the customer can try again", async () => {
  start({ filter: false });
  expect(document.querySelector(".quorv-loading")).not.toBeNull();
  answer({ ok: false });
  expect(read()).toBe(error);
  await userEvent.click(find(".quorvane-no-insights-btn"));
  expect(requests()).toEqual(["getInboxInsights", "getInboxInsights"]);
  // Index 0 is the first request, which the second attempt has replaced, so its late reply must
  // change nothing.
  answer({ insights: [insight(1)] }, 0);
  expect(read()).toBe("");
  answer({ insights: [insight(2)] });
  expect(read()).toBe("About 2.");
});

test("tabs choose among the insights, by touch and from the keyboard", async () => {
  const callbackOnSuccess = vi.fn();
  start({ callbackOnSuccess });
  const insights = [insight(1), insight(2, { status: "new" }), insight(3, { status: "unread" })];
  answer({ insights, numberOfUnreadInsights: 12 });
  expect(read(find("ul"))).toBe("All insights (3) Unread insights (2)");
  // The label takes the number from the server, 12, while the visible text counts the two insights
  // that are in the list.
  expect(tab("unread").ariaLabel).toBe("Unread insights, 12 insight");
  expect(document.activeElement).toBe(tab("all"));
  expect(cards()).toHaveLength(3);

  // Tab moves on to the second tab, and the first Enter chooses it. The further Enter and the
  // space must neither change the list nor call `callbackOnSuccess` again.
  await userEvent.keyboard("{Tab}{Enter}{Enter} ");
  expect(cards()).toEqual(["About 2.", "About 3."]);
  expect(callbackOnSuccess).toHaveBeenCalledOnce();
  expect([tab("all").ariaSelected, tab("unread").ariaSelected]).toEqual(["false", "true"]);

  // The tab chosen before is still in force after the restart, hence the empty list. Without a
  // number from the server the label counts for itself.
  start({ payload: [insight(1)] });
  expect(read(find(".quorv-multi-teaser-template"))).toBe("We didn't find anything to show here");
  expect(tab("unread").ariaLabel).toBe("Unread insights, 0 insight");
  await userEvent.click(tab("all"));
  expect(cards()).toEqual(["About 1."]);
});

/**
 * Builds an unread insight with a question. The options share the action `answer`, which is tied
 * to the entry in `actions` by its id.
 */
const ask = (...answers: string[]) => {
  const payload = { apiName: "keepAnswer", apiBody: { id: "1" } };
  const options = answers.map((answerTxt) => ({ action: "answer", answerTxt }));
  return insight(1, {
    status: "new",
    teaserTemplate: "transactionFeedback",
    teaserBlocks: [{ blockId: "answersButton", type: "buttons", buttonType: "quickReply", options }],
    actions: [{ actionId: "answer", actionType: "callQuorvaneAPI", payload }],
  });
};

test("a card whose question was answered counts as read, and is not in the tab of unread ones", async () => {
  start({ userId: "reader", payload: [ask("A gift"), insight(2, { status: "new" })] });
  find(".quorv-quick-reply-button").click();
  expect(read(tab("unread"))).toBe("Unread insights (1)");
  // The answered card leaves the list only when the tab is drawn again; the number in the tab
  // changes at once.
  tab("unread").click();
  expect(cards()).toEqual(["About 2."]);
});

test("a customer's answer stays on its card in all lists, until it is undone or the question changes", () => {
  const payload = [ask("Food", "A gift")];
  // Hides the imported `answer` within this test. Opacity is checked too, because an element that
  // is transparent still counts as visible by default.
  const answer = () => {
    const chosen = find(".quorv-feedback-chosen-answer");
    return chosen.checkVisibility({ checkOpacity: true }) ? read(chosen) : undefined;
  };
  start({ payload });
  findAll(".quorv-quick-reply-button")[1]?.click();
  tab("all").click();
  expect(answer()).toBe("A gift");
  start({ payload, widgetType: "teaser-widget-carousel" });
  expect(answer()).toBe("A gift");
  // One more possible answer makes it another question, so the old answer no longer applies.
  start({ payload: [ask("Food", "A gift", "Rent")] });
  expect(answer()).toBeUndefined();
  start({ payload });
  find(".quorv-feedback-cancel-chosen-answer").click();
  tab("all").click();
  expect(answer()).toBeUndefined();
  // Gives an answer once more, so that there is one which the other customer must not see.
  find(".quorv-quick-reply-button").click();
  start({ payload, userId: "ben" });
  expect(answer()).toBeUndefined();
});

test("a card whose answer the server refuses asks again, also in a list that was drawn meanwhile", async () => {
  const payload = [ask("Food", "A gift")];
  const refuse = (index: number) => answer({ ok: false, status: "500" }, index);
  // Plays a host that passes the answer on to the server; this is what makes the request
  // `keepAnswer` that is refused later.
  app.widgetEvent.mockImplementation((_widget, { data }) => {
    quorvane.callQuorvaneAPI(data.apiName, data.apiBody);
  });
  // The implementation would otherwise stay on the shared mock and answer for the tests that
  // follow.
  onTestFinished(() => void app.widgetEvent.mockReset());
  const thanks = () => find(".quorv-feedback-thanks-text").checkVisibility({ visibilityProperty: true });
  start({ payload, userId: "refused" });
  find(".quorv-quick-reply-button").click();
  // Draws the list anew before the refusal arrives, so the card that has to change is not the one
  // that was tapped.
  tab("all").click();
  expect(thanks()).toBe(true);
  refuse(requests().indexOf("keepAnswer"));
  await expect.poll(thanks).toBe(false);
  expect(document.querySelector("[role=alert]")).not.toBeNull();
  findAll(".quorv-quick-reply-button")[1]?.click();
  expect(document.querySelector("[role=alert]")).toBeNull();
  tab("all").click();
  expect(thanks()).toBe(true);
});

test("a double tap on a card opens nothing that comes under the finger, and a tap elsewhere works at once", async () => {
  start({ payload: [insight(1), insight(2), insight(3)] });
  const [first, , third] = findAll(".quorv-teaser-template-inner");
  // The first tap removes the first card, so the second tap lands on what has moved up into its
  // place. That must not count as a tap on the next card.
  app.widgetEvent.mockImplementationOnce(() => find(".quorv-teaser-template").remove());
  await userEvent.dblClick(first as HTMLElement);
  expect(app.widgetEvent).toHaveBeenCalledOnce();
  await userEvent.click(third as HTMLElement);
  expect(app.widgetEvent).toHaveBeenCalledTimes(2);
});

test("a new tab starts at its first insight, also if the previous one was scrolled", () => {
  // The insights are all new, so the second tab is as long as the first. A shorter list could lose
  // its scroll position by itself, and the test would prove nothing.
  start({ payload: Array.from({ length: 50 }, (_, index) => insight(index, { status: "new" })) });
  const list = find(".quorv-multi-teaser-wrapper");
  list.scrollTop = 1000;
  expect(list.scrollTop).toBe(1000);
  tab("unread").click();
  expect(list.scrollTop).toBe(0);
});

const list = { blockId: "txList", type: "tranList", cols: ["amount"], rows: [["$5"]] };
const payments = Array.from({ length: 50 }, (_, index) =>
  insight(index, { status: "new", teaserTemplate: "txList", teaserBlocks: [list] }),
);
const card = (id: number) => find(`#quorv-teaser-template_${id} > .quorv-teaser-template-inner`);
/**
 * Rounded, so that fractions of a pixel don't make two equal places differ.
 */
const topOf = (id: number) => Math.round(card(id).getBoundingClientRect().top);

/** Waits until the browser skips the cards that are out of view. */
async function layOutList() {
  // The list has an inline style at first; an attribute that is gone and one that is empty both
  // end the wait.
  await expect.poll(() => find(".quorv-multi-teaser-template").getAttribute("style")).toBeFalsy();
  await nextFrames();
}

test("who returns from a story to the unread insights finds the next one in its place", async () => {
  localStorage.teaserTabSelected = "unread";
  start({ payload: payments });
  card(20).scrollIntoView({ block: "center" });
  // Taken before the click, as this is the place where the next unread card has to appear.
  const topAtTap = topOf(20);
  card(20).click();
  // The story has led to that of the insight below, so both are read.
  start({ payload: payments.filter(({ id }) => id !== 20 && id !== 21), insightId: "21" });
  // Checked at once and again after the layout has settled, because the heights of cards out of
  // view can change in between.
  expect(topOf(22)).toBe(topAtTap);
  await layOutList();
  expect(topOf(22)).toBe(topAtTap);
});

test("the card of a story that was open in another page does not move once it is shown", async () => {
  start({ payload: payments, insightId: "30" });
  const top = topOf(30);
  await layOutList();
  expect(topOf(30)).toBe(top);
});

test("a list that the host shows later begins at the card of the closed story", async () => {
  // Nothing has a size or can take the focus while the body is hidden, so the list can find its
  // place only after it is shown.
  document.body.hidden = true;
  start({ payload: payments, insightId: "30" });
  document.body.hidden = false;
  await nextFrames();
  expect(document.activeElement).toBe(card(30));
  expect(topOf(30)).toBeGreaterThan(0);
  expect(topOf(30)).toBeLessThan(600);
});

test("a card whose story was closed stays in its place while pictures above it load", async () => {
  // This address holds no picture, so the images have no content until the loop below gives them
  // one.
  const picture = { blockId: "main-image", type: "image", url: "data:," };
  const payload = payments.map((each) => ({
    ...each,
    teaserTemplate: "imageAndBox",
    teaserBlocks: [picture],
  }));
  start({ payload });
  card(30).scrollIntoView();
  card(30).click();
  start({ payload, insightId: "30" });
  const top = topOf(30);
  await layOutList();
  // Two rounds, so the cards above grow from the empty state to 60 px pictures and then to 90 px
  // ones.
  for (const height of [60, 90]) {
    const pictures = findAll<HTMLImageElement>("img");
    const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="80" height="${height}"/>`;
    for (const each of pictures) each.src = `data:image/svg+xml,${drawing}`;
    // Waits until the new pictures are loaded; before that they have no effect on the layout.
    await Promise.all(pictures.map((each) => each.decode()));
    await nextFrames();
    expect(topOf(30)).toBe(top);
  }
});

test("if this inbox does not have the stored tab, it shows all insights, and the stored tab is kept for other inboxes", () => {
  localStorage.teaserTabSelected = "flagged";
  start({ payload: [insight(1)] });
  expect(cards()).toEqual(["About 1."]);
  expect(tab("all").ariaSelected).toBe("true");
  // Falling back to all insights must not overwrite the stored choice.
  expect(localStorage.teaserTabSelected).toBe("flagged");
});

test("a host's own frame can close the inbox", () => {
  const original = templates["inbox-template"];
  registerTemplates({
    "inbox-template": () => html`<p><input type="button" class="pstory-title-close"></p>`,
  });
  start({ payload: [insight(1)], eventType: "teaserClick" });
  find(".pstory-title-close").click();
  // The templates are shared by the tests, so the frame is put back, and before the checks, so
  // that a failed check doesn't leave the host's frame behind.
  Object.assign(templates, { "inbox-template": original });
  expect(app.sessionEnded).toHaveBeenCalledOnce();
  const [config] = app.sessionEnded.mock.lastCall as [StartConfig];
  expect(config).toMatchObject({ ExistInbox: true, userId: "ann" });
  // The event that led into the inbox must not be handed back to the host when it ends.
  expect(config).not.toHaveProperty("eventType");
  expect(requests()).toEqual([]);
});
