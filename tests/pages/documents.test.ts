/*
 * Treats the server guide as input: its JavaScript example is run as a real server, its JSON
 * examples become that server's insights, and widgets in a browser talk to it. Other tests compare
 * the tables of the guide with the layouts, blocks, functions and expressions in the code.
 * Examples are taken by their position and tables by the start of their heading, so reordering or
 * renaming these in the guide affects the tests. One server process is started before the tests
 * and serves both tests that open a widget.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Readable } from "node:stream";
import { afterAll, beforeAll, expect, test } from "vitest";
import { blockFamilies } from "#blocks";
import { Expression, getUtilsInstance, StoryModel, TypedTable } from "#processing";
import { StoredTable } from "../../src/processing/tables/stored-table";
import { layouts } from "../../src/teasers/layouts";
import { findCard, recordErrors, recordRequests, useHost } from "./host";

type Json = Record<string, unknown>;

const host = useHost();
const document = readFileSync("docs/server.md", "utf8");

/** The code of all examples in a language. */
const findExamples = (language: string) =>
  document.split(`\`\`\`${language}\n`).flatMap((part, i) => (i > 0 ? String(part.split("```")[0]) : []));

const [script = ""] = findExamples("js");
/**
 * The order of the JSON examples in the guide decides which is which.
 */
const [card, question, story, renewals] = findExamples("json").map((text): Json => JSON.parse(text));
/**
 * The first and third example are two halves of one insight, its card and its story, and are
 * merged. The keys become file names, and the tests find the cards by them.
 */
const insights = { "phone-bill": { ...card, ...story }, "work-expense": question, renewals };

/** The table of a section, the names in each of its cells, and the names below it. */
function findTable(heading: string) {
  // A section runs from one second-level heading to the next. If none starts with the given text,
  // the result has no rows.
  const section = document.split(/^## /m).find((part) => part.startsWith(heading)) ?? "";
  // Skips the two lines above the data: the column titles and the separator.
  const [, , ...rows] = section.split("\n").filter((line) => line.startsWith("|"));
  const namesIn = (text: string) => [...text.matchAll(/`([^`]+)`/g)].map(([, name]) => String(name));
  // Cuts from the line break before the last table row. The first two pieces are then an empty
  // string and that row, and what follows is the text below the table.
  const below = namesIn(section.slice(section.lastIndexOf("\n|")).split("\n").slice(2).join("\n"));
  // Inner bars separate the cells, and the outer ones are removed. A row with the quoted names a
  // and b in its first cell and a plain x in its second gives the names [["a", "b"], []].
  const cells = rows.map((row) => row.split(" | ").map((cell) => cell.replace(/^\| | \|$/g, "").trim()));
  return { cells, rows: cells.map((row) => row.map(namesIn)), below };
}

const folder = mkdtempSync(join(tmpdir(), "bank-"));
let pserverUrl = "";
let bank: ReturnType<typeof spawn>;

beforeAll(async () => {
  mkdirSync(join(folder, "insights"));
  for (const [name, insight] of Object.entries(insights))
    writeFileSync(join(folder, "insights", `${name}.json`), JSON.stringify(insight));
  // It takes a free port, and prints it.
  const onAnyPort = script.replace("8080", "0, function () { console.log(this.address().port); }");
  // The added callback is a plain function, because it needs "this" to be the listening server.
  writeFileSync(join(folder, "server.mjs"), onAnyPort);
  bank = spawn(process.execPath, ["server.mjs"], { cwd: folder, stdio: ["ignore", "pipe", "ignore"] });
  // The port is the first thing the server prints, so this also waits until it listens. Number
  // ignores the line break after it.
  const [port] = await once(bank.stdout as Readable, "data");
  pserverUrl = `http://localhost:${Number(port)}/`;
});
afterAll(() => {
  // The process may be undefined if the setup failed before starting it.
  bank?.kill();
  rmSync(folder, { recursive: true });
});

/** Shows a widget that asks the document's server. Chromium allows this only to pages that no test has answered. */
async function openWidget(widgetType = "teaser-widget") {
  const page = await host.newPage();
  const requests = recordRequests(page);
  const errors = recordErrors(page);
  // Runs again on each load of the page, so a reload starts the widget too. It waits for the load
  // event, when the page's scripts have defined quorvane.
  await page.addInitScript(
    (start) => addEventListener("load", () => Object(window).quorvane.startWidget(start)),
    { widgetType, deviceType: "web", userId: "anna", lang: "en", pserverUrl },
  );
  await page.goto("/primary/index.html");
  return { page, requests, errors };
}

test("the document's server shows its insights, and gets what customers answer", async () => {
  const { page, requests, errors } = await openWidget();
  const sent = (type: string) => requests.filter((request) => request.type === type);
  const readRows = (table: unknown) => Object(table).rows as [string | number, ...unknown[]][];

  const { facts } = Object(story?.story);
  await findCard(page, "phone-bill").click();
  // The position of a bill in the table is also the position of its tab. Payments belong to a bill
  // if their first cell is the same month.
  for (const [position, [month]] of [...readRows(facts.bills).entries()].reverse()) {
    await page.getByRole("tab").nth(position).click();
    const paid = readRows(facts.payments).filter(([ofMonth]) => ofMonth === month);
    const list = page.locator(".pstory-block-table").last();
    for (const [, , name] of paid) await list.getByText(String(name)).waitFor();
    // One amount for each payment shows that no payment of another month is in the list. The names
    // are awaited first, so that the count is not taken too early.
    expect(await list.getByText("$").count()).toBe(paid.length);
  }
  await page.locator(".pstory-title-close").click();
  await page.locator("#quorv-teaser-template_phone-bill.quorv-read").waitFor();

  await findCard(page, "work-expense").locator(".quorv-quick-reply-button").first().click();
  await page.locator(".quorv-feedback-cancel-chosen-answer").click();
  // Choosing an answer sends one request, and taking it back sends another.
  await expect.poll(() => sent("setWorkExpense")).toHaveLength(2);

  await findCard(page, "renewals").click();
  for (const [id, name] of readRows(Object(renewals?.story).facts.subscriptions)) {
    // Checked at the start of each round, so an error caused by the last cancellation is not
    // counted.
    expect(errors).toEqual([]);
    const buttons = page.getByRole("button", { name: String(name) });
    await buttons.first().click();
    // The first click brings up a second button with the same name, and only that one sends the
    // request.
    await expect.poll(() => buttons.count()).toBe(2);
    await buttons.last().click();
    await expect.poll(() => sent("cancelSubscription").map(({ subscription }) => subscription)).toContain(id);
  }
  // The server refuses the last one.
  await page.getByRole("alert").getByRole("button").waitFor();

  // The requests that the guide quotes in its sentences, taken without the words and quotes around
  // them.
  const examples = document.match(/(?<=sends `){ "type".*?}(?=`)/g) ?? [];
  expect(examples).toHaveLength(2);
  for (const example of examples)
    expect(requests).toContainEqual(expect.objectContaining(JSON.parse(example)));
});

test("the document's server keeps budgets, and answers all requests in its table", async () => {
  const { page, errors } = await openWidget("manage-budgets");
  const budgets = page.locator(".quorv-subscribed-categories .quorv-budget-amount-button");
  await page.locator(".quorv-available-categories .quorv-budget-amount-button").click();
  await page.keyboard.type("150");
  await page.keyboard.press("Enter");
  await expect.poll(() => budgets.count()).toBe(2);
  // The widget starts from nothing here, so the second budget must come from the server.
  await page.reload();
  await expect.poll(() => budgets.count()).toBe(2);
  expect(errors).toEqual([]);

  const types = findTable("Requests").rows.map(([names]) => names?.[0]);
  const [, answers = ""] = script.split("const answers");
  // Finds the keys of the answers by their indentation of exactly two spaces, whether they are
  // properties or methods. Deeper keys do not match. The order has to be that of the table,
  // followed by the two requests that belong to the example insights.
  expect(answers.match(/(?<=^ {2})\w+(?=[:(])/gm)).toEqual([
    ...types,
    "setWorkExpense",
    "cancelSubscription",
  ]);
});

test("the document names all layouts, blocks and functions", () => {
  const samples = import.meta.glob<{ insight: Json; story: Json }>("../../samples/insights/*.json", {
    eager: true,
    import: "default",
  });
  // Checks both directions: what exists has to be listed, and what is listed has to exist and be
  // used in the sample file named in its row.
  const compare = (heading: string, existing: string[], isIn: (name: string, sample: Json) => boolean) => {
    const { rows, below } = findTable(heading);
    const listed = rows.flatMap(([names = []]) => names);
    // Text below a table quotes other things too, so names from there count only if they exist.
    // Names in the table count regardless, so an outdated one fails.
    expect([...listed, ...below.filter((name) => existing.includes(name))].sort()).toEqual(existing.sort());
    for (const [names = [], ...others] of rows) {
      const files = others.at(-1) ?? [];
      for (const [i, name] of names.entries()) {
        // Names and files are paired by position, and a name without a partner takes the first
        // file. Names a, b and c with files x and y give a in x, b in y, and c in x.
        const file = files[i] ?? files[0];
        const sample = samples[`../../samples/insights/${file}.json`];
        // The name and file are on both sides just to show up in a failure. A sample that does not
        // exist gives undefined, and fails as well.
        expect([name, file, sample && isIn(name, sample)]).toEqual([name, file, true]);
      }
    }
  };
  // Parts of cards are in the same map as layouts, and only layouts are named by insights.
  const parts = /^teaser(Wrapper|Header)|^feedbackTransaction$/;
  const ids = Object.keys(layouts).filter((id) => !parts.test(id));
  compare("A card", ids, (id, { insight }) => Object(insight).teaserTemplate === id);
  const types = blockFamilies.flatMap(({ types }) => Object.keys(types ?? {}));
  // Searching the text finds a block at any depth. JSON.stringify puts no space after the colon,
  // so the pattern fits.
  compare("Choices", types, (type, { story }) => JSON.stringify(story).includes(`"type":"${type}"`));
});

test("the document's expressions have the results beside them", () => {
  const { cells, below } = findTable("Calculating");
  // The expressions are calculated with the facts of the guide's story example.
  const model = new StoryModel(null, { facts: Object(story?.story).facts });
  for (const [cell = "", result] of cells) {
    const expression = cell.replaceAll("`", "");
    const value = new Expression(expression).eval(model);
    // The guide shows results without tags, so they are removed from the value: a 5 in bold is
    // compared as 5.
    expect([expression, String(value).replace(/<.*?>/g, "")]).toEqual([expression, result]);
  }

  const table = new TypedTable();
  const utils = getUtilsInstance("utils");
  const methods = Object.getOwnPropertyNames(TypedTable.prototype).filter((name) => table.member(name));
  const functions = Object.keys(utils ?? {}).filter((name) => typeof utils?.get(name) === "function");
  // Older stories call many of them in small letters.
  const known = [...functions, ...methods, ...Object.getOwnPropertyNames(StoredTable.prototype)];
  // An alias is the lower-case form of another known name. With both "sumOf" and "sumof" known,
  // only "sumof" is one.
  const isAlias = (name: string) => known.some((each) => each !== name && each.toLowerCase() === name);
  // Words directly before a bracket, so round(sum(x)) gives round and sum.
  const called = cells.flatMap(([cell = ""]) => cell.match(/\w+(?=\()/g) ?? []);
  const missing = [...methods, ...functions].filter(
    (name) => !called.includes(name) && !below.includes(name),
  );
  expect(missing.filter((name) => !isAlias(name))).toEqual([]);
});
