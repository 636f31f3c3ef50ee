/*
 * Follows a change of a payment's category or tag: describeChanges turns it into events and
 * reports, writeChanges puts it into the facts, and undoChanges takes it back with the value that
 * writeChanges returned. Facts come as tables of cols and rows or as lists of maps, and a change
 * must show in both. Writing alters the facts in place, so the tests start from newly made ones.
 */
import { expect, test } from "vitest";
import { storySettings } from "#core";
import { Expression, StoryModel } from "#processing";
import { type Change, describeChanges, undoChanges, writeChanges } from "../../../src/enrichment/changes";

const toGifts = (isForAll = false): Change[] => [
  { kind: "category", value: "gifts", name: "Gifts", isForAll },
];
const tagged = (value: string | null, isForAll = false): Change[] => [{ kind: "tag", value, isForAll }];

test.each([
  [
    [...toGifts(true), ...tagged("Noa", true)],
    "Bakery",
    [
      ["userCategorySingleTx", "7", "gifts", "TransactionCategoryUpdateSingle", "7 gifts"],
      ["userCategory", "Bakery", "gifts", "TransactionCategoryUpdate", "Bakery gifts"],
      ["userPersonalTagSingleTx", "7", "Noa", "TransactionPersonalTagUpdateSingle", "7 ‘Noa’"],
      ["userPersonalTag", "Bakery", "Noa", "TransactionPersonalTagUpdate", "Bakery ‘Noa’"],
    ],
  ],
  [
    tagged(null),
    "Bakery",
    [["userPersonalTagSingleTx", "7", null, "TransactionPersonalTagUpdateSingle", "7 ‘null’"]],
  ],
  [toGifts(true), "", [["userCategorySingleTx", "7", "gifts", "TransactionCategoryUpdateSingle", "7 gifts"]]],
])("the change %j of a payment to '%s' is requested and reported", (changes, txDevice, expected) => {
  const { events, reports } = describeChanges({ txId: 7, txDevice }, changes);
  // The report at an index belongs to the event at the same index. A change for all gives two
  // pairs, first for the payment by its id as text, then for the merchant. With an empty merchant
  // there is nothing to name, so one pair remains.
  const rows = events.map(({ assetAlias, assetId, value }, i) => {
    return [assetAlias, assetId, value, reports[i]?.type, reports[i]?.value];
  });
  expect(rows).toEqual(expected);
});

/**
 * Payments 7 and 8 share a merchant, while 9 and 10 have an empty one. The id 7 is a number in one
 * table and text in another, and one row is null. The last table also has an id 7, but its rows
 * are not payments and must stay untouched.
 */
const makeFacts = () => ({
  paid: {
    cols: ["id", "device", "category", "categoryDescription", "userTag"],
    rows: [
      [7, "Bakery", "dining", { en: "Dining", he: "מסעדות" }, null],
      [8, "Bakery", "dining", { en: "Dining", he: "מסעדות" }, "Office"],
      [9, "", "travel", "Travel", null],
      [10, "", "travel", "Travel", null],
    ],
  },
  largest: { cols: ["category", "id"], rows: [["dining", "7"], null] },
  categories: { cols: ["id", "name"], rows: [[7, "Seventh"]] },
});

const categories = ({ paid, largest }: ReturnType<typeof makeFacts>) =>
  [...paid.rows.map((row) => row[2]), largest.rows[0]?.[0]].join(" ");

test("a change is written to the payment in all facts, and to other payments of its merchant if it is for all", () => {
  const facts = makeFacts();
  writeChanges(facts, { txId: "7", txDevice: "Bakery" }, toGifts());
  expect(categories(facts)).toBe("gifts dining travel travel gifts");
  writeChanges(facts, { txId: "7", txDevice: "Bakery" }, toGifts(true));
  // Two empty merchants are not the same merchant: payment 9 changes and 10 keeps travel.
  writeChanges(facts, { txId: 9, txDevice: "" }, toGifts(true));
  expect(categories(facts)).toBe("gifts gifts gifts travel gifts");
  // The new name replaces the entry of the story's language, and the other translation stays.
  expect(facts.paid.rows[0]?.[3]).toEqual({ en: "Gifts", he: "מסעדות" });
  expect(facts.categories).toEqual(makeFacts().categories);
});

test.each([
  ["by its name in the story's language", { en: "Bakery", he: "מאפייה" }, "מאפייה"],
  ["by the only name that it has", { en: "Bakery" }, "Bakery"],
  ["by its number", 12, 12],
])("a merchant is found %s", (_name, device, txDevice) => {
  storySettings.copyMap();
  // These settings are one shared object, so the language is set back at the end, or Hebrew would
  // carry over into later tests.
  storySettings.setLanguage("he");
  const facts = { paid: { cols: ["id", "category", "device"], rows: [[1, "", device]] } };
  // No row has the id 2, so the row can be found by its merchant alone.
  writeChanges(facts, { txId: 2, txDevice }, toGifts(true));
  expect(facts.paid.rows[0]?.[1]).toBe("gifts");
  storySettings.setLanguage("en");
});

test.each(["rows", "data"])(
  "a payment in a list of maps under '%s' shows a change and its first tag, until the change is refused",
  (member) => {
    const payments = [{ id: 7, category: "dining" }, { id: 8 }];
    const model = new StoryModel(null, { facts: { paid: { type: "PObjList", [member]: payments } } });
    const text = `paid.first('category') + ', ' + facts.paid.${member}[0].category + ', ' + paid.first('userTag')`;
    const shown = () => {
      // Drops the values that the model has kept, so the expression reads the facts as they are
      // now.
      model.forgetValues();
      return new Expression(text).eval(model);
    };
    const written = writeChanges(model.facts, { txId: 7 }, [...toGifts(), ...tagged("Noa")]);
    expect(shown()).toBe("gifts, gifts, Noa");
    undoChanges(written);
    // The payment had no tag member before the change, and after the undo its tag reads as empty
    // again.
    expect(shown()).toBe("dining, dining, ");
  },
);

test("refused changes are undone, but later changes stay", () => {
  const facts = makeFacts();
  const tag = () => facts.paid.rows[1]?.[4];
  const write = (text: string) => writeChanges(facts, { txId: 8 }, tagged(text));
  const [first, second, third] = [write("One"), write("Two"), write("Three")];
  // "Two" is already covered by "Three", so the shown tag stays. The undo is still remembered:
  // when "Three" is undone next, the tag goes back past "Two" to "One".
  undoChanges(second);
  expect(tag()).toBe("Three");
  undoChanges(third);
  expect(tag()).toBe("One");
  write("Four");
  // "One" lies below "Four" by now, so undoing it changes nothing that is shown.
  undoChanges(first);
  expect(tag()).toBe("Four");
  undoChanges(write("Five"));
  expect(tag()).toBe("Four");
});
