/*
 * Checks how ActionProcessor fills in the payload of an action from the facts and expressions of a
 * story and from the values passed along, and what it does with a value that it can't evaluate.
 * The story model is shared by the tests.
 */
import { expect, test, vi } from "vitest";
import { ActionProcessor, StoryModel } from "#processing";

const story = new StoryModel(null, {
  facts: {
    account: { id: 17, name: "Savings", limit: null },
    payments: { type: "PTable", cols: ["id"], rows: [] },
    constructor: 5,
    fees: 0,
  },
  expressions: { greeting: "'Hello ' + account.name" },
});

// Double braces mark an expression. A bare text is tried as one too, but is kept if it gives no
// usable value, as with "Amount due" or "toString". Nested values are filled in as well: with 40
// chosen, the deep one gives 41.
test.each([
  ["{{account.id}}", 17],
  ["account.name.toUpperCase()", "SAVINGS"],
  ["greeting", "Hello Savings"],
  ["fees", 0],
  ["{{Amount chosen}}", "$40"],
  ["'quoted'", "quoted"],
  ["Amount due", "Amount due"],
  ["Tom's budget", "Tom's budget"],
  ["See 'Budgets'", "See 'Budgets'"],
  ["manage-budgets", "manage-budgets"],
  ["toString", "toString"],
  ["42", "42"],
  [42, 42],
  [false, false],
  [null, {}],
  [
    ["{{chosen}}", { deep: "{{chosen + 1}}" }],
    [40, { deep: 41 }],
  ],
])("for the value %j the host gets %j", (leaf, expected) => {
  // Both names are those of facts as well.
  const action = { actionId: "fees", actionType: "greeting", payload: { leaf } };
  const stored = JSON.stringify(action);
  // If more than the payload were evaluated, the id would become 0 and the type "Hello Savings".
  expect(new ActionProcessor().processAction(action, { chosen: 40 }, story)).toEqual({
    actionId: "fees",
    actionType: "greeting",
    payload: { leaf: expected },
  });
  expect(JSON.stringify(action)).toBe(stored);
});

test("an action is sent without a value that can't be evaluated, and the value is logged", () => {
  const report = vi.fn();
  const payload = {
    account: "{{account.id}}",
    limit: "{{account.limit}}",
    who: "{{nobody}}",
    place: "payments",
  };
  const processed = new ActionProcessor().processAction({ payload }, null, story, report);
  // Null is a value and is sent, while the name that can't be resolved loses its key. "payments"
  // names a table, so the text itself is sent.
  expect(processed).toEqual({ payload: { account: 17, limit: null, place: "payments" } });
  expect(report.mock.calls.map(([message]) => message)).toEqual(["The action is sent without 'who': "]);
});
