/*
 * Feeds stories with definitions and data of the wrong shape, and checks how far the damage goes.
 * Each story has two dialogs, the second of which ends with "Last", so that word shows that
 * drawing went on to the end. One odd value may cost its own row or block, while a table that
 * can't be read at all is reported as a failure of the story.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { DialogDefinition, StoryDefinition } from "#processing";
import { Block } from "#story";
import { openStory, recordFailures } from "../open-story";
import { find, read } from "../read-page";

let log: ReturnType<typeof vi.spyOn>;
// Keeps the expected errors out of the output, and gives each test a log to inspect.
beforeEach(() => {
  log = vi.spyOn(console, "error").mockReturnValue();
});

const spent = { type: "PTable", cols: ["id", "transaction", "amount"], rows: [["a", "Baker", 5]] };
const texts = { first: "First", last: "Last", tab: "Tab", why: "Why", yes: "Yes" };
const say = (txt: string) => ({ type: "txt", txt });
const list = { type: "tranList", src: "spent.filter('id', 'a')" };

/** Opens a story of two dialogs, the last of which has a text at its end. */
function open(first: unknown, last: object[], rest?: object, data: object = { spent }) {
  const dialogs = [
    { id: "first", blocks: first, next: { target: "last" } },
    { id: "last", blocks: [...last, say("last")] },
  ] as DialogDefinition[];
  const flowDef = { dialogs, ...rest } as StoryDefinition;
  // The flowDef in the config replaces the one that openStory builds. There the dialogs serve only
  // to file the texts under their ids.
  openStory(dialogs, texts, { flowDef, data: data as Record<string, unknown> });
  return read(find(".pstory-container"));
}

const tabs = [{ id: "in and out", txt: "tab" }];
const ring = { type: "pie-chart", src: "spent", sliceName: "transaction", sliceValue: "amount" };
const replies = { type: "buttons", subType: "feedbackQuestion", options: [{ type: "data", src: "spent" }] };
const lines = { type: "bar-chart", src: "spent", x: "transaction", y: "amount", benchmarkLines: "" };

// A row has a name, the arguments for open and the expected text. Patterns with both ^ and $ also
// rule out additional text, such as remains of a block that was left out.
test.each<[string, Parameters<typeof open>, RegExp]>([
  ["actions that are no list", [[say("first")], [], { actions: {} }], /^First Last$/],
  ["blocks that are no list", [{}, []], /^Last$/],
  ["a type that nobody draws", [[{ type: "radio-button", options: [{ id: 1 }] }], []], /^Last$/],
  [
    "a tab with blanks in its id",
    [[{ type: "tabs", default: "'in and out'", tabs }], [ring]],
    /^Tab .*Baker.* Last$/,
  ],
  ["a chart with an empty text for its lines", [[lines], []], /Baker Last$/],
  [
    "an answer in each language",
    [[replies], [], {}, { spent: { ...spent, cols: ["answerTxt"], rows: [[{ en: "Food" }]] } }],
    /^Food Last$/,
  ],
  [
    "a question with the page number 0",
    [
      [say("first")],
      [{ type: "trivia", pageNumber: 0, questionText: "why", answers: [{ id: 1, txt: "yes" }] }],
    ],
    /^First Why Yes Last$/,
  ],
  [
    "rows that are none among others",
    [[list], [], {}, { spent: { ...spent, rows: [3, ...spent.rows] } }],
    /Baker.* Last$/,
  ],
])("%s do not affect the rest of the story", (_name, story, expected) => {
  // Has to listen before the story is opened, because the failures are dispatched while it starts.
  const failures = recordFailures();
  expect(open(...story)).toMatch(expected);
  expect(failures).not.toHaveBeenCalled();
});

test("a block that fails while it is drawn is removed completely, and named in the log", () => {
  const afterRender = vi.spyOn(Block.prototype, "afterRender");
  // Only the first call fails, which is that of the chart. The texts after it are drawn as usual.
  afterRender.mockImplementationOnce(() => {
    throw new Error("no room");
  });
  // The chart already has its elements when afterRender fails, so they have to be taken out again.
  expect(open([{ ...ring, id: "shops" }, say("first")], [])).toBe("First Last");
  expect(log.mock.calls).toEqual([
    [expect.stringMatching(/'shops' of type 'pie-chart' can't be shown.*no room/)],
  ]);
});

// Each case replaces the rows or the cols of the valid table. In contrast to the 3 beside a good
// row above, nothing readable is left here.
test.each([{ rows: "" }, { rows: { 0: spent.rows[0] } }, { rows: [{ id: "a" }] }, { cols: {} }])(
  "payments with %j can't be read, and lead to the error screen",
  (odd) => {
    const failures = recordFailures();
    open([list], [], {}, { spent: { ...spent, ...odd } });
    expect(failures).toHaveBeenCalledOnce();
    expect(log.mock.lastCall).toEqual([expect.stringContaining("'spent' can't be read")]);
  },
);
