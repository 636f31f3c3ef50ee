import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { quorvane, settings, templates } from "#core";
import { find, nextFrames, read } from "../read-page";
import { answer, app, requests, start } from "../teasers/show-list";

const on = { budgetActivation: true, isBudgeted: true };
const off = { budgetActivation: false, isBudgeted: false };
const budgets = [
  {
    budgetKey: "Dining",
    budgetKeyDisplayName: "Dining",
    ...on,
    budgetAmount: 1234,
    budgetAvgMonthlySpending: 379.71,
  },
  { budgetKey: "Gifts", budgetKeyDisplayName: "Gifts", ...off, budgetAvgMonthlySpending: 63 },
  { budgetKey: "Pets", budgetKeyDisplayName: "Pets", ...off, budgetAvgMonthlySpending: 21 },
];
const recommendation = {
  recommendedBudgetKey: "Gifts",
  recommendedBudgetAmount: 70,
  percentage: 12,
  trend: "increase",
};

const open = (params?: object) =>
  start({ widgetType: "manage-budgets", payload: { budgets }, params: params as Record<string, unknown> });

const row = (name: string) => find(`[data-category-id=${name}]`);
const field = (name: string) => row(name).querySelector(".quorv-budget-amount") as HTMLInputElement;

/** The budget settings that were sent to the server. */
const saved = () =>
  app.sendRequestToPServer.mock.calls
    .map(([, request]) => Object(request))
    .filter(({ type }) => type === "setBudgetSettings")
    .map(({ settings }) => settings);

const savedAmounts = () => saved().map(({ budgetKey, budgetAmount }) => `${budgetKey} ${budgetAmount}`);

const isLoadedAgain = () => expect.poll(() => requests().at(-1)).toBe("getBudgetsCategories");

const isDrawnAgain = () =>
  new Promise((resolve) => {
    new MutationObserver(resolve).observe(find("#quorvane-manage-budgets"), { childList: true });
  });

const refuse = (request?: number) => answer({ ok: false, status: "400" }, request);

beforeEach(() => open(recommendation));
afterEach(() => settings.setConfig({ amountFormat: "###,###,###", currencySymbol: "$" }));

test("going through the fields with the Tab key changes nothing", async () => {
  const before = read();
  field("Gifts").focus();
  expect(field("Gifts").value).toBe("$70");
  for (let fields = 0; fields < 6; fields++) await userEvent.keyboard("{Tab}");
  (document.activeElement as HTMLElement).blur();
  expect([saved(), read()]).toEqual([[], before]);
});

test.each([
  ["Dining", "{Enter}", { budgetKey: "Dining", budgetAmount: 1234 }],
  ["Dining", "50{Tab}", { budgetKey: "Dining", budgetAmount: 50 }],
  [
    "Gifts",
    "{Enter}",
    expect.objectContaining({ budgetKey: "Gifts", budgetAmount: 70, budgetActivation: true }),
  ],
  ["Pets", "12a3{Enter}", expect.objectContaining({ budgetKey: "Pets", budgetAmount: 123 })],
  ["Pets", "100000{Enter}", expect.objectContaining({ budgetAmount: 100_000 })],
  ["Dining", "99.90{Enter}", { budgetKey: "Dining", budgetAmount: 100 }],
  ["Dining", "99,5{Backspace}4{Enter}", { budgetKey: "Dining", budgetAmount: 99 }],
  [
    "Dining",
    "1,250.4{ArrowLeft}{ArrowLeft}{Backspace}{End}{Backspace}{Backspace}{Enter}",
    { budgetKey: "Dining", budgetAmount: 125 },
  ],
  ["Dining", "1.200,4{Enter}", { budgetKey: "Dining", budgetAmount: 1200 }],
  [
    "Dining",
    "12.4{ArrowLeft}{ArrowLeft}{Backspace}{Backspace}30{Enter}",
    { budgetKey: "Dining", budgetAmount: 30 },
  ],
  ["Dining", "{End}{Backspace}{Enter}", { budgetKey: "Dining", budgetAmount: 123 }],
  [
    "Dining",
    "400{Home}{ArrowRight}{ArrowRight}{Backspace}5{Enter}",
    { budgetKey: "Dining", budgetAmount: 500 },
  ],
  [
    "Dining",
    "40{Home}{ArrowRight}{ArrowRight}{Backspace}7{Enter}",
    { budgetKey: "Dining", budgetAmount: 70 },
  ],
  ["Dining", "400{Home}{Delete}5{Enter}", { budgetKey: "Dining", budgetAmount: 500 }],
  ["Pets", "{Home}125{Enter}", expect.objectContaining({ budgetAmount: 125 })],
])("in the field of %s the keys %s save %j", async (name, keys, expected) => {
  field(name).focus();
  await userEvent.keyboard(keys);
  expect(saved()).toEqual([expected]);
});

test.each([
  ["99.90", 100],
  ["€ 1.200,00", 1200],
  ["99,90 €.", 100],
  ["1,200", 1200],
  ["USD 1,234.56", 1235],
  ["١٬٢٣٤٫٥٠", 1235],
  ["CHF 1'234.50", 1235],
  ["1 234,50 kr", 1235],
  ["₹1,00,000", 100_000],
  ["¥1200", 1200],
  ["500 د.إ", 500],
  ["R$ 1.200,00", 1200],
])("the pasted amount %s is saved as %i", async (text, budgetAmount) => {
  const dining = field("Dining");
  dining.focus();
  // Browsers cut it at the limit of the field.
  dining.value = text.slice(0, dining.maxLength);
  dining.dispatchEvent(new InputEvent("input", { inputType: "insertFromPaste" }));
  await userEvent.keyboard("{Enter}");
  expect(saved()).toMatchObject([{ budgetAmount }]);
});

test.each([
  ["tries again in vain", 2],
  ["leaves the question with Escape", 1],
])("who %s gets the budgets as the server has them, with a notice", async (_way, requestCount) => {
  vi.spyOn(console, "error").mockReturnValue();
  field("Dining").focus();
  await userEvent.keyboard("50{Enter}");
  refuse();
  const retry = page.getByRole("button", { name: "Try Again" });
  if (requestCount === 2) {
    await userEvent.click(retry);
    refuse();
  } else {
    await retry.findElement();
    await userEvent.keyboard("{Escape}");
  }
  await isLoadedAgain();
  answer({ budgets });
  expect(saved()).toHaveLength(requestCount);
  expect(read(row("Dining"))).toContain("$1,234");
  expect(read(find("[role=alert]:has(*)"))).toContain("wasn't saved");
  find(".pstory-block-confirmation-msg-close").click();
});

test("an amount that a Japanese keyboard composes is formatted when it is complete", () => {
  const dining = field("Dining");
  dining.focus();
  for (const value of ["１", "１２", "１２３４"]) {
    dining.value = value;
    dining.dispatchEvent(new InputEvent("input", { data: value, isComposing: true }));
    expect(dining.value).toBe(value);
  }
  dining.dispatchEvent(new CompositionEvent("compositionend", { data: "１２３４" }));
  expect(dining.value).toBe("$1,234");
});

test("decimals that were given up don't count for the amount that returns", async () => {
  const minBudgetAmount = settings.read("minBudgetAmount");
  onTestFinished(() => settings.setConfig({ minBudgetAmount }));
  settings.setConfig({ minBudgetAmount: "" });
  open();
  field("Dining").focus();
  await userEvent.keyboard("0.4{Tab}");
  field("Dining").focus();
  await userEvent.keyboard("{End}{Backspace}{Enter}");
  expect(saved()).toEqual([{ budgetKey: "Dining", budgetAmount: 123 }]);
});

test.each([true, false])(
  "amounts can follow each other at once, and the budgets are loaded again after the last one (showLoadingAnimation: %s)",
  async (showLoadingAnimation) => {
    vi.spyOn(console, "error").mockReturnValue();
    settings.setConfig({ showLoadingAnimation });
    // In Safari, a row can vanish if its field has had the focus before the row was drawn.
    await nextFrames();
    field("Dining").focus();
    await userEvent.keyboard("50");
    await userEvent.click(row("Pets").querySelector(".quorv-budget-amount-button") as Element);
    const first = requests().lastIndexOf("setBudgetSettings");
    await userEvent.keyboard("60");
    expect([read(row("Dining")), field("Pets").value]).toEqual([expect.stringContaining("$50"), "$60"]);
    await userEvent.click(row("Dining").querySelector(".quorv-stop-budget-button") as Element);
    answer({});
    await userEvent.click(find(".quorv-stop-button-no"));
    refuse(first);
    expect(requests()).not.toContain("getBudgetsCategories");
    await userEvent.click(page.getByRole("button", { name: "Try Again" }));
    await expect.poll(savedAmounts).toEqual(["Dining 50", "Pets 60", "Dining 50"]);
    answer({});
    await isLoadedAgain();
  },
);

/** Enters two amounts for one budget, before the server has replied to the first. */
async function correct() {
  for (const amount of [50, 60]) {
    field("Pets").focus();
    await userEvent.keyboard(`${amount}{Enter}`);
  }
  expect(savedAmounts()).toEqual(["Pets 50"]);
}

test("a corrected amount is sent after the reply to the first one", async () => {
  await correct();
  answer({});
  await expect.poll(savedAmounts).toEqual(["Pets 50", "Pets 60"]);
});

const startInbox = (userId: string) =>
  quorvane.startWidget({ el: "main", widgetType: "teaser-widget", userId });

test.each(["ann", "ben"])(
  "when the host starts the inbox of %s, corrected and typed amounts are sent for the customer who entered them",
  async (userId) => {
    await correct();
    field("Dining").focus();
    await userEvent.keyboard("70");
    startInbox(userId);
    const senders = app.sendRequestToPServer.mock.calls
      .filter(([, request]) => Object(request).type === "setBudgetSettings")
      .map(([headers]) => headers?.authToken);
    expect(senders).toEqual(["ann", "ann", "ann"]);
    expect(saved().slice(1)).toEqual([
      { budgetKey: "Dining", budgetAmount: 70 },
      // The first request has already set up this budget.
      { budgetKey: "Pets", budgetAmount: 60 },
    ]);
  },
);

/** Checks that an alert says that a change was not saved, and closes it. */
function expectAlert() {
  expect(read(find("[role=alert]:has(*)"))).toContain("wasn't saved");
  find(".pstory-block-confirmation-msg-close").click();
}

test("only its own customer hears of a refused amount, also if the host has emptied the page by then", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  for (const next of [() => startInbox("ben"), () => find("main").replaceChildren()]) {
    open();
    field("Pets").focus();
    await userEvent.keyboard("50{Enter}");
    const request = requests().lastIndexOf("setBudgetSettings");
    next();
    refuse(request);
    await nextFrames();
    expect(document.querySelector("[role=alert]:has(*)")).toBe(null);
    startInbox("ann");
    expectAlert();
  }
});

test("the next customer's budget leaves the alert about the same one of the customer before", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  for (const userId of ["ann", "ben"]) {
    start({ widgetType: "manage-budgets", payload: { budgets }, userId });
    field("Pets").focus();
    await userEvent.keyboard("50{Enter}");
    const request = requests().lastIndexOf("setBudgetSettings");
    startInbox("ben");
    if (userId === "ann") refuse(request);
    await nextFrames();
  }
  startInbox("ann");
  expectAlert();
});

test("who goes on typing hears of a refused amount after some seconds, above the keyboard, and types on", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  const height = innerHeight - 300;
  vi.stubGlobal("visualViewport", Object.assign(new EventTarget(), { scale: 1, height, offsetTop: 0 }));
  field("Dining").focus();
  await userEvent.keyboard("50{Enter}");
  field("Pets").focus();
  await userEvent.keyboard("6");
  refuse();
  const alert = await vi.waitUntil(() => find("[role=alert]:has(*)"), 30_000);
  expect(alert.getBoundingClientRect().bottom).toBeLessThanOrEqual(height);
  expectAlert();
  await userEvent.keyboard("0");
  expect(field("Pets").value).toBe("$60");
});

test("the budgets are drawn again only after a finger has left the screen", async () => {
  field("Pets").focus();
  await userEvent.keyboard("50{Enter}");
  answer({});
  await isLoadedAgain();
  const dining = row("Dining");
  dining.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  answer({ budgets });
  expect(dining.isConnected).toBe(true);
  dining.dispatchEvent(new PointerEvent("pointerup", { bubbles: true }));
  expect(dining.isConnected).toBe(true);
  await expect.poll(() => dining.isConnected).toBe(false);
});

test("an amount that has to be corrected stays when another one is saved", async () => {
  field("Dining").focus();
  await userEvent.keyboard("100001{Tab}");
  field("Pets").focus();
  await userEvent.keyboard("50{Enter}");
  answer({});
  await isLoadedAgain();
  answer({ budgets });
  expect(field("Dining").value).toBe("$100,001");
});

test("a budget can be stopped instead of correcting its amount", async () => {
  field("Dining").focus();
  await userEvent.keyboard("100001{Tab}");
  await userEvent.click(row("Dining").querySelector(".quorv-stop-budget-button") as Element);
  await userEvent.click(find(".quorv-stop-button-yes"));
  answer({});
  await isLoadedAgain();
  answer({ budgets: [{ ...budgets[0], ...off }] });
  await isDrawnAgain();
});

test("a stopped budget stays stopped if the customer then leaves the page and comes back", async () => {
  field("Dining").focus();
  await userEvent.keyboard("50{Enter}");
  await userEvent.click(row("Dining").querySelector(".quorv-stop-budget-button") as Element);
  await userEvent.click(find(".quorv-stop-button-yes"));
  dispatchEvent(new Event("pagehide"));
  await userEvent.click(field("Dining"));
  expect(field("Dining").value).toBe("");
});

test("the budgets are not drawn again while an amount is entered, also if the customer looks at another window", async () => {
  field("Pets").focus();
  await userEvent.keyboard("50{Enter}");
  answer({});
  await isLoadedAgain();
  field("Dining").focus();
  await userEvent.keyboard("7");
  answer({ budgets });
  await userEvent.keyboard("5");
  expect(field("Dining").value).toBe("$75");
  field("Dining").blur();
  expect(savedAmounts()).toEqual(["Pets 50", "Dining 75"]);
  // The earlier reply doesn't have this amount.
  await new Promise((resolve) => setTimeout(resolve, 150));
  expect(read(row("Dining"))).toContain("$75");
});

test("a tap on the plus of the recommended budget saves what is shown when the customer leaves the field", async () => {
  open({ ...recommendation, recommendedBudgetAmount: "$1,200.50" });
  await userEvent.click(row("Gifts").querySelector(".quorv-budget-amount-button") as Element);
  expect(field("Gifts").value).toBe("$1,201");
  field("Gifts").blur();
  expect(saved()).toMatchObject([
    { budgetKey: "Gifts", budgetAmount: 1201, budgetRecommendedAmount: 1200.5 },
  ]);
});

test("a tap places the caret in an amount that the Tab key has reached", async () => {
  const dining = field("Dining");
  dining.focus();
  await userEvent.click(dining, { position: { x: dining.offsetWidth - 5, y: 20 } });
  await userEvent.keyboard("0{Enter}");
  expect(savedAmounts()).toEqual(["Dining 12340"]);
});

test.each([
  ["left of '$1,234'", "###,###,###", 10],
  ["on the end of '1 234 €'", "### ### @", 60],
])("an amount that is typed after a double click %s replaces all of it", async (_, amountFormat, x) => {
  settings.setConfig({ amountFormat, currencySymbol: amountFormat.endsWith("@") ? "€" : "$" });
  open();
  await userEvent.click(field("Dining"));
  await userEvent.dblClick(field("Dining"), { position: { x, y: 20 } });
  await userEvent.keyboard("75{Enter}");
  expect(savedAmounts()).toEqual(["Dining 75"]);
});

test("a text that is pasted with the right mouse button replaces an amount that the Tab key has reached", async () => {
  const dining = field("Dining");
  dining.focus();
  await userEvent.click(dining, { button: "right", position: { x: dining.offsetWidth - 5, y: 20 } });
  document.execCommand("insertText", false, "75");
  await userEvent.keyboard("{Enter}");
  expect(savedAmounts()).toEqual(["Dining 75"]);
});

test.each([
  ["125", "Dining 1258"],
  ["", "Dining 12348"],
])(
  "in Hebrew too, who types '%s' adds a digit at the end after a tap to the right",
  async (typed, amount) => {
    find("#quorvane-manage-budgets").dir = "rtl";
    const dining = field("Dining");
    const atRight = { position: { x: dining.offsetWidth - 5, y: 20 } };
    await userEvent.click(dining, atRight);
    if (typed) await userEvent.keyboard(typed);
    await userEvent.click(dining, atRight);
    await userEvent.keyboard("8{Enter}");
    expect(savedAmounts()).toEqual([amount]);
  },
);

test.each([
  ["{End}{Backspace}8", 1238],
  ["{Home}{ArrowRight}{ArrowRight}{Backspace}7", 7234],
  ["{End},40", 1234],
  ["12,5{End}{Backspace}2", 12],
  ["20500{Home}{Delete}{Delete}", 500],
  ["{End},40{Home}{ArrowRight}{Delete}5", 1534],
])("in the amount '1.234 €', keys act on digits, not on marks: %s saves %i", async (keys, amount) => {
  settings.setConfig({ amountFormat: "###.### @", currencySymbol: "€" });
  open();
  field("Dining").focus();
  await userEvent.keyboard(`${keys}{Enter}`);
  expect(savedAmounts()).toEqual([`Dining ${amount}`]);
});

test.each([
  ["", "$60"],
  ["7", "$7"],
])("who leaves the page, comes back and types '%s' sees the amount once", async (typed, amount) => {
  const dining = field("Dining");
  await userEvent.click(dining);
  await userEvent.keyboard("60");
  // The browser keeps the page, and the focus in it.
  dispatchEvent(new Event("pagehide"));
  if (typed) await userEvent.keyboard(typed);
  await userEvent.click(dining);
  expect(dining.value).toBe(amount);
  expect(dining.parentElement?.querySelector(".quorv-placeholder")).toBeNull();
  await userEvent.keyboard("{Enter}");
  answer({ ok: true });
});

test("a typed amount replaces the one that was tapped, but not one that has to be corrected", async () => {
  for (const amount of [125, 100_001]) {
    await userEvent.click(field("Dining"));
    await userEvent.keyboard(`${amount}{Enter}`);
  }
  expect(savedAmounts()).toEqual(["Dining 125"]);
  await userEvent.click(field("Dining"));
  await userEvent.keyboard("{Backspace}");
  expect(field("Dining").value).not.toBe("$0");
});

test("undo brings back the amount that was there before", async () => {
  const dining = field("Dining");
  dining.focus();
  await userEvent.keyboard("{Backspace}5");
  for (let times = 0; times < 2; times++) document.execCommand("undo");
  expect(dining.value).toBe("$1,234");
});

test("the caret stays behind the same digit", async () => {
  const dining = field("Dining");
  dining.focus();
  dining.setSelectionRange(4, 4);
  await userEvent.keyboard("{Backspace}{Backspace}");
  expect(dining.value).toBe("$34");
  await userEvent.keyboard("5");
  expect(dining.value).toBe("$534");
});

test("an amount that is too high shows a message and is not saved, and a half-typed amount is not saved when another app opens", async () => {
  const dining = field("Dining");
  const message = row("Dining").querySelector(".quov-budget-amount-validation") as HTMLElement;
  dining.focus();
  await userEvent.keyboard("10");
  dining.dispatchEvent(new FocusEvent("blur"));
  expect(saved()).toEqual([]);
  await userEvent.keyboard("0001");
  expect([dining.value, dining.ariaInvalid, message.checkVisibility()]).toEqual(["$100,001", "true", true]);
  await userEvent.keyboard("{Enter}");
  expect([saved(), dining.value]).toEqual([[], "$100,001"]);
});

test.each(["@###,###.00", "@###,###.##"])(
  "a field has no decimals in the format %s, and the highest amount fits into it in every currency",
  async (amountFormat) => {
    settings.setConfig({ amountFormat, currencySymbol: "CHF " });
    open();
    expect(read(row("Dining"))).toContain("CHF 379.71");
    field("Pets").focus();
    await userEvent.keyboard("25000");
    expect(field("Pets").value).toBe("CHF 25,000");
  },
);

test("a category may have a name for each language, and an invalid value affects nothing else", () => {
  const named = { ...budgets[0], budgetKeyDisplayName: { he: "מסעדות", en: "Dining" }, budgetAmount: {} };
  quorvane.startWidget({
    el: "main",
    widgetType: "manage-budgets",
    payload: { budgets: [named, budgets[1]] },
  });
  expect(read(row("Dining"))).toContain("Dining $380 Monthly Avg. $0");
  expect(read(row("Gifts"))).toContain("Gifts");
});

test("if budgets can't be drawn, an error is shown and the customer can try again", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  const draw = templates["manage-budgets-template"];
  onTestFinished(() => void Object.assign(templates, { "manage-budgets-template": draw }));
  templates["manage-budgets-template"] = () => {
    throw new Error("A template of the host fails");
  };
  open();
  expect(read()).toContain("Oh No!");
  for (const isBroken of [true, false]) {
    await userEvent.click(find("[role=button]"));
    if (!isBroken) Object.assign(templates, { "manage-budgets-template": draw });
    answer({ budgets });
    expect(read().includes("Oh No!")).toBe(isBroken);
  }
});

test.each([
  [{ percentage: 12, trend: "increase" }, "12% increase last month"],
  [{ trend: "increase" }, "increase last month"],
  [{ percentage: 12, trend: "major" }, "one of your major spending categories"],
  [{ trend: "other" }, undefined],
])("the recommendation %j has the text '%s'", (reason, text) => {
  open({ recommendedBudgetKey: "Gifts", ...reason });
  const shown = document.querySelector(".quorv-category-recommend-information") ?? undefined;
  expect(shown && read(shown)).toBe(text);
});

test("a change is reported, saved and shown where the customer was", async () => {
  const list = find(".quorvane-widgets-wrapper");
  list.style.height = "200px";
  await nextFrames();
  field("Pets").focus();
  await expect.poll(() => list.scrollTop).toBeGreaterThan(0);
  await userEvent.keyboard("20");
  const { scrollTop } = list;
  await userEvent.keyboard("{Enter}");
  answer({});
  await isLoadedAgain();
  expect(app.widgetEvent).toHaveBeenCalledWith(expect.anything(), { eventType: "refreshInsights" });
  expect(requests().slice(-3)).toEqual(["sendEvents", "setBudgetSettings", "getBudgetsCategories"]);
  answer({ budgets });
  await isDrawnAgain();
  expect(document.activeElement).toBe(row("Pets"));
  expect(list.scrollTop).toBe(scrollTop);
});

test("a new budget moves to its group after a pause, and a tap right after it reaches the row that was there", async () => {
  field("Pets").focus();
  await userEvent.keyboard("20{Enter}");
  answer({});
  await isLoadedAgain();
  const dining = row("Dining");
  // The customer has already got to the button that stops the budget of Dining, and stays there.
  await userEvent.keyboard("{Shift>}{Tab}{Tab}{/Shift}");
  const focused = () => document.activeElement?.ariaLabel;
  expect(focused()).toBe("Disable Budget, Dining");
  const heading = find(".quorv-available-categories-title").getBoundingClientRect();
  const { x, y } = field("Dining").getBoundingClientRect();
  const [first, second, pets] = budgets;
  const travel = { ...first, budgetKey: "Travel" };
  answer({ budgets: [{ ...pets, ...on, budgetAmount: 20 }, first, travel, second] });
  expect(dining.isConnected).toBe(true);
  await isDrawnAgain();
  await nextFrames();
  expect([dining.isConnected, focused()]).toEqual([false, "Disable Budget, Dining"]);

  const tap = (top: number) => {
    const place = { clientX: x + 5, clientY: top + 5, bubbles: true };
    document.elementFromPoint(x + 5, top + 5)?.dispatchEvent(new MouseEvent("click", place));
    return focused();
  };
  // Nothing was at the heading. Below Dining there is another row now.
  expect(tap(heading.y)).toBe("Disable Budget, Dining");
  expect(tap(y)).toBe("Dining");
  // The second tap of a double tap was aimed at the same row.
  expect(tap(y)).toBe("Dining");
  // By then the customer sees that Pets is there.
  await expect.poll(() => tap(y)).toBe("Pets");
});

test("budgets that were opened without an insight are not reported for the one before", async () => {
  const reported = async (ids: object) => {
    quorvane.startWidget({ el: "main", widgetType: "manage-budgets", payload: { budgets }, ...ids });
    field("Pets").focus();
    await userEvent.keyboard("20{Enter}");
    const reports = app.sendRequestToPServer.mock.calls.map(([, request]) => Object(request).eventsInfoList);
    return reports.filter(Boolean).pop()[0].params;
  };
  // The two ids are swapped in the build of these tests.
  expect(await reported({ insightId: "7", instanceId: "i7" })).toMatchObject({
    insightId: "i7",
    instanceId: "7",
  });
  expect(await reported({})).toMatchObject({ insightId: "", instanceId: "" });
});
