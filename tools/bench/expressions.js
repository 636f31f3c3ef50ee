/**
 * Measures story expressions against the same work as hand-written functions: 20,000 evaluations over a table of
 * 1,000 transactions. The ratio of both, taken in one run, hardly depends on the machine. It should stay below 1.5.
 *
 * After every ten evaluations the customer chooses something. The next `filter` or `groupBy` then takes two to ten times
 * as long as a loop written by hand: every cell is read by its column's type, and the result can be asked again. Until
 * the next choice the table knows the result.
 */
import { join } from "node:path";
import { root } from "../build.js";
import { compile } from "../compile.js";

const evaluations = 20_000;
const rowCount = 1_000;

const categories = ["Groceries", "Travel", "Rent", "Health", "Fun"];
const monthNames =
  "January February March April May June July August September October November December".split(" ");

/** Category, month, amount and date of each transaction. */
const rows = Array.from({ length: rowCount }, (_, index) => {
  const month = (index % 12) + 1;
  const date = `2021-${String(month).padStart(2, "0")}-${String((index % 28) + 1).padStart(2, "0")}`;
  return /** @type {const} */ ([categories[index % 5], month, (index * 37) % 5000, date]);
});

/** @param {number} amount */
const writeAmount = (amount) => `$${amount.toFixed(2).replace(/\B(?=(\d{3})+\.)/g, ",")}`;

/** @type {[expression: string, byHand: () => unknown][]} */
const work = [
  [
    "transactions.filter('category', 'Travel').sum('amount')",
    () => {
      let total = 0;
      for (const row of rows) if (row[0] === "Travel") total += row[2];
      return total;
    },
  ],
  [
    "transactions.groupBy('month', 'amount', 'sum').last('amount')",
    () => {
      const totals = new Map();
      for (const row of rows) totals.set(row[1], (totals.get(row[1]) ?? 0) + row[2]);
      return [...totals.values()].pop();
    },
  ],
  [
    "Amount transactions.sum('amount') format='@###,###,###.00'",
    () => {
      let total = 0;
      for (const row of rows) total += row[2];
      return writeAmount(total);
    },
  ],
  ["Amount budget format='@###,###,###.00'", () => writeAmount(budget)],
  [
    "Date transactions.last('date') format='MMMM d'",
    () => {
      const [, month, day] = (rows[rows.length - 1]?.[3] ?? "").split("-");
      return `${monthNames[Number(month) - 1]} ${Number(day)}`;
    },
  ],
];
const budget = 1234.5;

const rounds = evaluations / work.length;

/** The shortest of five measurements, since other programs use the machine too. @param {() => unknown} run */
function measure(run) {
  const times = Array.from({ length: 5 }, () => {
    const start = performance.now();
    for (let i = 0; i < rounds; i++) run();
    return performance.now() - start;
  });
  return Math.min(...times);
}

export async function measureExpressions() {
  const code = await compile(join(root, "src/processing/index.ts"), "es");
  const { Expression, StoryModel } = await import(
    `data:text/javascript;base64,${Buffer.from(code).toString("base64")}`
  );
  const cols = ["category", "month", "amount", "date"];
  const attributesTypes = ["PText", "PNumber", "PAmount", null];
  const facts = { transactions: { type: "PTable", cols, rows, attributesTypes }, budget };
  const model = new StoryModel(null, { facts });

  const total = { expressions: 0, byHand: 0 };
  for (const [text, byHand] of work) {
    let count = 0;
    const evaluate = () => {
      if (count++ % 10 === 0) model.setVarValue("choice", count);
      return new Expression(text).eval(model);
    };
    if (evaluate() !== byHand()) throw new Error(`'${text}' gives ${evaluate()}, by hand ${byHand()}`);
    const [expressions, hand] = [measure(evaluate), measure(byHand)];
    total.expressions += expressions;
    total.byHand += hand;
    console.log(
      `${(expressions / hand).toFixed(1).padStart(6)}  ${expressions.toFixed(1).padStart(6)} ms  ${text}`,
    );
  }
  const ratio = (total.expressions / total.byHand).toFixed(2);
  console.log(
    `${evaluations} evaluations: ${Math.round(total.expressions)} ms, by hand ${Math.round(total.byHand)} ms`,
  );
  console.log(`ratio ${ratio}`);
}
