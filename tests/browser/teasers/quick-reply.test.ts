/*
 * Plays the conversation on a card that asks a question: an answer is tapped, the host is told,
 * thanks take the place of the question, and undo brings it back. `tapAnswer` and `tapUndo` act on
 * the page, and `conversation` names the parts that can be seen at that moment. The change from
 * one state to the other runs on timers, so the clock is faked and has to be moved on before the
 * result is read.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { quorvane } from "#core";
import { find, showCard, text, widgetEvent } from "./show-card";

const answers = [
  { action: "answer", answerTxt: "A <b>gift</b>", category: "gifts" },
  { action: "answer", answerTxt: "Food", category: "groceries" },
];

const question = {
  teaserTemplate: "transactionFeedback",
  teaserBlocks: [
    text("questionText", "What was it for?"),
    text("thankYouText", "Thanks."),
    { blockId: "answersButton", type: "buttons", buttonType: "quickReply", options: answers },
  ],
  actions: [
    {
      actionId: "answer",
      actionType: "setCategory",
      payload: { to: [{ value: "category" }], value: "count" },
    },
    { actionId: "UserUndo", actionType: "undo" },
  ],
};

beforeEach(() => {
  // An answer outlasts its card, as the same question drawn again shows up answered, so a test
  // starts with an empty customer.
  quorvane.customer = {};
  vi.useFakeTimers();
  // Vitest runs a function returned from `beforeEach` after the test.
  return () => vi.useRealTimers();
});

const replies = () => [...document.querySelectorAll<HTMLElement>(".quorv-quick-reply-button")];
const tapAnswer = (index: number) => replies()[index]?.click();
const tapUndo = () => find(".quorv-feedback-cancel-chosen-answer").click();

/** The parts of the conversation that the customer sees. */
function conversation() {
  const parts = { question: "feedback-question-text", answers: "quick-reply-buttons-container" };
  const reply = { chosen: "feedback-chosen-answer", thanks: "feedback-thanks-text" };
  const names = Object.entries({ ...parts, ...reply });
  // The option is needed because `checkVisibility` by default counts elements with `visibility:
  // hidden` as visible.
  return names
    .filter(([, part]) => find(`.quorv-${part}`).checkVisibility({ visibilityProperty: true }))
    .map(([name]) => name);
}

test("an answer is added to the conversation and sent to the host, and the customer can undo it", () => {
  showCard(question);
  expect(replies().map((reply) => reply.ariaLabel)).toEqual(["A gift, 1 of 2", "Food, 2 of 2"]);
  expect(conversation()).toEqual(["question", "answers"]);

  tapAnswer(1);
  // In the payload `category` names a property of the answer and is replaced by its value, also
  // inside the nested list. The answer has no property `count`, so that text is sent as it is.
  const sent = { to: [{ value: "groceries" }], value: "count", actionType: "setCategory" };
  expect(widgetEvent).toHaveBeenLastCalledWith(null, { requestString: "navigateToPage", data: sent });
  vi.advanceTimersByTime(650);
  expect(conversation()).toEqual(["chosen", "thanks"]);
  expect(find(".quorv-feedback-chosen-answer").textContent).toBe("Food");
  expect(find(".quorv-feedback-cancel-chosen-answer").ariaLabel).toBe(
    "your submitted answer: Food, double tap to undo",
  );
  // The tapped button is out of sight now, so the focus moves on to the thanks; after undo it goes
  // to the question.
  expect(document.activeElement).toBe(find(".quorv-feedback-thanks-text"));

  tapUndo();
  expect(widgetEvent).toHaveBeenLastCalledWith(null, {
    requestString: "navigateToPage",
    data: { actionType: "undo" },
  });
  vi.advanceTimersByTime(650);
  expect(conversation()).toEqual(["question", "answers"]);
  expect(document.activeElement).toBe(find(".quorv-feedback-question"));

  tapAnswer(0);
  vi.advanceTimersByTime(650);
  expect(find(".quorv-feedback-chosen-answer").textContent).toBe("A gift");
});

test("a double tap answers once, and another answer can follow as soon as the answers are back", () => {
  showCard(question);
  tapAnswer(1);
  // Comes before the clock has moved, so the first answer is still being shown, and the host must
  // not be told twice.
  tapAnswer(1);
  expect(widgetEvent).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(650);
  tapUndo();
  // Less than the 650 ms used elsewhere: the answers can be seen again, and what is left of the
  // undo must not disturb the answer that follows.
  vi.advanceTimersByTime(400);
  expect(conversation()).toContain("answers");
  tapAnswer(0);
  vi.advanceTimersByTime(1000);
  expect(conversation()).toEqual(["chosen", "thanks"]);
  expect(find(".quorv-feedback-chosen-answer").textContent).toBe("A gift");
});

test.each([
  ["quorv-mobile", 1],
  ["quorv-desktop", 2],
])(
  "with %s, which has %i rows of answers, nothing below a card moves when it is answered",
  (device, rows) => {
    const { body } = document;
    // The class names the device, and at 200 px the two answers don't fit side by side on a
    // desktop, while a mobile keeps them in one row.
    Object.assign(body, { id: "quorv-responsive-container", className: device }).style.width = "200px";
    onTestFinished(() => {
      for (const name of ["id", "class", "style"]) body.removeAttribute(name);
    });
    // Collects the heights at several moments; one entry at the end means that the card kept its
    // height throughout.
    const heights = new Set<number>();
    const measure = () => heights.add(find(".quorv-feedback-teaser").offsetHeight);
    showCard(question);
    expect(new Set(replies().map((reply) => reply.offsetTop)).size).toBe(rows);
    measure();
    tapAnswer(1);
    // The steps add up, so the card is measured 0, 200 and 600 ms after the answer.
    for (const time of [0, 200, 400]) {
      vi.advanceTimersByTime(time);
      measure();
    }
    // Drawn anew, the card is answered from the start, and undoing from there must not change the
    // height either.
    showCard(question);
    expect(conversation()).toEqual(["chosen", "thanks"]);
    tapUndo();
    for (const time of [350, 250]) {
      vi.advanceTimersByTime(time);
      measure();
    }
    expect([...heights]).toHaveLength(1);
  },
);

test("the answers scroll without moving the carousel around them", () => {
  showCard(question, { widgetType: "teaser-widget-carousel" });
  // The id is set after the card was drawn, so the carousel has to be looked up when the touch
  // happens.
  find("main").id = "quorvane-teaser-widget-carousel";
  const touch = (type: string) => replies()[0]?.dispatchEvent(new Event(type, { bubbles: true }));
  touch("touchstart");
  expect(find("main").className).toBe("quorv-carousel-disable");
  touch("touchend");
  expect(find("main").className).toBe("");
});
