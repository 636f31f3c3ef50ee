import { beforeEach, expect, test, vi } from "vitest";
import { textFamily } from "#blocks/text";
import { append, html, messenger, registerTemplates, settings } from "#core";
import type { DialogDefinition, StoryDefinition } from "#processing";
import { Block, blockFactory, PStory, type StoryConfig, type StorySkin, storyTemplates } from "#story";

/** Offers one choice, so that a story can go on from it. */
class ChoiceBlock extends Block {
  override getHtmlTemplateId() {
    return undefined;
  }

  override render(el: HTMLElement) {
    this.frameEl =
      append(el, html`<button class="pstory-block-frame">${this.layoutInstructions.id}</button>`) ??
      undefined;
  }

  override bindEvents() {
    this.frameEl?.addEventListener("click", () => {
      this.parent.notifyEvent(this, "setSelectedValue", this.layoutInstructions.id);
    });
  }
}

const skin: StorySkin = {
  registerBlocks() {
    for (const type of ["txt", "text"])
      blockFactory.registerBlock(type, { blockClass: textFamily.classes.TextBlock });
    blockFactory.registerBlock("buttons", { blockClass: ChoiceBlock });
  },
  getQuorvaneWrapper: () => document.body,
  getTablesFormat: () => ({}),
  getBlockPercentInViewportToStartAnimate: () => 1,
  getCollapseOptions: () => ({ displayedHeight: 0 }),
};

beforeEach(() => {
  document.body.innerHTML = "";
  registerTemplates({ ...storyTemplates, ...textFamily.templates });
});

function open(dialogs: DialogDefinition[], texts: Record<string, string>, rest: Partial<StoryConfig> = {}) {
  const storyDef: StoryDefinition = { storyId: "bill", dialogs };
  const byDialog = Object.fromEntries(dialogs.map(({ id }) => [id, { en: texts }]));
  const story = new PStory({ flowDef: storyDef, texts: byDialog, uxCtrl: skin, ...rest });
  const place = document.createElement("div");
  document.body.append(place);
  story.start(place);
  return {
    story,
    place,
    shown: () => [...place.querySelectorAll(".pstory-block-text")].map((el) => el.textContent?.trim()),
  };
}

const say = (id: string, next?: DialogDefinition["next"]): DialogDefinition => ({
  id,
  next,
  blocks: [{ type: "txt", txt: id }],
});

test("a story shows each dialog that its conditions lead to, once", () => {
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
  expect(shown()).toEqual(["Your bill", "went up", "by $5"]);
});

test("after a choice the dialogs that follow it are shown anew", () => {
  const { place, shown } = open(
    [
      {
        id: "ask",
        next: [
          { target: "yes", cond: "answer == 'yes'" },
          { target: "no", cond: "answer == 'no'" },
        ],
        blocks: [
          { type: "buttons", id: "yes", var: "answer", options: [{ id: "yes", txt: "yes" }] },
          { type: "buttons", id: "no", var: "answer", options: [{ id: "no", txt: "no" }] },
        ],
      },
      say("yes", { target: "end" }),
      say("no"),
      say("end"),
    ],
    { yes: "Good", no: "A pity", end: "Bye" },
  );
  const [yes, no] = place.querySelectorAll("button");
  expect(shown()).toEqual([]);
  yes?.click();
  expect(shown()).toEqual(["Good", "Bye"]);
  no?.click();
  expect(shown()).toEqual(["A pity"]);
});

test.each<[string, DialogDefinition[], Record<string, string>]>([
  ["a script in a text", [say("start")], { start: "<script>steal()</script> hello" }],
  ["a type of block that nobody draws", [{ id: "start", blocks: [{ type: "date-box", date: "start" }] }], {}],
  ["no dialogs", [], {}],
])("%s ends in the error screen of the story widget", (_name, dialogs, texts) => {
  const listener = vi.fn();
  messenger.listen(messenger.MSG_SECURITY_ERROR, listener);
  open(dialogs, texts);
  messenger.removeListener(messenger.MSG_SECURITY_ERROR, listener);
  expect(listener).toHaveBeenCalledOnce();
});

test("a dialog whose blocks are all hidden is empty, and the story goes on", () => {
  const { shown } = open(
    [
      { id: "start", next: { target: "end" }, blocks: [{ type: "txt", txt: "start", showIf: "1 > 2" }] },
      say("end"),
    ],
    { start: "hidden", end: "shown" },
  );
  expect(shown()).toEqual(["shown"]);
});

test("the title stands in the bar above the story, with its figures worked out", () => {
  settings.setConfig({ supportHtmlTagInProcessor: true });
  document.body.innerHTML = `<div><div class="pstory-title-wrapper"><div class="pstory-title-text"></div></div></div>`;
  open(
    [say("start")],
    { start: "x" },
    {
      showTitle: true,
      texts: { title: { en: { txt: "You spent {{utils.formatAmount(spent)}}" } } } as never,
      data: { spent: 12 },
    },
  );
  const title = document.querySelector(".pstory-title-text");
  expect(title?.textContent).toBe("You spent $12");
  expect(title?.getAttribute("aria-label")).toBe("You spent $12, heading level 1");
});
