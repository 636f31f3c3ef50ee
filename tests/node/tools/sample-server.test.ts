import { get, type IncomingMessage } from "node:http";
import { expect, test } from "vitest";
import { SampleServer } from "../../../tools/sample-server.js";
import { serve } from "../../../tools/serve.js";

test("the sample server remembers what each customer changes", () => {
  const server = new SampleServer();
  const ask = (type: string, request = {}, customer = "anna") =>
    server.answer({ type, ...request }, customer);
  const status = (customer?: string) => {
    const { insights } = ask("getInboxInsights", {}, customer);
    return insights.find(({ id }: { id: string }) => id === "groceries").status;
  };
  const budget = (customer?: string) => ask("getBudgetsCategories", {}, customer).budgets[0];

  ask("updateInsightRating", { id: "groceries", rating: 4 });
  ask("getInsightDetails", { insightId: "groceries" });
  ask("setBudgetSettings", { settings: { budgetKey: "Groceries", budgetActivation: false } });

  expect(ask("getInsightRating", { id: "groceries" })).toMatchObject({ ok: true, rating: 4 });
  expect(status()).toBe("read");
  expect(budget()).toMatchObject({ isBudgeted: false, budgetAmount: 1000 });

  // A card that asks a question opens no story, so the answer makes it a read one.
  for (const { id } of ask("getInboxInsights").insights)
    ask("updateInsightFeedback", { id, value: "dining" });
  expect(ask("getInboxInsights")).toMatchObject({ numberOfUnreadInsights: 0 });

  expect(status("tom")).toBe("new");
  expect(budget("tom")).toMatchObject({ isBudgeted: true });
});

test("an invalid address is refused, and the server keeps running", async () => {
  const { url, close } = await serve(0);
  const ask = (path: string) =>
    new Promise<IncomingMessage>((resolve) =>
      get({ host: "localhost", port: new URL(url).port, path }, resolve),
    );
  expect([(await ask("//[")).statusCode, (await ask("/")).statusCode]).toEqual([400, 302]);
  await close();
});
