/*
 * Checks button blocks in a browser: choices, questions, toggles and links to pages of the app.
 * Most tests open a story whose first dialog holds the buttons and whose following dialogs have
 * conditions on the choice, so the texts that appear show which choice the story has taken. What
 * is sent to the host and what is reported is recorded afresh for each test. The last tests cover
 * versions, colours and blocks drawn without a story.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { texts as bankTexts, quorvane, settings } from "#core";
import type { BlockDefinition, DialogDefinition, StoryDefinition } from "#processing";
import { BlockRenderer, blockClasses, blockFactory, type StoryConfig } from "#story";
import { makeStoryElement, openStory } from "../open-story";
import { passDoubleTapTime, readFromLeft } from "../read-page";
import { recordCalls } from "./record-calls";
import { skinWith } from "./skin-with";

let recorded: ReturnType<typeof recordCalls>;

beforeEach(() => {
  recorded = recordCalls();
  // The configuration is shared by the whole page, so a theme set by one test would colour the
  // buttons of the next.
  quorvane.config.theme = undefined;
});

/**
 * Looks inside the story's container alone, so that other elements of the test page are not
 * counted.
 */
const findAll = <Found extends HTMLElement>(selector: string) => [
  ...document.querySelectorAll<Found>(`.pstory-container ${selector}`),
];
/**
 * Gives undefined if nothing matches, although the type does not say so.
 */
const find = <Found extends HTMLElement>(selector: string) => findAll<Found>(selector)[0] as Found;
/**
 * The texts of the text blocks, in page order. As the dialogs after a question hold one text each,
 * this tells where the story has gone.
 */
const shown = () => findAll(".pstory-block-text").map(({ textContent }) => textContent?.trim());

/**
 * The rest is spread last, so a test can replace the id and the variable. Two blocks that must not
 * share a choice need different variables.
 */
const buttons = (options: object[], rest: Partial<BlockDefinition> = {}): BlockDefinition => ({
  type: "buttons",
  id: "b",
  var: "choice",
  options,
  ...rest,
});

/**
 * These settings together make a block a question that the story waits for. The class has to be
 * exactly this one, as a test below shows.
 */
const question = { subType: "radio-button", class: "quorv-radio-buttons", buttonType: "button" };

const say = (id: string): DialogDefinition => ({ id, blocks: [{ type: "txt", txt: id }] });
/**
 * The three conditions exclude each other: the last one holds as long as nothing has been chosen,
 * so a story that doesn't wait shows "not chosen".
 */
const ask = (...blocks: BlockDefinition[]): DialogDefinition => ({
  id: "ask",
  next: [
    { target: "first", cond: "choice.id == 1" },
    { target: "second", cond: "choice.id == 2" },
    { target: "open", cond: "choice.context == null" },
  ],
  blocks,
});
const answers = [say("first"), say("second"), say("open")];
const texts = { first: "the first", second: "the second", open: "not chosen", one: "One", two: "Two" };
/**
 * The first option is the right answer. The second has no answer field and is reported as wrong
 * when the block is a question.
 */
const oneOrTwo = [
  { id: 1, txt: "one", answer: "true" },
  { id: 2, txt: "two" },
];

/**
 * The dialogs are given twice, as the story to show and inside the flow definition, where a test
 * can add actions beside them.
 */
const open = (dialogs: DialogDefinition[], rest?: Partial<StoryDefinition>, config?: Partial<StoryConfig>) =>
  openStory(dialogs, texts, { flowDef: { dialogs, ...rest }, ...config });

test("the words for controls and the minus sign are read in English if a bank's texts lack them", () => {
  // Gives the bank a single French text. The words "minus", "euros" and "button" are not among
  // them, so they must come from the English ones.
  bankTexts.overrideLanguageTexts("fr", { close: "Fermer" });
  settings.setConfig({ supportHtmlTagInProcessor: true });
  const blocks = [{ type: "txt", txt: "owed" }, buttons([{ id: 1, txt: "pay" }])];
  const french = { owed: "{{utils.formatAmount(0 - 5, '€')}}", pay: "Payer" };
  openStory([{ id: "ask", blocks }], {}, { lang: "fr", texts: { ask: { fr: french } } });
  const labels = findAll("[aria-label]").map(({ ariaLabel }) => ariaLabel);
  expect(labels).toEqual(["minus 5 euros", "Payer, button"]);
});

test("a choice continues the story once, and is reported", () => {
  open([ask(buttons(oneOrTwo)), ...answers]);
  expect(shown()).toEqual(["not chosen"]);
  const [, two] = findAll("button");
  two?.click();
  // The second click on the chosen button must leave the story alone and add no report.
  two?.click();
  expect(shown()).toEqual(["the second"]);
  expect(findAll(".quorv-selected").map(({ textContent }) => textContent)).toEqual(["Two"]);
  expect(recorded.reports).toEqual([["buttons", "Button Two"]]);
});

test("a choice draws each following dialog once, however many of them have buttons", () => {
  // A chain from d0 to d19, each dialog leading to the next. The last one has no next, and each
  // has a variable of its own, so a choice in d0 leaves 19 dialogs to draw.
  const dialogs = Array.from({ length: 20 }, (_, i) => ({
    id: `d${i}`,
    next: i < 19 ? { target: `d${i + 1}` } : undefined,
    blocks: [buttons(oneOrTwo, { id: `b${i}`, var: `choice${i}` })],
  }));
  openStory(dialogs, texts);
  const setProcessorData = vi.fn();
  // The function is replaced after the story has been opened, so the first drawing is not counted.
  // It is called once for each dialog drawn, which makes repeated drawing visible.
  vi.stubGlobal("setProcessorData", setProcessorData);
  find("button").click();
  expect(setProcessorData).toHaveBeenCalledTimes(19);
  expect(findAll(".pstory-dialog-frame")).toHaveLength(20);
});

test("a default choice is shown, and the story continues with it", () => {
  // The default is an expression: 1 + 1 gives 2, the id of the second option.
  open([ask(buttons(oneOrTwo, { default: "1 + 1" })), ...answers]);
  expect(find(".quorv-selected").textContent).toBe("Two");
  expect(shown()).toEqual(["the second"]);
});

test("a choice with an action draws the following dialogs once, and later taps only run the action again", async () => {
  const options = oneOrTwo.map((option) => ({ ...option, action: "keep" }));
  open([ask(buttons(options)), ...answers], { actions: [{ actionId: "keep" }] });
  const setProcessorData = vi.fn();
  vi.stubGlobal("setProcessorData", setProcessorData);
  const [one, two] = findAll("button");
  // Taps, then gives the state right after it: the following text, the dialogs drawn so far and
  // the actions sent so far. The counts run on, so the third tap leaves the drawings at 2 and
  // raises the actions from 2 to 3.
  const tap = (button?: HTMLElement) => {
    button?.click();
    const drawings = setProcessorData.mock.calls.length;
    return { story: shown()[0], drawings, actions: recorded.host.length };
  };
  expect(tap(one)).toEqual({ story: "the first", drawings: 1, actions: 1 });
  expect(tap(two)).toEqual({ story: "the second", drawings: 2, actions: 2 });
  expect(tap(two)).toEqual({ story: "the second", drawings: 2, actions: 3 });
  // A double tap counts as one.
  await userEvent.dblClick(two as HTMLElement);
  expect(recorded.host).toHaveLength(4);
});

test("the action of a choice reaches the host after the story has continued", () => {
  // The placeholder is filled from the chosen option, so the host's data can be right only if the
  // choice is set before the action runs. The id arrives as the number 1, not as a string.
  const action = {
    actionId: "keep",
    actionType: "callQuorvaneAPI",
    payload: { apiName: "keep", chosen: "{{id}}" },
  };
  open([ask(buttons([{ ...oneOrTwo[0], action: "keep" }])), ...answers], { actions: [action] });
  find("button").click();
  expect(recorded.host).toEqual([
    [
      "widgetEvent",
      {
        requestString: "callQuorvaneAPI",
        data: { apiName: "keep", chosen: 1, actionType: "callQuorvaneAPI" },
      },
    ],
  ]);
});

test("in Hebrew only the page has the mark that keeps the minus of a choice in front", () => {
  // The id "less" is also the name of a text, so the choice's id becomes "-5", which the condition
  // below compares with. An invisible mark in it would make that comparison fail, and would also
  // show in the report and in the data for the host.
  const options = [{ id: "less", txt: "less", action: "keep" }];
  const dialogs = [
    { ...ask(buttons(options)), next: { target: "first", cond: "choice.id == '-5'" } },
    say("first"),
  ];
  const actions = [{ actionId: "keep", actionType: "callQuorvaneAPI", payload: { chosen: "{{text}}" } }];
  const hebrew = { he: { less: "-5", first: "פחות" } };
  const config = { lang: "he", flowDef: { dialogs, actions }, texts: { ask: hebrew, first: hebrew } };
  openStory(dialogs, {}, config);
  // Reads the characters by their position on the screen, since the text alone would not show on
  // which side the minus is drawn.
  expect(readFromLeft(find("button"))).toBe("-5");
  find("button").click();
  expect(shown()).toEqual(["פחות"]);
  expect(recorded.reports).toEqual([["buttons", "Button -5"]]);
  expect(recorded.host).toMatchObject([["widgetEvent", { data: { chosen: "-5" } }]]);
});

test("a story waits until its question is answered, by keyboard or by a tap beside the text", async () => {
  open([ask(buttons(oneOrTwo, question)), ...answers]);
  expect(shown()).toEqual([]);
  const spoken = () => findAll("label").map((label) => label.getAttribute("aria-label"));
  expect(spoken()).toEqual([
    "Radio button, 1 of 2, One, unselected",
    "Radio button, 2 of 2, Two, unselected",
  ]);

  find("input").focus();
  await userEvent.keyboard("{Enter}");
  expect(shown()).toEqual(["the first"]);
  // The arrow key moves the focus to the second answer without choosing it. The story changes with
  // the Enter after it.
  await userEvent.keyboard("{ArrowRight}");
  expect(shown()).toEqual(["the first"]);
  await userEvent.keyboard("{Enter}");
  expect(shown()).toEqual(["the second"]);
  expect(spoken()[1]).toBe("Radio button, 2 of 2, Two, selected");
  // Clicks the element around the first answer instead of its label, which must choose it as well.
  find(".pstory-radio-button").click();
  expect(find<HTMLInputElement>("input").checked).toBe(true);
  expect(recorded.reports).toEqual([
    ["Quiz", "Right"],
    ["Quiz", "Wrong"],
    ["Quiz", "Right"],
  ]);
});

// One unanswered question is enough to hold the story, even below ordinary buttons. A further
// class beside the usual one makes the block a plain group, which does not hold it.
test.each([
  ["a question", { blocks: [buttons(oneOrTwo, question)], waits: true }],
  [
    "a question below buttons",
    { blocks: [buttons(oneOrTwo), buttons(oneOrTwo, { ...question, var: "b" })], waits: true },
  ],
  [
    "a group with a class of its own",
    { blocks: [buttons(oneOrTwo, { ...question, class: "quorv-radio-buttons wide" })], waits: false },
  ],
])("whether %s stops the story until it is answered", (_name, { blocks, waits }) => {
  open([{ id: "ask", next: { target: "open" }, blocks }, say("open")]);
  expect(shown()).toEqual(waits ? [] : ["not chosen"]);
});

test("answers of two questions with the same ids do not mix, and keep the formatting of their amounts", () => {
  const amounts = { ...texts, one: "<b>One</b>", two: "{{utils.formatAmount(5)}}, or more" };
  const second = buttons(oneOrTwo, { ...question, id: "c", var: "other" });
  openStory([{ id: "ask", blocks: [buttons(oneOrTwo, question), second] }], amounts);
  // Four labels, two for each question. The first is skipped, "other" is the second answer of the
  // first question, and the last two belong to the second question.
  const [, other, one, two] = findAll("label");
  expect(one?.innerHTML).toBe("<b>One</b>");
  expect(two?.getAttribute("aria-label")).toBe("Radio button, 2 of 2, 5 dollars, or more, unselected");
  one?.click();
  expect(
    findAll(".pstory-radio-button").map((answer) => answer.classList.contains("quorv-selected")),
  ).toEqual([false, false, true, false]);
  // Now each question has an answer of its own: the second input of the first one and the first
  // input of the second one.
  other?.click();
  expect(findAll<HTMLInputElement>("input").map(({ checked }) => checked)).toEqual([
    false,
    true,
    true,
    false,
  ]);
});

test("the story continues with the state that a toggle shows, from the start", () => {
  const toggle = buttons([{ type: "toggle", onTxt: "one", offTxt: "two" }]);
  const next = [
    { target: "first", cond: "choice.on" },
    { target: "second", cond: "choice.off" },
  ];
  open([{ id: "ask", next, blocks: [toggle] }, say("first"), say("second")]);
  const [on, off] = findAll("input");
  // No default is given, so the toggle starts as off, and the story must already have followed
  // that state before the first click.
  expect(off?.className).toContain("quorv-selected");
  expect(shown()).toEqual(["the second"]);
  on?.click();
  expect(shown()).toEqual(["the first"]);
  off?.click();
  expect(shown()).toEqual(["the second"]);
  expect(recorded.reports).toEqual([
    ["buttons", "Toggle One"],
    ["buttons", "Toggle Two"],
  ]);
});

const bill = { navigateTarget: "documents", payload: { bill: "May" } };
const toBill = { actionId: "open", actionType: "externalNavigation", payload: bill };

// Each row gives a block and the message expected from it. A link by itself sends its page
// directly, while a link with an action sends the action's data instead. The payload "may" is the
// name of a text and reaches the host as "May".
test.each<[string, BlockDefinition, [string, object]]>([
  [
    "a block of links",
    buttons([{ id: "budgets", txt: "one" }], { buttonType: "navigateTo" }),
    ["navigateToPage", { navigateTarget: "budgets" }],
  ],
  [
    "a link among choices",
    buttons([
      { id: "x", type: "navigateToPage", txt: "one", navigateTarget: "documents", payload: { bill: "may" } },
    ]),
    ["navigateToPage", bill],
  ],
  [
    "a link with an action",
    buttons([{ id: "budgets", txt: "one", action: "open" }], { buttonType: "navigateTo" }),
    ["widgetEvent", { ...bill, actionType: "externalNavigation" }],
  ],
  [
    "a row with a link",
    buttons([{ id: "budgets", txt1: "one" }], { buttonType: "navigateTo", subType: "detailedLink" }),
    ["navigateToPage", { navigateTarget: "budgets" }],
  ],
])("%s opens a page of the app, by tap and keyboard", async (_name, block, [operation, data]) => {
  openStory(
    [],
    {},
    {
      flowDef: { dialogs: [{ id: "ask", blocks: [block] }], actions: [toBill] },
      texts: { ask: { en: { one: "One", may: "May" } } },
    },
  );
  const event = [operation, { requestString: "navigateToPage", data }];
  // Matches the title in a detailed row as well as an ordinary link, so the same steps serve all
  // four blocks.
  find(".quorv-trivia-button-title, .pstory-link-navigateTo").click();
  await expect.poll(() => recorded.host).toEqual([event]);
  // Without this the key press would count as the second half of a double tap and be ignored. The
  // two presses of Enter after it must again count as one.
  passDoubleTapTime();
  find("[tabindex='0']").focus();
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.poll(() => recorded.host).toEqual([event, event]);
  const report = ["Navigation", "navigateTarget" in data && data.navigateTarget];
  expect(recorded.reports).toEqual([report, report]);
  // The address must stay as it was: the page is opened by the host and not by the browser
  // following the link.
  expect(location.hash).toBe("");
});

test.each(["#!", ""])("links with the address '%s' are followed from the keyboard", async (linkAddress) => {
  settings.setConfig({ linkAddress });
  open([{ id: "ask", blocks: [buttons([{ id: "budgets", txt: "one" }], { buttonType: "navigateTo" })] }]);
  // An empty address leaves the attribute out altogether. The link must still take the focus and
  // react to Enter.
  expect(find("a").getAttribute("href")).toBe(linkAddress || null);
  find("a").focus();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => recorded.host).toHaveLength(1);
  expect(location.hash).toBe("");
});

// Each version has its own class on the frame, but the first version of each kind keeps the
// general one.
test.each([
  ["basic", "BTN-1", "pstory-block-buttons"],
  ["basic", "BTN-2", "pstory-block-buttons-btn2"],
  ["basic", "BTN-3", "pstory-block-buttons-btn3"],
  ["basic", "BTN-4", "pstory-block-buttons-btn4"],
  ["basic", "BTN-6", "pstory-block-buttons-btn6"],
  ["radio-button", "RB-1", "pstory-block-buttons"],
  ["radio-button", "RB-2", "pstory-block-buttons-rb2"],
  ["radio-button", "RB-3", "pstory-block-buttons-rb3"],
  ["radio-button", "RB-4", "pstory-block-buttons-rb4"],
  ["detailedLink", "LNK-1", "pstory-block-buttons"],
  ["detailedLink", "LNK-2", "pstory-block-trivia-buttons-lnk2"],
  ["detailedLink", "LNK-5", "pstory-block-trivia-buttons-lnk5"],
  ["detailedLink", "LNK-6", "pstory-block-trivia-buttons-lnk6"],
])(
  "a tap on %s buttons of version %s chooses one, but not on a row without a link",
  (subType, version, frameClass) => {
    const block = buttons(
      oneOrTwo.map((option) => ({ ...option, txt1: option.txt })),
      { subType },
    );
    open([ask(block), ...answers], {}, { uxCtrl: skinWith("buttons", { subType, version }) });
    const frame = find(".pstory-block-frame");
    expect([...frame.classList]).toContain(frameClass);
    expect(frame.textContent).toMatch(/One\s+Two/);
    findAll(".pstory-button")[1]?.click();
    // A row without a link is not a choice, so the story still shows the text for nothing chosen.
    expect(shown()).toEqual([subType === "detailedLink" ? "not chosen" : "the second"]);
  },
);

test("the arrow keys move through the answers on the way from block to block", async () => {
  const block = buttons(oneOrTwo, { class: "quorv-radio-buttons" });
  open([{ id: "ask", blocks: [{ type: "txt", txt: "first" }, block, { type: "txt", txt: "second" }] }]);
  find(".pstory-block-text .pstory-block-content").focus();
  const stops: string[] = [];
  // Moving forward, the group is one stop and its answers come after it. Moving back from the text
  // below leads to the group first, and one more step back goes to its last answer. That is why
  // the path ends on "Two", which Enter then chooses.
  for (const key of ["Right", "Right", "Right", "Right", "Left", "Left"]) {
    await userEvent.keyboard(`{Arrow${key}}`);
    stops.push(document.activeElement?.textContent?.replace(/\s+/g, " ").trim() ?? "");
  }
  expect(stops).toEqual(["One Two", "One", "Two", "the second", "One Two", "Two"]);
  await userEvent.keyboard("{Enter}");
  expect(find(".quorv-selected").textContent?.trim()).toBe("Two");
});

test("a label keeps its formatting", () => {
  // Covers a plain percent sign, escaped characters, a tag and the placeholder for an emoji, given
  // by its code point.
  const labels = { one: "Save 10% now", two: "A &amp; B <b>&lt;3</b> {{Emoji 1F600}}" };
  openStory([{ id: "ask", blocks: [buttons(oneOrTwo)] }], labels);
  expect(findAll("button").map(({ textContent }) => textContent)).toEqual(["Save 10% now", "A & B <3  😀"]);
});

test("a block whose first option is not active is hidden", () => {
  // The second option stays active, so it is the first one alone that decides whether the block is
  // seen.
  const inactive = buttons(oneOrTwo.map((option) => ({ ...option, active: option.id !== 1 })));
  open(
    [{ id: "ask", blocks: [inactive] }],
    {},
    { uxCtrl: skinWith("buttons", { subType: "basic", version: "BTN-2" }) },
  );
  expect(find("button").offsetHeight).toBe(0);
});

test("the first buttons of a dialog are filled, and later ones are outlined", () => {
  open([{ id: "ask", blocks: [buttons(oneOrTwo), buttons(oneOrTwo)] }]);
  const [one, two, later, last] = findAll("button").map((button) => getComputedStyle(button).backgroundColor);
  // Within a block the colours are equal and between the blocks they differ, so the test does not
  // depend on a certain colour.
  expect([two, last]).toEqual([one, later]);
  expect(later).not.toBe(one);
});

test("a host's colour fills the first buttons of a dialog, and colours the texts of answers", () => {
  quorvane.config.theme = { brandColor: "red" };
  open([{ id: "ask", blocks: [buttons(oneOrTwo), buttons(oneOrTwo), buttons(oneOrTwo, question)] }]);
  const themed = findAll("[class*=quorv-theme]");
  // Three blocks have six texts, but four are coloured: those of the first buttons and those of
  // the answers. The outlined buttons in the second block stay as they are.
  expect(themed.map(({ textContent }) => textContent)).toEqual(["One", "Two", "One", "Two"]);
});

// Two options with an answer and a label each give 4 coloured elements for the brand colour. A
// header colour marks the frame instead, and no single answer.
test.each([
  [{ brandColor: "red" }, 4, false],
  [{ headerColor: "red" }, 0, true],
])(
  "the theme %j colours %i answers and labels of version RB-2, and the chosen one: %s",
  (theme, count, isHeader) => {
    quorvane.config.theme = theme;
    const uxCtrl = skinWith("buttons", { subType: "radio-button", version: "RB-2" });
    open([{ id: "ask", blocks: [buttons(oneOrTwo, question)] }], {}, { uxCtrl });
    expect(findAll(".quorv-theme-brandColor-color.quorv-theme-brandColor-border-color")).toHaveLength(count);
    expect(find(".pstory-block-frame").classList.contains("quorv-theme-headerColor-rb2")).toBe(isHeader);
  },
);

test.each([
  ["external-links", buttons([{ id: "x", text: "One" }])],
  ["selectOne", buttons([{ id: "x", txt: "One" }])],
])("blocks of type %s, which stories don't use, show given options", (type, layout) => {
  const element = makeStoryElement();
  element.className = "pstory-container";
  const told: unknown[] = [];
  // The value may be missing or not an object. Object() turns it into one, so reading the id gives
  // undefined instead of an error.
  const notifyEvent = (_block: unknown, name: string, value: unknown) => told.push([name, Object(value).id]);
  // Draws the block without a story around it, so the events go to the function above. The element
  // needs the container's class for the find functions here to see it.
  new BlockRenderer({ notifyEvent }).renderBlocks(element, [{ ...layout, type }]);
  expect(find(".pstory-block-content").textContent?.trim()).toBe("One");
  find(".pstory-button").click();
  // The last event is the one from the click, whatever the block told while it was being drawn.
  expect(told.pop()).toEqual(["setSelectedValue", "x"]);
});

test("a touch shows a growing circle on the button, which fades when the finger is lifted", async () => {
  blockFactory.registerBlock("ripples", { blockClass: blockClasses.ButtonsBlockProduct });
  const element = makeStoryElement();
  element.className = "pstory-container";
  const layout = buttons([{ id: "x", text: "One" }], { type: "ripples" });
  new BlockRenderer({ notifyEvent() {} }).renderBlocks(element, [layout]);
  const button = find("button");
  const touch = new Touch({ identifier: 1, target: button, clientX: 20, clientY: 20 });
  button.dispatchEvent(new TouchEvent("touchstart", { touches: [touch] }));
  // The circle has the width of the button. It is removed some time after the touch ends, which is
  // why the last check polls.
  expect(find(".ink").offsetWidth).toBe(button.offsetWidth);
  button.dispatchEvent(new TouchEvent("touchend"));
  await expect.poll(() => findAll(".ink")).toEqual([]);
});

test("the links of a dialog are as wide as the longest text among them", () => {
  const links = ["short", "long"].map((id) => buttons([{ id, txt: id }], { buttonType: "navigateTo" }));
  openStory([{ id: "start", blocks: links }], { short: "Go", long: "See all of the payments" });
  const [short, long] = findAll(".pstory-link-navigateTo");
  expect(short?.offsetWidth).toBe(long?.offsetWidth);
  const text = document.createRange();
  if (long) text.selectNodeContents(long);
  // One rectangle means that the long text stands on one line.
  expect(text.getClientRects()).toHaveLength(1);
  // The short link gets the width of the long text, rounded up to a whole pixel: a text of 170.3
  // pixels would give 171px. Rounding down could break the long text into two lines.
  expect(short?.style.width).toBe(`${Math.ceil(text.getBoundingClientRect().width)}px`);
});
