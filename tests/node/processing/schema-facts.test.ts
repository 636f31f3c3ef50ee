/*
 * Builds a new table fact from a schema with one source and one computed column, and checks both
 * the result and the message when either expression fails.
 */
import { expect, test } from "vitest";
import { createSchemaFacts } from "#processing";

const facts = {
  payments: { type: "PTable", cols: ["amount"], rows: [[5], [7]] },
  rate: 2,
};

const schema = (source: string, expression: string) => ({
  facts,
  expressions: { half: "rate / 4" },
  factsConfiguration: {
    schemaFacts: [
      {
        fact: {
          name: "prepared",
          type: "PTable",
          source,
          cols: [{ name: "total", expression, type: "PAmount" }],
        },
      },
    ],
  },
});

test("a fact is made from each row of its source, and its expressions can use the whole story", () => {
  // The column expression sees the row's amount as well as the story's rate and half. With half =
  // 2 / 4 = 0.5, the rows give 5 * 2 + 0.5 = 10.5 and 7 * 2 + 0.5 = 14.5.
  expect(createSchemaFacts(schema("payments", "amount * rate + half"))).toEqual({
    newFacts: {
      prepared: { type: "PTable", cols: ["total"], rows: [[10.5], [14.5]], attributesTypes: ["PAmount"] },
    },
  });
});

test.each([
  [
    "payments.nothing()",
    "amount",
    "schemaFact source expression. Error message: PExp.eval('payments.nothing()')",
  ],
  [
    "payments",
    "amount.nothing()",
    "schemaFact column expression. Error message: PExp.eval('amount.nothing()')",
  ],
])("if %s or %s fails, the error names its part of the schema", (source, expression, message) => {
  expect(() => createSchemaFacts(schema(source, expression))).toThrow(message);
});
