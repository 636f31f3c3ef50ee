import { beforeEach, describe, expect, test, vi } from "vitest";
import { storySettings } from "#core";
import { Expression, StoryModel, TextTemplate, TypedTable } from "#processing";
import { resetStorySettings } from "./story-settings";

/**
 * Each file in cases/ is one table: a story, and expressions or templates with their results or error texts. Names are
 * looked up in `row` first, then in the story. `settings` are those of the story, and `text` is for a value that JSON
 * does not have, such as NaN.
 */
interface Case {
  expression?: string;
  template?: string;
  row?: Record<string, unknown>;
  settings?: Record<string, unknown>;
  gives?: unknown;
  text?: string;
  fails?: string;
}

interface CaseTable {
  story?: { facts?: Record<string, unknown>; expressions?: Record<string, string> };
  settings?: Record<string, unknown>;
  cases: Case[];
}

const tables = import.meta.glob<CaseTable>("./cases/*.json", { eager: true, import: "default" });

const plain = (value: unknown) =>
  value instanceof TypedTable ? { cols: value.getData().cols, rows: value.getData().rows } : value;

beforeEach(() => {
  resetStorySettings();
  // Many cases fail on purpose, which is logged.
  vi.spyOn(console, "error").mockReturnValue();
});

describe.each(Object.entries(tables))("%s", (_file, { story, settings, cases }) => {
  test.each(cases.map((each) => [each.expression ?? each.template, each] as const))("%s", (_text, each) => {
    Object.assign(storySettings.configMap, settings, each.settings);
    const model = new StoryModel(null, story);
    const context = each.row ?? model;
    const work = () =>
      each.template === undefined
        ? new Expression(each.expression ?? "").eval(context, model)
        : new TextTemplate(each.template, model).process(context, model);

    if (each.fails !== undefined) expect(work).toThrow(each.fails);
    else if (each.text !== undefined) expect(String(work())).toBe(each.text);
    else expect(plain(work())).toEqual(each.gives);
  });
});

test.each([
  ["patterns", (i: number) => `{{'${"a".repeat(400 + i)}!'.search('a*a*$')}}`],
  ["long texts", (i: number) => `{{'a'.repeat(${99_000 + i})}}`],
  ["joins", (i: number) => `{{utils.join(ids, ids, 'a.id!=b.id').size() + ${i}}}`],
])("many %s in a story are evaluated only until they would block the page", async (_what, write) => {
  const ids = { type: "PTable", cols: ["id"], rows: Array.from({ length: 300 }, (_, id) => [id]) };
  const isEvaluated = (i: number) => {
    try {
      const text = new TextTemplate(write(i), new StoryModel(null, { facts: { ids } }), () => {}).process();
      return !text.includes("{{");
    } catch {
      return false;
    }
  };
  const evaluated = Array.from({ length: 100 }, (_, i) => isEvaluated(i));
  expect([evaluated[0], evaluated[99]]).toEqual([true, false]);
  await new Promise((resolve) => setTimeout(resolve));
  expect(isEvaluated(0)).toBe(true);
});
