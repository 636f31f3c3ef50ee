/*
 * Taps cards, presses keys on them and compares what arrives at the host through the `widgetEvent`
 * mock. `showCard` draws a single card, the test acts on it, and `events` reads what the mock has
 * recorded so far. A quick second tap on the same target is dropped, so a test lets the double-tap
 * time pass before repeating one that has to count.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { settings } from "#core";
import type { InsightRecord } from "#teasers";
import { find, passDoubleTapTime, read, showCard, text, widgetEvent } from "./show-card";

const events = () => widgetEvent.mock.calls.map(([, event]) => event);
/**
 * It is looked up at each call, because `showCard` replaces the page and an element kept from an
 * earlier card would be stale.
 */
const inner = () => find(".quorv-teaser-template-inner");

const list = { userId: "ann", lang: "en", payload: { insights: [] } };
const rent = { id: 7, insightId: "rent-march", status: "new" as const, text: "Rent is due." };
/**
 * The names shift on the way to the host: the record's `id`, 7, is sent as `insightId`, and its
 * `insightId` as `instanceId`.
 */
const ids = { userId: "ann", insightId: 7, instanceId: "rent-march", lang: "en" };
const teaserId = "quorv-teaser-template_7";

test("a card opens its story by touch and keyboard, and is marked as read", async () => {
  const card = showCard(rent, list);
  const event = { ...ids, eventType: "teaserClick", clickedTeaser: inner(), teaserId };

  // Tab moves the focus to the card. The letter must not open the story, which shows in the count
  // of events below.
  await userEvent.keyboard("{Tab}a");
  for (const key of ["{Enter}", " "]) {
    passDoubleTapTime();
    // The second tap was not meant.
    await userEvent.keyboard(key + key);
  }
  // Two keys pressed twice make four presses, but only two events.
  expect(events()).toStrictEqual([event, event]);
  passDoubleTapTime();
  inner().click();
  expect(events()).toHaveLength(3);
  expect(card.className).toContain("quorv-read");
  expect(card.className).not.toContain("quorv-new");
});

test("beside a story, the list opens it", () => {
  const widget = { startStory: vi.fn() };
  showCard(rent, { ...list, widgetType: "inbox-story-widget", widget });
  inner().click();
  // This event has no `eventType`, but carries the widget and the payload of the list. The host
  // and `startStory` get equal events.
  const event = { ...ids, clickedTeaser: inner(), teaserId, widget, payload: list.payload };
  expect(events()).toStrictEqual([event]);
  expect(widget.startStory).toHaveBeenCalledExactlyOnceWith(event);
});

/** A card of budgets, with buttons that use these actions. */
const budgets = (actions: InsightRecord["actions"], action = "open") => ({
  ...rent,
  teaserTemplate: "entitySelector",
  teaserBlocks: [
    text("title", "Budgets"),
    {
      blockId: "entity-selector1",
      type: "entity-selector",
      options: [
        { id: "food", action, text: "Food" },
        { id: 12, action, text: "Cars" },
      ],
    },
    {
      blockId: "buttons",
      type: "buttons",
      options: [{ id: "all", action: "manage", active: true, text: "All" }],
    },
  ],
  actions,
});

test("a tap beside the buttons of a card opens the story, if one of the buttons does", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  // The value of `budget` is a path: the block `entity-selector1`, its options, and the `id` of
  // the tapped one. A tap on Cars sends "12" as a string, although the option has the number 12.
  const open = {
    actionId: "open",
    actionType: "openStory",
    payload: { budget: "entity-selector1.options.id" },
  };
  // Writing to a frozen object throws in strict code, so the `actionType` that the host gets has
  // to be added to a copy.
  const payload = Object.freeze({ navigateTarget: "manageBudget" });
  const manage = { actionId: "manage", actionType: "externalNavigation", payload };
  showCard(budgets([manage]), list);
  // None of this card's actions opens a story, so a tap beside the buttons sends nothing.
  inner().click();
  expect(events()).toEqual([]);
  showCard(budgets([open, manage]), list);
  const address = location.href;

  inner().click();
  // The buttons inside can be reached by keyboard, so the card itself is no stop for the Tab key.
  expect(inner().tabIndex).toBe(-1);
  expect(events()).toEqual([{ ...ids, eventType: "teaserClick", clickedTeaser: inner(), teaserId }]);
  widgetEvent.mockClear();

  // As the card is no stop, two tabs lead to the second option, Cars, and one more leads to the
  // link. The link is used again by a click, so time has to pass in between. The options and the
  // link don't block each other.
  await userEvent.keyboard("{Tab}{Tab}{Enter}");
  await userEvent.keyboard("{Tab}{Enter}");
  passDoubleTapTime();
  find(".pstory-link-navigateTo").click();
  find(".entity-text").click();
  const navigation = {
    requestString: "navigateToPage",
    data: { navigateTarget: "manageBudget", actionType: "externalNavigation" },
  };
  const event = { ...ids, eventType: "teaserClick", teaserId, payload: list.payload };
  expect(events()).toStrictEqual([
    { ...event, teaserVariablesPayload: { budget: "12" } },
    navigation,
    navigation,
    { ...event, teaserVariablesPayload: { budget: "food" } },
  ]);
  // The link only informs the host. The page itself must not go anywhere.
  expect(location.href).toBe(address);
});

test("a link of a card has no address in some builds, but keys and screen readers find it", async () => {
  settings.setConfig({ linkAddress: "" });
  const options = [{ id: "all", action: "manage", active: true, text: "All" }];
  const actions = [{ actionId: "manage", actionType: "externalNavigation", payload: {} }];
  showCard({ teaserTemplate: "textAndButton", teaserBlocks: [{ blockId: "buttons", options }], actions });
  // The address matters while the card is drawn. It is put back before the expectations, so that a
  // failed one can't leave the setting to later tests.
  settings.setConfig({ linkAddress: "#!" });
  await userEvent.keyboard("{Tab}{Enter}");
  expect(events()).toMatchObject([{ requestString: "navigateToPage" }]);
  // An anchor without an address is by itself neither a link for screen readers nor reachable by
  // Tab, so the card has to provide both.
  expect(page.getByRole("link", { name: "All" }).query()).toBe(document.activeElement);
});

test("some hosts get the ids of the insight whose card opens the budgets", () => {
  settings.setConfig({ budgetsKnowInsight: true });
  const recommendation = { recommendedBudgetKey: "food" };
  const payload = { navigateTarget: "manageBudget", payload: recommendation };
  showCard(budgets([{ actionId: "manage", actionType: "externalNavigation", payload }]), list);
  find(".pstory-link-navigateTo").click();
  settings.setConfig({ budgetsKnowInsight: false });
  const { userId: _userId, ...insight } = ids;
  // The action's own payload moves down into `params`, and the ids stand beside it. The user's id
  // is not among the expected ones.
  const data = { navigateTarget: "manageBudget", payload: { params: recommendation, ...insight } };
  expect(events()).toMatchObject([{ data }]);
});

test("a card has a button for the settings of its insight, if these can be changed", () => {
  const open = (active: boolean) => {
    const options = [{ action: "configure", active }];
    showCard({
      teaserTemplate: "simpleText",
      teaserBlocks: [{ blockId: "config-buttons", type: "buttons", options }],
      actions: [{ actionId: "configure", actionType: "insightSettings" }],
    });
    return document.querySelector<HTMLElement>('[aria-label="Settings"]');
  };
  expect(open(false)).toBeNull();
  open(true)?.click();
  const data = { actionType: "insightSettings" };
  expect(events()).toEqual([{ requestString: "navigateToPage", data }]);
});

test("a story opens without a choice that the card does not have", () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  // Neither variable gives a value: `budget` points to the title and not to an option, and `limit`
  // is a number and no path. The story opens all the same, and only `budget` is logged.
  showCard(
    budgets([{ actionId: "open", actionType: "openStory", payload: { budget: "title.text", limit: 5 } }]),
  );
  find(".pstory-button").click();
  expect(events()[0]).not.toHaveProperty("teaserVariablesPayload");
  expect(log).toHaveBeenCalledExactlyOnceWith("<< ERROR >>: Invalid teaser variable value: 'budget'");
});

test("a card whose buttons have no action is one single button", () => {
  const card = showCard(budgets([], ""));
  find(".pstory-link-navigateTo").click();
  expect(read(card)).toContain("All");
  // The click on the link counts once, and the whole card is reported as the clicked element.
  expect(events()).toEqual([expect.objectContaining({ eventType: "teaserClick", clickedTeaser: inner() })]);
});
