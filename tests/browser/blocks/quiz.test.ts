/*
 * Plays a quiz from the first question to the score and checks marks, focus, sliding, spoken
 * labels and reports. The helper question builds a trivia block, quiz chains two of them to a
 * closing dialog, and open shows them in a frame of fixed width. Answers take effect in delayed
 * steps, so the tests click and then move a faked setTimeout forward to reach the state they want
 * to see. What the story reports in the meantime is collected in recorded, which is renewed before
 * each test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { settings } from "#core";
import type { BlockDefinition, DialogDefinition } from "#processing";
import { blockClasses, type StoryConfig } from "#story";
import { openStory } from "../open-story";
import { find, findAll, read } from "../read-page";
import { recordCalls } from "./record-calls";
import { skinWith } from "./skin-with";

let recorded: ReturnType<typeof recordCalls>;

beforeEach(() => {
  recorded = recordCalls();
  // Only setTimeout is faked. Styles and transitions still run in real time, which is why some
  // tests switch them off or poll.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
});
afterEach(() => {
  vi.useRealTimers();
  // One test sets this option, and undefined lets each block class use its own default again.
  settings.setConfig({ showPaginationAsIndicators: undefined });
});

const words = {
  question: "How many?",
  few: "{{Amount 24}}",
  many: "{{Amount 237}}",
  page: "1/2",
  headline: "The score",
  hello: "Two questions",
  why: "For you",
};

/**
 * The id is also the variable that takes the answer, and reports carry it. The answer with val 1
 * is the right one. Fields in rest replace the ones above them.
 */
const question = (id: string, rest?: Partial<BlockDefinition>): BlockDefinition => ({
  type: "trivia",
  id,
  var: id,
  questionText: "question",
  pageNumber: "page",
  answers: [
    { id: "few", txt: "few", val: 0 },
    { id: "many", txt: "many", val: 1 },
  ],
  ...rest,
});

const quiz: DialogDefinition[] = [
  { id: "q1", class: "quorv-trivia", next: { target: "q2" }, blocks: [question("first")] },
  { id: "q2", class: "quorv-trivia", next: { target: "end" }, blocks: [question("second")] },
  { id: "end", blocks: [{ type: "txt", txt: "headline" }] },
];

const open = (dialogs = quiz, config?: Partial<StoryConfig>) => {
  const opened = openStory(dialogs, words, config);
  find(".pstory-frame").style.width = "320px";
  return opened;
};
const dialogs = () => findAll(".pstory-dialog-frame");
/** How far each dialog is from the visible area, in widths of the story. */
const distances = () => {
  // Dividing by the width of the frame turns pixels into steps: 0 is in view, -1 is one width to
  // the left and 1 one width to the right.
  const { left, width } = find(".pstory-frame").getBoundingClientRect();
  return dialogs().map((dialog) => Math.round((dialog.getBoundingClientRect().left - left) / width));
};

test.each([
  ["en", [-2, -2, -1, -1, 0]],
  ["he", [2, 2, 1, 1, 0]],
])("a quiz in %s slides from question to question, each below the text before it", (lang, expected) => {
  const say = (id: string, target: string): DialogDefinition => {
    return { id, next: { target }, blocks: [{ type: "txt", txt: id }] };
  };
  // The first question is led to "why" instead of "q2", which gives the chain hello, q1, why, q2,
  // end. A remark and the question after it share one position, hence the pairs in the expected
  // distances.
  const [first, ...others] = quiz as [DialogDefinition, ...DialogDefinition[]];
  const remarks = [say("hello", "q1"), { ...first, next: { target: "why" } }, say("why", "q2")];
  const { story } = open([...remarks, ...others], { lang });
  // Without a transition the story is at its final place as soon as it is measured.
  story.el.style.transition = "none";
  for (const focused of ["For you", "The score"]) {
    // In each round the last two dialogs are a remark and its question. Answering moves the focus
    // to the text that comes next, first "For you" and then "The score".
    const [remark, question] = dialogs().slice(-2);
    expect(question?.offsetTop).toBe(Number(remark?.offsetTop) + Number(remark?.offsetHeight));
    question?.querySelector<HTMLElement>(".quorv-answer")?.click();
    vi.advanceTimersByTime(2400);
    expect(document.activeElement?.textContent).toBe(focused);
  }
  // The first round checks the state as it is, the second that drawing everything again does not
  // lose the position or make old dialogs active.
  for (const draw of [() => {}, () => story.refresh()]) {
    draw();
    expect(distances()).toEqual(expected);
    expect(dialogs().map((dialog) => dialog.matches("[inert]"))).toEqual([true, true, true, true, false]);
  }
});

test("the arrow keys move from a question to its answers, and skip answered questions", async () => {
  open();
  findAll(".quorv-answer")[0]?.click();
  vi.advanceTimersByTime(2400);
  const [answer] = dialogs()[1]?.querySelectorAll<HTMLElement>(".quorv-answer") ?? [];
  await userEvent.keyboard("{ArrowRight}");
  expect([document.activeElement, answer?.tabIndex]).toEqual([answer, 0]);
  // One press leads back from the answer to its question. The second would go further back, where
  // only the answered question is left.
  await userEvent.keyboard("{ArrowLeft}{ArrowLeft}");
  expect(document.activeElement?.className).toContain("pstory-title-text");
});

test("a wrong answer is marked at once, then the right one, and later taps answer neither this question nor the next", async () => {
  open();
  const [wrong, right] = findAll<HTMLButtonElement>(".quorv-answer");
  expect([wrong?.ariaLabel, find(".quorv-trivia-page-index").ariaLabel]).toEqual([
    "$24, answer 1 of 2 , double tap to select",
    "page 1 of 2",
  ]);
  wrong?.focus();
  // Three attempts follow each other: Enter, Enter again, and a click on the right answer. Only
  // the first may count, as the marks and the single report show.
  await userEvent.keyboard("{Enter}{Enter}");
  right?.click();
  const marks = () =>
    findAll(".quorv-answer-icon").map(({ className }) => className.replace("quorv-answer-icon", "").trim());
  expect(marks()).toEqual(["quorv-answer-incorrect", ""]);
  expect([document.activeElement, wrong?.ariaLabel]).toEqual([wrong, "selected. incorrect"]);
  vi.advanceTimersByTime(600);
  // After 600 ms the wrong mark has become transparent and the right answer is marked, but the
  // report and the next question are still to come. They are there after 2000 ms more.
  expect(marks()).toEqual(["quorv-answer-incorrect quorv-answer-transparent-icon", "quorv-answer-correct"]);
  expect([dialogs().length, recorded.reports]).toEqual([1, []]);
  vi.advanceTimersByTime(2000);
  expect([dialogs().length, recorded.reports]).toEqual([2, [["TriviaWrongAnswer", "first"]]]);
  const [next] = dialogs()[1]?.querySelectorAll(".quorv-answer") ?? [];
  const canBeTapped = () => next && getComputedStyle(next).pointerEvents === "auto";
  // The next question does not take taps as soon as it appears, so a late tap meant for the last
  // one can't answer it. The poll waits until it does.
  expect(canBeTapped()).toBe(false);
  await expect.poll(canBeTapped).toBe(true);
});

test("if a story closes right after an answer, the answer is reported and nothing else happens", () => {
  const { story } = open();
  findAll(".quorv-answer")[1]?.click();
  // The report normally waits for the delayed steps after an answer. Ending the story sends it at
  // once, and the time that passes afterwards must not send it again or open the next dialog.
  story.end();
  expect(recorded.reports).toEqual([["TriviaCorrectAnswer", "first"]]);
  vi.advanceTimersByTime(5000);
  expect([dialogs().length, recorded.reports.length]).toEqual([1, 1]);
});

const numbered = { questionNumber: 1, totalNumberOfQuestions: 2 };
// Indicators replace the text "1/2" only if the question has its numbers and the option or the
// class asks for them. With the option undefined, TriviaBlock shows the text and TriviaBlockTRV3
// the indicators, but without numbers TriviaBlockTRV3 falls back to the text.
test.each([
  ["TriviaBlock", numbered, undefined, "quorv-trivia-container", "How many? $24 $237 1/2"],
  ["TriviaBlockTRV1", numbered, true, "quorv-trivia-container quorv-trivia-trv1", "How many? $24 $237"],
  ["TriviaBlockTRV3", numbered, undefined, "quorv-trivia-container-trv3 quorv-trivia", "How many? $24 $237"],
  ["TriviaBlockTRV3", {}, undefined, "quorv-trivia-container-trv3 quorv-trivia", "How many? $24 $237 1/2"],
  ["TriviaBlockTRV4", numbered, false, "quorv-trivia-container-trv4 quorv-trivia", "How many? $24 $237 1/2"],
])("%s with %j and marks set to %s", (name, rest, showPaginationAsIndicators, classes, text) => {
  settings.setConfig({ showPaginationAsIndicators });
  open([{ id: "q", blocks: [question("first", rest)] }], {
    uxCtrl: skinWith("trivia", { blockClass: blockClasses[name] }),
  });
  const root = find("#quorv-first");
  expect([root.className, read(root)]).toEqual([classes, text]);
  const marks = findAll(".quorv-trivia-indicator").map(({ classList }) =>
    classList.contains("quorv-selected"),
  );
  // There is one indicator for each of the two questions, and the one for question 1 is selected.
  expect(marks).toEqual(text.endsWith("1/2") ? [] : [true, false]);
  const isFirst = find(".quorv-answer").firstElementChild?.matches(".quorv-answer-icon-wrapper");
  expect(isFirst).toBe(name === "TriviaBlockTRV4");
});

// The bar shows the counter as a share of the total, 3 of 5 being 60%. With the class for an
// incorrect answer it is one step shorter: 5 of 5 gives 80%. A total of 0 gives 0% instead of a
// division by zero.
test.each([
  ["CounterBlockSCR1", "trivia-correct", "3", "5", "60%", "correct, 3 out of 5"],
  ["CounterBlockSCR1", "trivia-incorrect", "5", "5", "80%", "incorrect, 5 out of 5"],
  ["CounterBlockSCR2", "trivia-correct", "1", "0", "0%", "correct, 1 out of 0"],
  ["CounterBlockSCR4", "trivia-correct", "2", "4", "", "correct, 2 out of 4"],
])("%s shows a score of the class %s: %s of %s", (name, className, sumCounter, sumTotal, width, label) => {
  const score = { type: "counter", id: "score", class: className, sumCounter: "count", sumTotal: "total" };
  openStory(
    [{ id: "end", blocks: [score] }],
    { count: sumCounter, total: sumTotal },
    { uxCtrl: skinWith("counter", { blockClass: blockClasses[name] }) },
  );
  const bar = find(".quorv-counter-bar");
  expect([bar.style.width, find("#quorv-score").ariaLabel]).toEqual([width, label]);
  expect(findAll(".quorv-bold")).toHaveLength(name === "CounterBlockSCR4" ? 2 : 0);
  expect(find(".pstory-dialog-frame").classList).toContain("quorv-result-page-frame");
  vi.advanceTimersByTime(1000);
  expect(bar.classList).toContain("quorv-counter-bar-animated");
  // The bar moves first and the number follows a second later, so after the first second the
  // number must not be animated yet.
  expect(find(".quorv-correct-answer-animated")).toBeNull();
  vi.advanceTimersByTime(1000);
  expect(find(".quorv-correct-answer-animated").textContent).toBe(sumCounter);
});
