/*
 * Checks that clicks still count when they come before the skin has drawn or finished a dialog.
 * The skin puts its draw and end callbacks in a queue instead of calling them, and goOn runs that
 * queue step by step. A test can so stop between the drawing and the end of an animation, press a
 * button there, let the rest run and compare the text on the page. The queue belongs to one opened
 * story, so a second story in the same test needs its own goOn.
 */
import { expect, test } from "vitest";
import { createSkinController, type SkinController } from "#core";
import type { DialogDefinition } from "#processing";
import type { StorySkin } from "#story";
import { choice } from "../choice-block";
import { openStory } from "../open-story";

/** Opens a story whose skin draws each dialog later, as with an animation. `goOn` ends the animations that run. */
function openWithLateSkin(dialogs: DialogDefinition[], isSingleDialogMode = false) {
  const waiting: (() => void)[] = [];
  const uxCtrl = createSkinController() as SkinController & StorySkin;
  // Browsers tell the end of a transition once for each property, so the skin may call twice.
  uxCtrl.beforeRender = (_dialog, draw) => waiting.push(draw, draw);
  uxCtrl.afterRender = (_dialog, onEnd) => waiting.push(onEnd, onEnd);
  const texts = Object.fromEntries(dialogs.map(({ id }) => [id, id]));
  const { story, element } = openStory(dialogs, texts, { uxCtrl, isSingleDialogMode });
  return {
    story,
    goOn: (steps = 20) => {
      // splice(0) empties the queue before its callbacks run, so whatever they add waits for the
      // next step. Thus goOn(1) right after the opening draws the first dialog and leaves its end
      // waiting, while the default of 20 steps lets these short stories settle.
      for (let step = 0; step < steps; step++) for (const next of waiting.splice(0)) next();
    },
    // Takes the last match in page order, and does nothing if there is none.
    press: (label: string) =>
      [...element.querySelectorAll<HTMLElement>("button, [role=button]")]
        .filter(({ textContent }) => textContent === label)
        .pop()
        ?.click(),
    shown: () =>
      [...element.querySelectorAll(".pstory-block-text")].map((el) => el.textContent?.trim()).join(" "),
  };
}

const say = (id: string, next?: string): DialogDefinition => ({
  id,
  next: next ? { target: next } : undefined,
  blocks: [{ type: "txt", txt: id }],
});

const ask: DialogDefinition = {
  id: "ask",
  next: [{ target: "yes", cond: "answer == 'yes'" }, { target: "no" }],
  blocks: [choice("yes"), choice("no")],
};
const afterQuestion = [ask, say("yes", "end"), say("no", "end"), say("end")];

test("a choice counts while the dialogs of an earlier one, or new facts, are still drawn", () => {
  const { story, goOn, press, shown } = openWithLateSkin(afterQuestion);
  goOn(1);
  press("yes");
  goOn(2);
  expect(shown()).toBe("yes");
  // The page shows "yes" but not yet "end", so the answer changes halfway. What was still to come
  // for the first answer must neither bring "yes" back nor draw "end" twice.
  press("no");
  goOn();
  expect(shown()).toBe("no end");
  story.refresh();
  goOn(3);
  press("yes");
  goOn();
  expect(shown()).toBe("yes end");
});

const inARow = [say("one", "two"), say("two", "three"), say("three")];

test("of single dialogs, a button or choice counts while the skin still draws", () => {
  const { story, goOn, press, shown } = openWithLateSkin(inARow, true);
  // The dialog is on the page, but its animation has not ended.
  goOn(1);
  press("Continue");
  goOn();
  expect(shown()).toBe("two");
  press("Continue");
  press("Continue");
  goOn();
  expect(shown()).toBe("three");
  press("Previous");
  story.refresh();
  goOn();
  expect(shown()).toBe("two");

  const question = openWithLateSkin(afterQuestion, true);
  question.goOn(1);
  question.press("yes");
  question.goOn();
  expect(question.shown()).toBe("yes");
});

test("of single dialogs, the button for the previous one skips those that are hidden", () => {
  const [one, two, three] = inARow as [DialogDefinition, DialogDefinition, DialogDefinition];
  const { goOn, press, shown } = openWithLateSkin([one, { ...two, showIf: "1 > 2" }, three], true);
  // The empty label is there to press nothing, so the first entry is the state after the opening.
  const seen = ["", "Continue", "Previous"].map((label) => {
    press(label);
    goOn();
    return shown();
  });
  expect(seen).toEqual(["one", "three", "one"]);
});
