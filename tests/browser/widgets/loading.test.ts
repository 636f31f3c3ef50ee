/*
 * Checks that a host's own loading screen is there while a request is open and gone afterwards.
 * Before each test the page is started once and `HostLoading` then takes the place of the usual
 * loading widget, which is registered again at the end. The tests start a widget, let the app
 * answer and count the host's screens.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { type Widget, WidgetController, widgetFactory } from "#core";
import { LoadingWidget } from "#widgets";
import { find, findAll, read } from "../read-page";
import { answer, insight, requests, start } from "../teasers/show-list";

/** A loading screen of a host, which covers the whole page and not only its element. */
class HostLoading extends WidgetController implements Widget {
  private readonly el = document.createElement("div");

  start() {
    this.el.className = "host-loading";
    // The screen is outside the body, so a new page content doesn't remove it. A count of 0
    // therefore means that `removeLoading` was called.
    document.documentElement.append(this.el);
  }

  removeLoading() {
    this.el.remove();
  }
}

const countHostScreens = () => findAll(".host-loading").length;

beforeEach(() => {
  // The first start of the page registers the usual loading screen.
  start({ payload: [] });
  widgetFactory.registerWidget("loading-animation", { widgetClass: HostLoading });
});
afterEach(() => widgetFactory.registerWidget("loading-animation", { widgetClass: LoadingWidget }));

const story = { story: { dialogs: [{ id: "only", blocks: [] }] } };

test.each([
  ["story-widget", story],
  ["teaser-widget", { insights: [insight(1)] }],
  ["teaser-widget-carousel", { insights: [] }],
  ["manage-budgets", { budgets: [] }],
])("a host's own loading screen for a %s is removed after the reply, also after a failure", (type, reply) => {
  for (const each of [reply, { ok: false, status: "500" }]) {
    start({ widgetType: type, insightId: "a" });
    expect(countHostScreens()).toBe(1);
    answer(each);
    expect(countHostScreens()).toBe(0);
  }
});

test("a host's loading screen may show a text above our ring", () => {
  class Patience extends LoadingWidget {
    override getLoadingTxt = () => "One moment";
  }
  widgetFactory.registerWidget("loading-animation", { widgetClass: Patience });
  start({ widgetType: "teaser-widget" });
  expect(read(find(".quorv-loading-text"))).toBe("One moment");
});

test("a host's own loading screen is removed when another start replaces the loading widget", () => {
  // This request is never answered, so only the second start can remove the screen.
  start({ widgetType: "teaser-widget" });
  start({ widgetType: "teaser-widget", payload: [insight(1)] });
  expect(countHostScreens()).toBe(0);
});

test("no loading screen covers the budgets while one is saved", async () => {
  const budget = {
    budgetKey: "Pets",
    budgetKeyDisplayName: "Pets",
    budgetActivation: true,
    isBudgeted: true,
  };
  // The budgets come with the start, so nothing has to be loaded first.
  start({ widgetType: "manage-budgets", payload: { budgets: [{ ...budget, budgetAmount: 50 }] } });
  find(".quorv-budget-amount").focus();
  await userEvent.keyboard("60{Enter}");
  expect(countHostScreens()).toBe(0);
  answer({});
  // Saving is followed by a second request, for the categories. It must not bring up the screen
  // either.
  await expect.poll(() => requests().at(-1)).toBe("getBudgetsCategories");
  expect(countHostScreens()).toBe(0);
});
