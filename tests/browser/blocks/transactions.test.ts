import { expect, test } from "vitest";
import type { BlockDefinition } from "#processing";
import { openStory, recordFailures } from "../open-story";

const transactions = {
  type: "PTable",
  cols: ["id", "transaction", "date", "amount", "accountNumber", "icon", "category", "mode", "note"],
  rows: [
    ["t1", "Corner Market", "2026-05-17", 86.35, "*4821", "corner-market", "groceries", "OUT", "Pending"],
    ["t2", "ATM", "2026-05-16", 60, null, null, null, null, null],
    ["t3", "Salary", "2026-05-01", 3250, "*4821", null, "income", "IN", "Paid"],
  ],
};

/** Opens a story of one list, with the texts that it may name. */
function showList(definition: Partial<BlockDefinition>, texts: Record<string, string> = {}) {
  const dialog = { id: "list", blocks: [{ type: "tranList", src: "transactions", ...definition }] };
  const { element } = openStory([dialog], texts, { data: { transactions } });
  return [...element.querySelectorAll<HTMLElement>(".quorv-tx-container")];
}

test("screen readers read each transaction as one text, and where the list begins and ends", () => {
  const rows = showList(
    { subType: "dateAndAmountComment", amountComment: "note", dateComment: "usual" },
    { note: "{{note}}", usual: "Usually {{Amount 64}}" },
  );
  expect(rows.map((row) => row.ariaLabel)).toEqual([
    "Table start, Corner Market, May 17th 2026, *4821, Usually, $64, $86.35, Pending, ",
    "ATM, May 16th 2026, Usually, $64, $60.00, ",
    "Salary, May 1st 2026, *4821, Usually, $64, $3,250.00, Paid, , Table end.",
  ]);
});

test.each<[kind: string, definition: Partial<BlockDefinition>, pictures: string[]]>([
  [
    "with logos",
    { subType: "dateAndAmountComment" },
    [
      "logos/corner-market",
      "category_icons/groceries",
      "category_icons/out",
      "category_icons/category-default",
    ],
  ],
  ["of another kind", {}, ["category_icons/groceries", "category_icons/category-default"]],
  [
    "that may have none",
    { configObject: { configOptions: { visualElements: ["logo", "CG", "no-icons"] } } },
    ["logos/corner-market", "category_icons/groceries", "none"],
  ],
  ["of a chat", { subType: "feedback" }, ["category_icons/groceries", "category_icons/category-default"]],
])("a list %s tries one picture after the other, and keeps the last one", (_kind, definition, pictures) => {
  const icon = showList(definition)[0]?.querySelector("img");
  const tried = [];
  for (let tries = 0; tries < pictures.length; tries++) {
    const isHidden = icon?.parentElement?.classList.contains("quorv-tx-col-with-no-icons");
    tried.push(isHidden ? "none" : icon?.src.replace(/.*assets\/(.*)\.svg/, "$1"));
    icon?.dispatchEvent(new Event("error"));
  }
  const last = icon?.src;
  icon?.dispatchEvent(new Event("error"));
  expect(tried).toEqual(pictures);
  expect(icon?.src).toBe(last);
});

test("a list can have different colours for money in and out", () => {
  const amounts = (amountColors: boolean) =>
    showList({ configObject: { configOptions: { amountColors } } }).map((row) => {
      const amount = row.querySelector(".quorv-tx-amount") as Element;
      return getComputedStyle(amount).color;
    });
  const [out, , income] = amounts(true);
  expect(income).not.toBe(out);
  expect(new Set(amounts(false)).size).toBe(1);
});

test("a comment that contains a script after it is filled in is not shown", () => {
  const failures = recordFailures();
  const rows = showList(
    { subType: "amountComment", amountComment: "note" },
    { note: "<{{'script'}}>steal()" },
  );
  expect(failures).toHaveBeenCalledOnce();
  expect(rows).toEqual([]);
});
