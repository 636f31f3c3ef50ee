/*
 * Plays a feedback chat in which a question is followed by a row of quick replies, the chosen
 * reply becomes a bubble, and an undo button takes it back. The dialogs are chained by conditions
 * on two variables: tapping a reply fills the first and lets the answer appear, tapping undo fills
 * the second and lets the last question appear. Tests follow this path through the bubbles on the
 * page and through the events the host receives. Where scrolling matters the frame is made low
 * first, since a chat that fits has nothing to scroll.
 */
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { BlockDefinition } from "#processing";
import { openStory } from "../open-story";
import { find, findAll } from "../read-page";
import { recordCalls } from "./record-calls";

let recorded: ReturnType<typeof recordCalls>;

// A fresh recording for each test, made before its story opens, so that no event of an earlier
// chat is counted.
beforeEach(() => {
  recorded = recordCalls();
});

/** How far the end of an element is below the visible part of the chat, in pixels. */
const hiddenPart = (element?: HTMLElement) =>
  Number(element?.getBoundingClientRect().bottom) - find(".pstory-container").getBoundingClientRect().bottom;

/**
 * The minimum height must go too, or it would win over the 90 pixels and the chat might still fit.
 */
const makeLow = () => Object.assign(find("#story-frame-container").style, { height: "90px", minHeight: "0" });

const bubbles = () => findAll(".pstory-block-text").map(({ textContent }) => textContent?.trim());

/**
 * The id is the text itself, so the payload of the action, which contains the id, shows which
 * reply was tapped.
 */
const reply = (answerTxt: string, action?: string) => ({ id: answerTxt, answerTxt, action });

const replies = (options: object[]): BlockDefinition => ({
  type: "buttons",
  subType: "feedbackQuestion",
  var: "reason",
  options,
});

const undo: BlockDefinition = {
  type: "buttons",
  subType: "feedbackUndoButton",
  var: "undone",
  options: [{ id: "back", txt: "change", action: "forget" }],
};

/**
 * The id in braces is filled in from the tapped option: "Work" for a reply, "back" for the undo
 * button.
 */
const actionOf = (actionId: string) => ({ actionId, payload: { did: actionId, answer: "{{id}}" } });

/** Opens a chat that asks what a payment was for. The answer is added to the chat and can be undone. */
function openChat(options: object[]) {
  // The second and third dialogs wait for a tap because their conditions read a variable that is
  // empty until then. The first has none, so the replies are offered at once.
  const dialogs = [
    { id: "ask", blocks: [{ type: "txt", txt: "question" }], next: { target: "replies" } },
    { id: "replies", blocks: [replies(options)], next: { target: "answer", cond: "reason.answerTxt" } },
    {
      id: "answer",
      blocks: [{ type: "txt", txt: "answer", class: "topAnswer" }, undo],
      next: { target: "again", cond: "undone.id == 'back'" },
    },
    { id: "again", blocks: [{ type: "txt", txt: "again" }] },
  ];
  const texts = {
    question: "What for?",
    answer: "{{reason.answerTxt}}",
    change: "Change it",
    again: "Once more",
  };
  openStory(dialogs, texts, {
    flowDef: { class: "quorv-feedback", dialogs, actions: [actionOf("keep"), actionOf("forget")] },
  });
}

test("an answer slides in, is added to the chat when it is tapped, and can be undone once", async () => {
  openChat([reply("Food", "keep"), reply("Work", "keep")]);
  const row = find(".quorv-quick-reply-buttons-container");
  const [, work] = findAll(".quorv-quick-reply-button");
  expect(work?.getAttribute("aria-label")).toBe("Work, 2 of 2");
  // The row slides in some time after the story opens, so the tap has to wait for it.
  await expect.poll(() => row.className).toContain("quorv-first-in");

  makeLow();
  work?.click();
  expect(row.offsetHeight).toBe(0);
  expect(bubbles()).toEqual(["What for?", "Work"]);
  // Focus moves to the new bubble, since the tapped button is gone and a screen reader would lose
  // its place.
  await expect.poll(() => document.activeElement?.className).toContain("topAnswer");
  expect(document.activeElement?.firstElementChild?.ariaLabel).toBe("your submitted answer: Work");
  expect(recorded.host).toEqual([
    ["widgetEvent", { requestString: "navigateToPage", data: { did: "keep", answer: "Work" } }],
  ]);

  const takeBack = find(".quorv-feedback-undo-bubble");
  await expect.poll(() => takeBack.className).toContain("quorv-feedback-undo-bubble-in");
  takeBack.focus();
  // The second Enter must do nothing: there is one new bubble, and below one new event.
  await userEvent.keyboard("{Enter}{Enter}");
  expect(bubbles()).toEqual(["What for?", "Work", "Once more"]);
  // Less than 1 rather than 0 leaves room for fractions of a pixel.
  await expect.poll(() => hiddenPart(findAll(".pstory-block-text").pop())).toBeLessThan(1);
  // The first event belongs to the reply and was checked above, so it is skipped.
  expect(recorded.host.slice(1)).toEqual([
    ["widgetEvent", { requestString: "navigateToPage", data: { did: "forget", answer: "back" } }],
  ]);
  expect(takeBack.className).toContain("quorv-feedback-undo-disabled");
  expect(recorded.reports).toEqual([]);
});

test("a row of answers that does not fit has space at its end, and is hidden when the customer scrolls back", async () => {
  // Three long replies make the row wider than the chat, which is what brings the space at its end
  // and the arrows.
  openChat(["Something very long", "Something longer", "Something longer still"].map((text) => reply(text)));
  const row = find(".quorv-quick-reply-buttons-container");
  expect(find(".quorv-quick-reply-answers-spacer-last").offsetWidth).toBeGreaterThan(0);
  makeLow();
  await expect.poll(() => row.className).toContain("quorv-first-in");
  expect(hiddenPart(row)).toBeLessThanOrEqual(0);
  find(".pstory-container").scrollTo({ top: 0 });
  // At the top of the chat the row lies below the visible part. A positive value means just that:
  // a row ending at 130 in a chat ending at 90 is hidden by 40.
  await expect.poll(() => hiddenPart(row)).toBeGreaterThan(0);
});

test("the arrows beside a row of answers go with it, also under the mouse", async () => {
  openChat(["Something very long", "Something longer", "Something longer still"].map((text) => reply(text)));
  // The arrows are tried in the desktop look, which is set by this class.
  find(".pstory-container").classList.add("quorv-desktop");
  const [arrow] = findAll(".quorv-feedback-scroll-button");
  await userEvent.hover(find(".quorv-stick-to-bottom"));
  expect(arrow?.offsetHeight).toBeGreaterThan(0);
  find(".quorv-quick-reply-button").click();
  // Hovering once more matters, as a style for the mouse could bring back arrows that are hidden
  // only while it is elsewhere.
  await userEvent.hover(find(".quorv-stick-to-bottom"));
  expect(arrow?.offsetHeight).toBe(0);
});
