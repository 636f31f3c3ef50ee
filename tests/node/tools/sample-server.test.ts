/*
 * Checks the sample server twice over: through `answer`, called directly on an instance, and
 * through real HTTP requests to `serve`. Reads of files go through a spy, which one test uses to
 * hand over a broken sample in place of `welcome.json`.
 */
import { readFileSync } from "node:fs";
import { get, type IncomingMessage } from "node:http";
import { expect, test, vi } from "vitest";
import { SampleServer } from "../../../tools/sample-server.js";
import { serve } from "../../../tools/serve.js";

// With `spy`, the functions of the module keep working as they are, but can be given another
// implementation later.
vi.mock(import("node:fs"), { spy: true });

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

  // Cards with a question open no story, so the answer marks them as read.
  for (const { id } of ask("getInboxInsights").insights)
    ask("updateInsightFeedback", { id, value: "dining" });
  expect(ask("getInboxInsights")).toMatchObject({ numberOfUnreadInsights: 0 });

  // Same server, other customer: what anna changed must not show up for tom.
  expect(status("tom")).toBe("new");
  expect(budget("tom")).toMatchObject({ isBudgeted: true });
});

const twoLines = '{\n  "insight": {}';

test.each([
  ["no comma", `${twoLines}\n  "story": {}\n}`, "welcome.json:3 is left out: Expected ','"],
  ["no quotes", `${twoLines},\n  "story": groceries\n}`, "welcome.json:3 is left out: Unexpected token 'g'"],
  ["no end", twoLines, "welcome.json:2 is left out: "],
  ["no id", '{ "insight": {} }', 'welcome.json is left out: it has no "insight" with an "id"'],
])("only the insight of a sample with %s is missing, and its mistake is logged once", async (...row) => {
  const [, text, mistake] = row;
  // The real module is needed here, since the imported `readFileSync` is the spy and would call
  // itself.
  const fs = await vi.importActual<typeof import("node:fs")>("node:fs");
  vi.mocked(readFileSync).mockImplementation((path, options) =>
    String(path).endsWith("/welcome.json") ? text : fs.readFileSync(path, options),
  );
  const log = vi.spyOn(console, "error").mockReturnValue();
  const list = () => new SampleServer().answer({ type: "getInboxInsights" }, "anna").insights;
  expect(list()).not.toContainEqual(expect.objectContaining({ id: "welcome" }));
  expect(list().length).toBeGreaterThan(5);
  // Two servers have read the samples by now, so one logged call means that the second one did not
  // repeat it.
  expect(log.mock.calls).toEqual([[expect.stringContaining(mistake)]]);
});

test("an invalid address is refused, and the server keeps running", async () => {
  // Port 0 lets the system pick a free port, which is then read from `url`.
  const { url, close } = await serve(0);
  const ask = (path: string) =>
    new Promise<IncomingMessage>((resolve) =>
      get({ host: "localhost", port: new URL(url).port, path }, resolve),
    );
  // The second request gets its redirect only if the first one did not stop the server.
  expect([(await ask("//[")).statusCode, (await ask("/")).statusCode]).toEqual([400, 302]);
  await close();
});
