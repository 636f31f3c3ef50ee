/*
 * Runs whole stories in the browser, from dialog definitions and texts to what a reader sees and
 * can press. Most tests build dialogs with say and ask, open them with the helper below, press
 * buttons by their label and compare the texts that are then shown. The definitions carry the
 * logic: conditions pick the next dialog, and variables set by choices feed later conditions,
 * defaults and texts. Language, configuration and spies are shared by the page, so what a test
 * changes there has to be undone or must not matter to the next one.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { quorvane, settings, storySettings } from "#core";
import type { BlockDefinition, BlockLayout, DialogDefinition } from "#processing";
import {
  Block,
  type BlockClass,
  BlockRenderer,
  blockClasses,
  Story,
  type StoryConfig,
  StoryPreview,
} from "#story";
import { skinWith } from "../blocks/skin-with";
import { choice } from "../choice-block";
import { makeStoryElement, openStory, recordFailures } from "../open-story";
import { readFromLeft } from "../read-page";

/**
 * The results look at the page anew at each call, so they can be used again after a choice. shown
 * gives one entry per text block and leaves out the labels of buttons; press clicks the first
 * match and does nothing if there is none.
 */
function open(dialogs: DialogDefinition[], texts: Record<string, string>, config?: Partial<StoryConfig>) {
  const { story, element } = openStory(dialogs, texts, config);
  return {
    story,
    element,
    shown: () => [...element.querySelectorAll(".pstory-block-text")].map((el) => el.textContent?.trim()),
    press: (label: string) => {
      const buttons = [...element.querySelectorAll<HTMLElement>("button, [role=button]")];
      buttons.find(({ textContent }) => textContent === label)?.click();
    },
  };
}

const say = (id: string, next?: DialogDefinition["next"]): DialogDefinition => ({
  id,
  next,
  blocks: [{ type: "txt", txt: id }],
});

/**
 * An answer is also the id of the dialog that it leads to: "yes" gives the target "yes" with the
 * condition answer == 'yes'. There is no target without a condition, so the story waits here until
 * a choice is made.
 */
const ask = (id: string, ...answers: string[]): DialogDefinition => ({
  id,
  next: answers.map((answer) => ({ target: answer, cond: `answer == '${answer}'` })),
  blocks: answers.map(choice),
});

test("a story shows the dialogs that its conditions select, each once, and logs a missing one", () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  const { shown } = open(
    [
      say("start", [
        { target: "never", cond: "1 > 2" },
        { target: "broken", cond: "1 +" },
        { target: "missing" },
        { target: "middle" },
      ]),
      say("middle", { target: "end" }),
      say("end", { target: "start" }),
      say("never"),
      say("broken"),
    ],
    { start: "Your bill", middle: "went up", end: "by $5", never: "never", broken: "broken" },
  );
  // From "start" the first condition is false, the second can't be evaluated and the third target
  // has no dialog, so "middle" is the first that can follow. "end" points back to "start", which
  // is not shown a second time. The exact list of log calls also means that the broken condition
  // is not logged with console.error.
  expect(shown()).toEqual(["Your bill", "went up", "by $5"]);
  expect(log.mock.calls).toEqual([[expect.stringContaining("dialog definition for target: missing")]]);
});

test.each([
  ["ירידה של -3% החודש", "-3%"],
  ["ההוצאות: {{change}}% מהחודש", "-7%"],
  ["היתרה היא {{balance}} היום", "-₪1,250.50"],
  // A range, a hyphen and a dash stay as they are.
  ["הריבית היא 3%-5% לשנה", "5%-3%"],
  ["כרטיס ****-1234 חויב", "1234-****"],
  ["נטפליקס - 3 חיובים", "3 - "],
])("in Hebrew the minus of a number in a text stands in front of it: %s", (text, expected) => {
  // The number -7 goes through the placeholder, so "{{change}}%" has to read "-7%"; the balance is
  // already formatted text with its minus in front of the currency sign.
  const data = { change: -7, balance: "-₪1,250.50" };
  const { element } = open([say("a")], { a: text }, { lang: "he", data });
  // The language outlives the story, so it is reset for the tests that follow.
  onTestFinished(() => storySettings.setLanguage());
  expect(readFromLeft(element)).toContain(expected);
});

test("a choice replaces the dialogs below it", () => {
  const { shown, press } = open(
    [ask("ask", "yes", "no"), say("yes", { target: "end" }), say("no"), say("end")],
    { yes: "Good", no: "A pity", end: "Bye" },
  );
  // The question has buttons but no text block, so the list is empty until an answer is given.
  expect(shown()).toEqual([]);
  press("yes");
  expect(shown()).toEqual(["Good", "Bye"]);
  press("no");
  expect(shown()).toEqual(["A pity"]);
});

test("a choice in a column continues the story like any other, and is dropped with its dialog", () => {
  // The variable of this choice is "reason" instead of the usual "answer", and its button lies one
  // level deeper, inside a column. Both the condition of "why" and the removal of the value depend
  // on the story finding it there.
  const inColumn: DialogDefinition = {
    id: "more",
    next: { target: "why", cond: "reason == 'rent'" },
    blocks: [{ type: "h-box", columns: [{ width: 12, blocks: [{ ...choice("rent"), var: "reason" }] }] }],
  };
  const { shown, press, story } = open([ask("ask", "more", "less"), inColumn, say("why"), say("less")], {
    why: "Because of the rent",
    less: "Good",
  });
  press("more");
  press("rent");
  expect(shown()).toEqual(["Because of the rent"]);
  press("less");
  expect(shown()).toEqual(["Good"]);
  // With "more" gone its variable must go too, or a later condition on "reason" would still see
  // "rent".
  expect(story.model.getVarValue("reason")).toBeFalsy();
});

test("a bank's own story and block set the members that ours have", () => {
  class BankImage extends (blockClasses.ImageBlock as BlockClass) {
    override localBaseUrl = "/bank";
  }
  class BankStory extends Story {
    constructor(config: StoryConfig) {
      super(config);
      // These members are assigned after super() has returned, so the constructor of Story can't
      // have seen them. The story has to read them when it starts; if it kept what it had in the
      // constructor, the title, the user id and the image block would be missing.
      this.uxCtrl = skinWith("image", { blockClass: BankImage });
      this.parent = { config: { userId: "anna" } };
      this.cfg = { ...config, showTitle: true };
    }
  }
  const element = makeStoryElement();
  const texts: unknown = { title: { en: { txt: "Your bill" } }, only: { en: { url: "bill" } } };
  const flowDef = { dialogs: [{ id: "only", blocks: [{ type: "image", url: "url" }] }] };
  const story = new BankStory({ flowDef, texts: texts as StoryConfig["texts"] });
  story.start(element);
  expect(document.querySelector(".pstory-title-text")?.textContent).toBe("Your bill");
  expect(story.startConfig?.userId).toBe("anna");
  const picture = element.querySelector("img");
  // No image has to fail to load for this: the event alone makes the block take its substitute
  // from localBaseUrl, which is why the address then begins with "/bank/".
  picture?.dispatchEvent(new Event("error"));
  expect(picture?.getAttribute("src")).toMatch(/^\/bank\//);
});

test("blocks in columns are called when the story scrolls", () => {
  // The spy sits on the prototype of Block, so it counts calls for all blocks that inherit the
  // method. It has to be in place before the scroll event is sent.
  const handleEvent = vi.spyOn(Block.prototype, "handleEvent");
  const column = { width: 12, blocks: [{ type: "txt", txt: "inside" }] };
  const { story } = open([{ id: "start", blocks: [{ type: "h-box", columns: [column] }] }], {
    inside: "Inside",
  });
  story.frameEl.dispatchEvent(new Event("scroll"));
  expect(handleEvent).toHaveBeenCalledExactlyOnceWith(["scroll"]);
});

test("a removed block changes nothing", () => {
  const more = { id: "more", blocks: [{ ...choice("late"), var: "reason" }] };
  const { element, press, shown, story } = open([ask("ask", "more", "less"), more, say("less")], {
    less: "Good",
  });
  press("more");
  // The button is kept from before the removal, since it can't be found on the page afterwards.
  // Its click stands for one that arrives late, and must neither set "reason" nor change the
  // dialogs.
  const gone = [...element.querySelectorAll("button")].find(({ textContent }) => textContent === "late");
  press("less");
  gone?.click();
  expect(shown()).toEqual(["Good"]);
  expect(story.model.getVarValue("reason")).toBeFalsy();
});

test.each<[string, DialogDefinition[], Record<string, string>]>([
  ["a script in a text", [say("start")], { start: "<script>steal()</script> hello" }],
  ["no dialogs", [], {}],
  ["no block that can be shown", [{ id: "start", blocks: [{ type: "unheard-of" }] }], {}],
])("%s leads to the error screen of the story widget", (_name, dialogs, texts) => {
  // The failure comes while the story opens, so the recording has to begin before that.
  const failures = recordFailures();
  open(dialogs, texts);
  expect(failures).toHaveBeenCalledOnce();
});

test("a failure after a choice shows the error screen too", () => {
  const answer = { ...say("text"), id: "yes" };
  const { press } = open([ask("ask", "yes"), answer], { text: "<script>steal()</script> hello" });
  // Recording begins after the opening, so the one failure that is counted comes from the choice.
  // The dialog "yes" shows the text with the key "text", which holds the script.
  const failures = recordFailures();
  press("yes");
  expect(failures).toHaveBeenCalledOnce();
});

test("a dialog with only hidden blocks is empty, and the story continues", () => {
  // The condition is on the block and not on the dialog, so the dialog itself is still visited and
  // its next target is followed.
  const { shown } = open(
    [
      { id: "start", next: { target: "end" }, blocks: [{ type: "txt", txt: "start", showIf: "1 > 2" }] },
      say("end"),
    ],
    { start: "hidden", end: "shown" },
  );
  expect(shown()).toEqual(["shown"]);
});

test("the title is in the bar above the story, with all figures that can be evaluated", () => {
  // The placeholder {{1 +}} can't be evaluated, and an error may be logged for it. It stays in the
  // title as it was written, while the one before it becomes $12.
  vi.spyOn(console, "error").mockReturnValue();
  settings.setConfig({ supportHtmlTagInProcessor: true });
  const texts: unknown = { title: { en: { txt: "You spent {{utils.formatAmount(spent)}} {{1 +}}" } } };
  open([say("start")], {}, { showTitle: true, texts: texts as StoryConfig["texts"], data: { spent: 12 } });
  const title = document.querySelector(".pstory-title-text");
  expect(title?.textContent).toBe("You spent $12 {{1 +}}");
  expect(title?.getAttribute("aria-label")).toBe("You spent $12 {{1 +}}, heading level 1");
});

// A title that lacks the language of the story falls back to the English one. A number is shown as
// text, and an object as an empty title instead of "[object Object]".
test.each([
  [{ en: { txt: "Your bill" } }, "he", "Your bill"],
  [{ en: { txt: 2026 } }, "en", "2026"],
  [{ en: { txt: {} } }, "en", ""],
  [{ en: { txt: "Your bill" }, he: { txt: "החשבון" } }, "he", "החשבון"],
])("of the titles %j a story in %s has the title %s", (title, lang, expected) => {
  open([say("start")], {}, { showTitle: true, texts: { title } as unknown as StoryConfig["texts"], lang });
  expect(document.querySelector(".pstory-title-text")?.textContent).toBe(expected);
});

// The choices may come as an object or as JSON text. Text that can't be parsed is treated as no
// choices, so the story waits at its question and shows no text.
test.each([
  [{ answer: "yes" }, ["Good"]],
  ['{ "answer": "yes" }', ["Good"]],
  ["no JSON", []],
])("a story that was opened with the choices %j continues from them", (choices, expected) => {
  quorvane.config.teaserVariablesPayload = choices;
  // The configuration is shared by the page; a payload left in it would answer the questions of
  // later stories.
  onTestFinished(() => {
    delete quorvane.config.teaserVariablesPayload;
  });
  const { shown } = open([ask("ask", "yes"), say("yes")], { yes: "Good" });
  expect(shown()).toEqual(expected);
});

test("the arrow keys move from block to block and into columns", () => {
  const column = { width: 12, blocks: [{ type: "txt", txt: "inside" }] };
  const { element } = open(
    [
      {
        id: "start",
        blocks: [
          { type: "txt", txt: "first" },
          { type: "h-box", columns: [column] },
          { type: "txt", txt: "last" },
        ],
      },
    ],
    { first: "First", inside: "Inside", last: "Last" },
  );
  // The event starts at the focused element and bubbles, so a press after a move acts on the block
  // that was reached by it.
  const press = (key: string) =>
    document.activeElement?.dispatchEvent(new KeyboardEvent("keyup", { key, bubbles: true }));
  const first = element.querySelector<HTMLElement>(".pstory-block-content");
  // A tabIndex of -1 lets a script focus the element without making it a stop for the Tab key.
  if (first) first.tabIndex = -1;
  first?.focus();
  const road = ["ArrowRight", "ArrowRight", "ArrowLeft"].map((key) => {
    press(key);
    return document.activeElement?.textContent?.trim();
  });
  // The column box is not a stop of its own: from "First" the focus goes straight to "Inside",
  // then to "Last" and back.
  expect(road).toEqual(["Inside", "Last", "Inside"]);
});

test("a host may show one dialog at a time, with buttons for next, back and close", () => {
  const closeHandler = vi.fn();
  const { shown, press, element } = open(
    [
      say("start", { target: "hidden" }),
      { ...say("hidden", { target: "middle" }), showIf: "1 > 2" },
      say("middle", { target: "end" }),
      say("end"),
    ],
    { start: "First", hidden: "Hidden", middle: "Second", end: "Last" },
    { isSingleDialogMode: true, closeHandler },
  );
  const buttons = () =>
    [...element.querySelectorAll(".pstory-dialog-btn")].map((button) => button.textContent);
  // An entry joins the text of the dialog with its buttons, so both are compared in one go. The
  // empty label is there to record the opening state. "Hidden" appears in neither direction, and
  // on the last dialog Close stands where Continue was.
  const seen = ["", "Continue", "Continue", "Previous", "Continue"].map((label) => {
    press(label);
    return [...shown(), ...buttons()].join(" ");
  });
  const second = "Second Continue Previous";
  expect(seen).toEqual(["First Continue", second, "Last Close Previous", second, "Last Close Previous"]);
  press("Close");
  expect(closeHandler).toHaveBeenCalledOnce();
});

test("a preview shows one dialog, marks a block, and does not change after a choice", () => {
  const element = makeStoryElement();
  const dialogs = [say("start"), { ...ask("ask", "yes"), blocks: [choice("yes"), choice("no")] }, say("yes")];
  // blockIndex counts from 0, so 1 marks the second block, "no". The dialog list does contain the
  // target "yes", which shows that the click is what the preview ignores, not that there was
  // nowhere to go.
  new StoryPreview({ flowDef: { dialogs }, dialogId: "ask", blockIndex: 1 }).start(element);
  element.querySelector("button")?.click();
  expect(element.querySelectorAll(".pstory-dialog-frame")).toHaveLength(1);
  expect(element.querySelector(".pstory-preview-block")?.textContent).toBe("no");
});

test("blocks can be drawn without a story, and their choices reach the caller", () => {
  const element = makeStoryElement();
  const notifyEvent = vi.fn();
  const renderer = new BlockRenderer({ notifyEvent });
  renderer.renderBlocks(element, [{ type: "txt", text: "Old" }]);
  renderer.renderBlocks(element, [{ type: "txt", text: "New" }, choice("yes")]);
  element.querySelector("button")?.click();
  // The pattern is anchored at "New", so the text of the first call must be gone: a second
  // renderBlocks replaces the content of the element instead of adding to it.
  expect(element.textContent?.trim()).toMatch(/^New\s+yes$/);
  expect(notifyEvent).toHaveBeenCalledWith(expect.anything(), "setSelectedValue", "yes");
});

test("a story may contain null for absent values, ids of mixed types, and false as a condition", () => {
  // Covers a null list of blocks, a null inside a list, a null as next, and ids as both numbers
  // and strings. The last dialog is hidden by the value false, not by a text to be evaluated. What
  // remains visible is the year, a number where a text is expected.
  const dialogs = [
    { id: 1, blocks: null, next: { target: "2" } },
    {
      id: "2",
      blocks: [{ type: "txt", txt: "year" }, null, { type: "txt", txt: "hidden", showIf: false }],
      next: [{ target: 3 }],
    },
    { id: 3, showIf: false, blocks: [{ type: "txt", txt: "hidden" }], next: null },
  ] as unknown as DialogDefinition[];
  const { shown } = open(dialogs, { year: 2026 as unknown as string, hidden: "Hidden" });
  expect(shown()).toEqual(["2026"]);
});

/** Buttons for the rows of a table, of which the first one is chosen. */
const chooseShop = (src: string): BlockDefinition => ({
  type: "buttons",
  var: "shop",
  default: `${src}.first('id')`,
  options: [{ type: "data", src, txt: "name" }],
});

const monthNames = { month1: "April", month2: "May" };
/**
 * The default is the string "1" while the option ids are numbers, and the tests below need the two
 * to match: they count on April being chosen at first.
 */
const chooseMonth: BlockDefinition = {
  type: "buttons",
  var: "month",
  default: "1",
  options: [1, 2].map((id) => ({ id, txt: `month${id}` })),
};

// The dialog is hidden, yet later texts need its variable, so its choice has to be made without
// the reader. The preset names the row "b", and the row supplies the amount 12.
test("of a hidden selector, the only option is chosen, with its present amount", () => {
  const data = { shops: { type: "PTable", cols: ["id", "name", "amount"], rows: [["b", "Baker", 12]] } };
  const { story, shown } = open(
    [{ ...say("only", { target: "paid" }), showIf: "1 > 2", blocks: [chooseShop("shops")] }, say("paid")],
    { name: "{{name}}", paid: "{{shop.name}}: {{shop.amount}}" },
    { data, presets: { shop: "b" } },
  );
  expect(shown()).toEqual(["Baker: 12"]);
  // The rows are replaced in the object that the story was given. The chosen id stays "b", so
  // after the refresh its amount must come from the new row, 15, and not from the row found at the
  // opening.
  data.shops.rows = [["b", "Baker", 15]];
  story.refresh();
  expect(shown()).toEqual(["Baker: 15"]);
});

test("a choice brings back the defaults below it, also if a hidden dialog above has the same variable", () => {
  const rows = [
    ["b", "Baker", 1],
    ["g", "Grocer", 2],
  ];
  // April has id 1, so the filter leaves Baker and the default takes it. May has id 2, which
  // leaves Grocer; the shop chosen before no longer fits and must give way to the new default. The
  // hidden dialog "all" also sets "shop", and must not be taken for the place where that variable
  // belongs.
  const data = { shops: { type: "PTable", cols: ["id", "name", "month"], rows } };
  const { shown, press } = open(
    [
      {
        id: "all",
        showIf: "1 > 2",
        next: { target: "month" },
        blocks: [{ type: "buttons", var: "shop", options: [{ id: "all", txt: "all" }] }],
      },
      { id: "month", next: { target: "shop" }, blocks: [chooseMonth] },
      { id: "shop", next: { target: "paid" }, blocks: [chooseShop("shops.filter('month', month.id)")] },
      say("paid"),
    ],
    { ...monthNames, all: "All", name: "{{name}}", paid: "{{shop.name}}" },
    { data },
  );
  expect(shown()).toEqual(["Baker"]);
  press("May");
  expect(shown()).toEqual(["Grocer"]);
});

test("a choice keeps those above it, also if a hidden dialog below has the same variable", () => {
  const rows = [
    ["b", "Baker"],
    ["g", "Grocer"],
  ];
  const { shown, press } = open(
    [
      { id: "month", next: { target: "shop" }, blocks: [chooseMonth] },
      { id: "shop", next: { target: "hidden" }, blocks: [chooseShop("shops")] },
      { id: "hidden", showIf: "1 > 2", next: { target: "paid" }, blocks: [chooseMonth] },
      say("paid"),
    ],
    { ...monthNames, name: "{{name}}", paid: "{{shop.name}}, month {{month.id}}" },
    { data: { shops: { type: "PTable", cols: ["id", "name"], rows } } },
  );
  press("May");
  press("Grocer");
  // The hidden dialog has the month selector with its default of 1. If that default were applied
  // again after the choice of a shop, the text would end in "month 1".
  expect(shown()).toEqual(["Grocer, month 2"]);
});

test("a hidden question does not stop the story", () => {
  // The dialog itself is visible and its next target has no condition, so the story can go on
  // although nobody answers.
  const question = { ...choice("yes"), class: "quorv-radio-buttons", buttonType: "button", showIf: "1 > 2" };
  const { shown } = open([{ id: "ask", blocks: [question], next: { target: "end" } }, say("end")], {
    end: "Bye",
  });
  expect(shown()).toEqual(["Bye"]);
});

test("without a story, a block without a value is empty, and one that can't be drawn is left out", () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  const element = makeStoryElement();
  const types = ["txt", "date-box", "image", "textboxes", "tranList", "buttons", "compare-block"];
  const layouts = [
    ...types.map((type) => ({ type })),
    null,
    { type: "unheard-of" },
    { type: "txt", text: "Last" },
  ];
  new BlockRenderer({ notifyEvent() {} }).renderBlocks(element, layouts as BlockLayout[]);
  expect(element.textContent?.trim()).toMatch(/Last$/);
  // One logged message is expected in all: blocks without a value are no error, and null is passed
  // over silently. "Last" at the end shows that drawing goes on after the unknown type.
  expect(log.mock.calls.map(([message]) => message)).toEqual([expect.stringContaining("'unheard-of'")]);
});
