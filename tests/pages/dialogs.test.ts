/*
 * Checks that closing a screen with an open dialog frees its DOM nodes. The inbox is shown and
 * counted, then the screen is started and its dialog opened, then the inbox is shown again and the
 * count compared. The sample server is called directly for the screens' data.
 */
import { expect, test } from "vitest";
import { SampleServer } from "../../tools/sample-server.js";
import { openInAndroid } from "./android-app";
import { phone, useHost } from "./host";
import { start } from "./story-page";

const host = useHost();

const server = new SampleServer();
const budgets = {
  widgetType: "manage-budgets",
  payload: server.answer({ type: "getBudgetsCategories" }, "anna"),
};
const story = {
  ...start,
  enableTransactionModal: true,
  payload: server.answer({ type: "getInsightDetails", insightId: "two-purchases" }, "anna"),
};
const inbox = { payload: { insights: [{ id: 1, text: "A calm month" }] } };

test.each([
  ["the disclaimers", budgets, "Your Budgets Info"],
  ["the question before a budget is stopped", budgets, "Disable Budget, Dining"],
  ["the editor of a transaction", story, "show more options"],
])("a screen that is closed while %s are open leaves nothing in memory", async (_name, screen, opener) => {
  const page = await host.newPage(phone);
  const app = await openInAndroid(page, "second");
  // The DevTools protocol gives the node count, which the page itself cannot see in full: it
  // includes detached nodes.
  const memory = await page.context().newCDPSession(page);
  const countNodes = async () => {
    await page.getByText("A calm month").waitFor();
    // Nodes that nothing refers to are counted until they are collected.
    await memory.send("HeapProfiler.collectGarbage");
    return (await memory.send("Memory.getDOMCounters")).nodes;
  };
  await app.start(inbox);
  const before = await countNodes();
  await app.start(screen);
  await page.getByRole("button", { name: opener }).first().tap();
  await page.getByRole("dialog").waitFor();
  await app.start(inbox);
  // Allows for small differences: with 400 nodes before, 449 pass and 450 fail. It is polled, as
  // some references may be released later.
  await expect.poll(countNodes).toBeLessThan(before + 50);
});
