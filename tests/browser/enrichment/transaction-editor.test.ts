/*
 * Edits payments in the transaction editor of a story and checks the sums, tags, focus, reports
 * and messages that follow. open() shows a story with two dialogs, chooses the card account and so
 * leaves its payments on the page; the small helpers then work the editor through selectors.
 * Changes for the server end in a stub that keeps the events and both callbacks in the variable
 * server, so a test decides when a change is accepted or refused. That variable holds just the
 * latest change.
 */
import { afterEach, expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { quorvane, type ReplyCallback, type ServerProxy } from "#core";
import type { BlockDefinition, FactTable } from "#processing";
import type { StoryConfig } from "#story";
import sample from "../../../samples/insights/two-purchases.json";
import { recordCalls } from "../blocks/record-calls";
import { openStory } from "../open-story";
import { read } from "../read-page";

const { text, story: definition, facts } = sample.story;

/**
 * On the card, gifts come to 30 (Cinema), and on savings to 40 (Toys). The two Bakery payments
 * share a device and change together by default: moving payment 1 to gifts moves 10 + 20 and gives
 * 60. Cinema and Toys have no device, and payment 3 is not offered a change for a whole merchant.
 */
const payments: FactTable = {
  type: "PTable",
  cols: ["id", "account", "transaction", "date", "amount", "category", "device", "userTag"],
  rows: [
    [1, "card", "Bakery", "2026-05-10", 10, "dining", "Bakery", null],
    [2, "card", "Bakery", "2026-05-09", 20, "dining", "Bakery", "Office"],
    [3, "card", "Cinema", "2026-05-08", 30, "gifts", null, null],
    [4, "savings", "Toys", "2026-05-07", 40, "gifts", null, null],
  ],
};

/** A story in which the customer chooses an account, and sees its payments and the sum for gifts. */
const dialogs = (list: Partial<BlockDefinition>) => [
  {
    id: "choice",
    next: { target: "list", cond: "account.id" },
    blocks: [
      {
        type: "buttons",
        buttonType: "button",
        id: "accounts",
        var: "account",
        options: [
          { id: "card", txt: "first" },
          { id: "savings", txt: "second" },
        ],
      },
    ],
  },
  {
    id: "list",
    blocks: [
      { type: "txt", txt: "gifts" },
      { type: "tranList", id: "payments", src: "shown", autoRefresh: true, ...list },
    ],
  },
];

/**
 * The formula reads the filtered table, so the sum follows both the chosen account and later
 * edits.
 */
const texts = {
  first: "Card",
  second: "Savings",
  gifts: "Gifts: {{shown.filter('category', 'gifts').sum('amount')}}",
};

/** The answer of the server to the latest change. */
let server: { events: unknown; accept: ReplyCallback; refuse: () => void };
let recorded: ReturnType<typeof recordCalls>;

/**
 * Values in list are laid over the payments block. Values in config replace whole entries of the
 * story's config, so a test that passes texts, data or flowDef has to give all of that entry.
 */
function open(list: Partial<BlockDefinition> = {}, config: Partial<StoryConfig> = {}) {
  recorded = recordCalls();
  quorvane.config.enableTransactionModal = "true";
  // Answers nothing by itself. The change stays pending until the test calls accept or refuse.
  quorvane.updateUserDataAssets = (events, accept, refuse) => {
    server = { events, accept, refuse } as typeof server;
  };
  const shown = dialogs(list);
  // The tables are cloned, so an edit in one test can't reach the next. The expression for shown
  // ties the list to the chosen account.
  const { story, element } = openStory(shown, texts, {
    flowDef: { storyId: "gifts", dialogs: shown, modals: definition.modals },
    texts: {
      choice: { en: texts },
      list: { en: texts },
      transactionModal: text.transactionModal,
    },
    expressions: { shown: "payments.filter('account', account.id)" },
    data: { payments: structuredClone(payments), categories: structuredClone(facts.categories) },
    ...config,
  });
  // Chooses the card. This fulfils the condition account.id, which leads on to the list.
  element.querySelector<HTMLElement>(".pstory-button")?.click();
  return { story, element };
}

/**
 * The cast hides a possible null: clicking something that isn't there throws, and tests for
 * absence compare the result with null.
 */
const find = (selector: string) => document.querySelector(selector) as HTMLElement;
const editor = () => document.querySelector(".quorv-modal-wrapper");
const edit = (id: number) => find(`.quorv-tx-enrichment-btn[data-id="${id}"]`).click();
const press = (id: string) => find(`.quorv-${id}Button`).click();
const chooseCategory = (id: string) => find(`.quorv-category-container#${id}`).click();
const sum = () => find(".pstory-block-text .pstory-block-content").textContent?.trim();
const tags = () => [...document.querySelectorAll(".quorv-tx-tag")].map(({ textContent }) => textContent);
const message = () => find("[role=status]").textContent?.trim();

function write(tag: string) {
  const input = find(".quorv-tag-user-input") as HTMLInputElement;
  input.value = tag;
  // Setting value from a script fires no event, so the editor would not notice the new tag without
  // this one.
  input.dispatchEvent(new Event("input"));
}

afterEach(() => {
  quorvane.config.enableTransactionModal = undefined;
  quorvane.updateUserDataAssets = undefined;
});

test("another category changes the sums at once, and earlier choices stay", () => {
  const { element } = open();
  expect(sum()).toBe("Gifts: 30");
  edit(1);
  expect(find(".quorv-drop-down-category-name").textContent).toBe("Dining");
  chooseCategory("gifts");
  press("update");

  // These checks run before the server has answered: the editor closes and the sum is recalculated
  // without waiting.
  expect(editor()).toBeNull();
  expect(sum()).toBe("Gifts: 60");
  expect(element.querySelectorAll(".pstory-button.quorv-selected")).toHaveLength(1);
  // The button is looked up again after the update, so the focus has to be on the one that is in
  // the page now.
  expect(document.activeElement).toBe(find(`.quorv-tx-enrichment-btn[data-id="1"]`));
  expect(server.events).toHaveLength(2);
  expect(recorded.reports.slice(-2).map(([type]) => type)).toEqual([
    "TransactionCategoryUpdateSingle",
    "TransactionCategoryUpdate",
  ]);
  // The host is told to refresh its insights while the reply is still pending.
  expect(recorded.host.at(-1)).toEqual(["widgetEvent", { eventType: "refreshInsights", ctxId: "sampleNew" }]);

  expect(message()).toBe("");
  server.accept({});
  expect(message()).toBe("Saved. Your totals are up to date.");
});

test("after a change the customer can still choose another account, and later dialogs are not answered yet", () => {
  const { element } = open();
  edit(3);
  chooseCategory("dining");
  press("update");
  // Cinema was the only gift on the card, so moving it takes 30 away and leaves 0. The 40 on
  // savings isn't touched.
  expect(sum()).toBe("Gifts: 0");
  element.querySelectorAll<HTMLElement>(".pstory-button")[1]?.click();
  expect(sum()).toBe("Gifts: 40");
});

test("a change that the server refuses is undone", () => {
  open();
  edit(2);
  write("Birthday");
  // The box is ticked at first, so this click limits the tag to payment 2. Left alone, it gives
  // the tag to both Bakery payments, as in the keyboard test.
  find(".pstory-apply-all-tag-checkbox").click();
  press("update");
  expect(tags()).toEqual(["Birthday"]);
  server.refuse();
  expect(tags()).toEqual(["Office"]);
  expect(read(find("[role=alert]"))).toBe("Your change wasn't saved. Please try again.");
  edit(2);
  write("Party");
  find(".pstory-apply-all-tag-checkbox").click();
  press("update");
  // The next change removes the alert at once, before the server has replied to it.
  expect(document.querySelector("[role=alert]")).toBeNull();
});

test("a change is shown and sent also if the app keeps the replies of the server frozen", () => {
  const reply = JSON.stringify({ payments, categories: facts.categories });
  // The reviver gets inner values before outer ones and freezes rows, column lists and tables
  // alike. An edit made in place would throw.
  open({}, { data: JSON.parse(reply, (_key, value) => Object.freeze(value)) });
  edit(1);
  chooseCategory("gifts");
  press("update");
  expect(sum()).toBe("Gifts: 60");
  expect(server.events).toHaveLength(2);
});

test("payments from a query are updated after the server has saved the change", () => {
  let tag: string | null = null;
  const getData: ServerProxy["getData"] = (_request, answer) => {
    // Reads tag at the moment of the call, so the same query gives null before the save and
    // "Treat" after it.
    const query = { ...payments, rows: [[5, "card", "Bakery", "2026-05-06", 50, "dining", "Bakery", tag]] };
    answer?.({ type: "PTable", story: { facts: { query } } });
  };
  quorvane.pserverProxy = { getData, notifyEvent() {} } as unknown as ServerProxy;
  onTestFinished(() => {
    quorvane.pserverProxy = undefined;
  });
  open({ src: "query", queryName: "latest" });
  edit(5);
  write("Treat");
  press("update");
  // Set between the update and the acceptance, so the new tag is in the server's table by the time
  // the list asks again.
  tag = "Treat";
  server.accept({});
  expect(tags()).toEqual(["Treat"]);
});

test("an editor stays open when an earlier change is refused", () => {
  open();
  edit(2);
  write("Birthday");
  press("update");
  edit(1);
  server.refuse();
  expect(tags()).toEqual(["Office"]);
  // This would throw if the refusal had closed the editor, because its button would be gone.
  press("close");
  expect(document.activeElement).toBe(find(`.quorv-tx-enrichment-btn[data-id="1"]`));
});

test("a tag can be removed, and one with forbidden characters can't be saved", () => {
  open();
  edit(2);
  write("Noa & Ben");
  expect(find(".quorv-text-validation").checkVisibility()).toBe(true);
  chooseCategory("gifts");
  press("update");
  // The category alone could be saved, but the forbidden & in the tag holds back the whole update.
  expect(editor()).not.toBeNull();
  // Removes the tag, after which the update goes through and sends null as the value for Bakery.
  find(".quorv-tag-edit-button").click();
  press("update");
  expect(tags()).toEqual([]);
  expect(server.events).toContainEqual({ assetAlias: "userPersonalTag", assetId: "Bakery", value: null });
});

test("the customer is asked before changes are lost", () => {
  open();
  edit(1);
  press("close");
  // Nothing was changed yet, so no question is asked. It comes only after the choice of Travel
  // below, and "stay" keeps that choice.
  expect(editor()).toBeNull();
  edit(1);
  chooseCategory("travel");
  press("close");
  expect(find(".pstory-block-close-page-text").checkVisibility()).toBe(true);
  press("stay");
  expect(find(".quorv-drop-down-category-name").textContent).toBe("Travel");
  press("close");
  press("leave");
  expect(editor()).toBeNull();
  expect(sum()).toBe("Gifts: 30");
});

test.each([
  [1, true],
  [3, false],
])("payment %i offers to change all payments to its merchant: %s", (id, isOffered) => {
  open();
  edit(id);
  chooseCategory("travel");
  write("Holiday");
  const boxes = [...document.querySelectorAll(".quorv-checkbox")];
  // Both boxes are in the page for either payment, and only their visibility differs. Counting
  // elements would not tell the cases apart.
  expect(boxes.map((box) => box.checkVisibility())).toEqual([isOffered, isOffered]);
});

test("without a question the editor closes at once", () => {
  // Takes the blocks of type "modal" out of the story's modals, which removes the question before
  // closing.
  const modals = definition.modals.map(({ id, blocks }) => ({
    id,
    blocks: blocks.filter(({ type }) => type !== "modal"),
  }));
  open({}, { flowDef: { storyId: "gifts", dialogs: dialogs({}), modals } });
  edit(1);
  chooseCategory("travel");
  press("close");
  expect(editor()).toBeNull();
});

test("the back button of a phone asks before changes are lost, and leaves at once without any", async () => {
  open();
  // requestClose fires the dialog's cancel event first, so the editor can hold the closing back
  // and ask. A plain close() would skip that event.
  const goBack = () => (editor() as HTMLDialogElement & { requestClose(): void }).requestClose();
  edit(1);
  chooseCategory("travel");
  goBack();
  expect(find(".pstory-block-close-page-text").checkVisibility()).toBe(true);
  press("leave");
  edit(1);
  goBack();
  expect(editor()).toBeNull();
});

test("an editor that the host opens replaces the one that is open", () => {
  open();
  edit(1);
  edit(3);
  const names = [...document.querySelectorAll(".transaction-name")].map(({ textContent }) => textContent);
  // One name shows that the first editor is gone, not just covered by the second.
  expect(names).toEqual(["Cinema"]);
});

test("everything works with the keyboard", async () => {
  open();
  find(`.quorv-tx-enrichment-btn[data-id="1"]`).focus();
  await userEvent.keyboard("{Enter}");
  expect(document.activeElement?.ariaLabel).toBe("Transaction modal opened,Bakery");
  await userEvent.keyboard("{Tab}{Enter}{Tab}{ArrowDown}{ArrowUp}{Shift>}{Tab}{/Shift}{Shift>}{Tab}{/Shift}");
  // The steps forwards and backwards end on the first category, as the position in its label
  // confirms.
  expect(document.activeElement?.ariaLabel).toBe(`Groceries,button,1 out of ${facts.categories.rows.length}`);
  await userEvent.keyboard("{Escape}");
  // Escape closes only the list of categories. Had the editor closed too, this expression would be
  // undefined, and toBeNull would fail.
  expect(editor()?.querySelector(".open")).toBeNull();
  expect(document.activeElement).toBe(find(".quorv-categories-select-button-container"));
  // The space between the Tabs is a key press as well: it chooses the category gifts, which the
  // sum of 60 confirms later.
  await userEvent.keyboard("{Enter}{Tab}{Tab} {Tab}{Tab}Birthday");
  expect((find(".quorv-tag-user-input") as HTMLInputElement).value).toBe("Birthday");
  find(".quorv-updateButton").focus();
  await userEvent.keyboard("{Enter}");
  expect(sum()).toBe("Gifts: 60");
  expect(tags()).toEqual(["Birthday", "Birthday"]);
});

test.each([
  ["a list that stays as it is", { autoRefresh: false }, {}, "Gifts: 30"],
  ["a story without dialogs beside each other", {}, { isSingleDialogMode: true }, "Gifts: 60"],
])("%s follows its settings", (_name, list, config, expected) => {
  open(list, config);
  // Leads on to the list when dialogs are shown one at a time. Where there is no such button, the
  // line does nothing.
  find(".pstory-dialog-btn[data-action=continue]")?.click();
  edit(1);
  chooseCategory("gifts");
  press("update");
  expect(sum()).toBe(expected);
});

test("a payment that can't be opened has no button", () => {
  // Replaces all texts of the story, so the editor's dialog has none and can't be opened, although
  // the setting still allows it.
  open({}, { texts: { list: { en: texts } } });
  expect(find(".quorv-tx-enrichment-btn")).toBeNull();
  expect(tags()).toEqual(["Office"]);
});
