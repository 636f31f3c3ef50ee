/*
 * Follows blocks from their first drawing to the end of their story, and stories that share a
 * page. Counter is a block as a host could write it: it reports to the shared log when it is
 * animated, when a count is due and when its listener on the document is called. The tests tap,
 * press keys, redraw or end a story, and then compare the log or the page. The log keeps its
 * entries from test to test, so a test that reads it clears it first. The last tests open several
 * stories in one element, to show that global settings of the latest one do not leak into the
 * others.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { after, html, messenger, registerTemplates, settings, storySettings } from "#core";
import { Block, blockFactory, Story } from "#story";
import { choice } from "../choice-block";
import { makeStoryElement, openStory } from "../open-story";
import { findAll, nextFrames } from "../read-page";

const log = vi.fn();

/** A block without a frame. It uses the size of its story, animates in view, and counts until it ends. */
class Counter extends Block {
  private count = 0;

  /**
   * The template is registered below under this id with "pstory-block-" before it.
   */
  override getHtmlTemplateId() {
    return "trial-counter";
  }

  /**
   * Hands a copy of the layout with the added width to the base class, so the layout in the
   * definition of the story stays as it is. The template writes the width to data-width, where the
   * first test reads it.
   */
  override beforeRender(el: HTMLElement, layout: Counter["layoutInstructions"]) {
    super.beforeRender(el, { ...layout, width: this.story.size.width / 2 });
  }

  protected override startAnimation() {
    log("in view");
  }

  /**
   * The places where the arrow keys stop, also used by bindEvents to find the buttons. Before the
   * block has an element, the list is empty.
   */
  protected override get arrowStops() {
    return [...(this.frameEl?.querySelectorAll("button") ?? [])];
  }

  override bindEvents() {
    super.bindEvents();
    for (const button of this.arrowStops) button.addEventListener("click", () => this.raise());
    // The document outlives the block, so this listener has to go with the signal. The listeners
    // on the buttons disappear with their elements.
    document.addEventListener("visibilitychange", () => log("still listens"), { signal: this.signal });
  }

  private raise() {
    this.count += 1;
    // The text is built when the time is up, not at the tap: two taps within 50 ms would both log
    // "counted to 2". The signal cancels a count that is still waiting when the block ends.
    after(50, this.signal, () => log(`counted to ${this.count}`));
  }
}

registerTemplates({
  "pstory-block-trial-counter": ({ width }: { width: number }) => html`
    <h3>Count</h3>
    <div data-width="${width}"><button>More</button><button>Much more</button></div>`,
});
// Both type and class select the block, so other blocks of the type "buttons" keep their own
// class.
blockFactory.registerBlock("buttons", { blockClass: Counter, class: "trial-counter" });

const counter = { type: "buttons", class: "trial-counter", options: [{ id: "a", txt: "a" }] };

test("a block can keep a state, measure its story, animate once in view, and clean up at its end", async () => {
  log.mockClear();
  const { story, element } = openStory([
    { id: "ask", next: { target: "count" }, blocks: [choice("again")] },
    { id: "count", blocks: [counter] },
  ]);
  // The heading and the element with the width have to be direct neighbours, so nothing may be put
  // around either of them.
  expect(element.querySelector("h3 + [data-width]")?.getAttribute("data-width")).toBe(
    String(story.size.width / 2),
  );
  story.frameEl.style.height = "400px";
  await expect.poll(() => log.mock.calls.flat()).toEqual(["in view"]);
  element.querySelector<HTMLElement>("[data-width] button")?.click();
  await expect.poll(() => log.mock.lastCall).toEqual(["counted to 1"]);

  // Leaves a count waiting. The next tap hits the first button of the page, which answers the
  // question again while the block still has its timer.
  element.querySelector<HTMLElement>("[data-width] button")?.click();
  element.querySelector("button")?.click();
  log.mockClear();
  story.end();
  document.dispatchEvent(new Event("visibilitychange"));
  // Twice the 50 ms of a count, so one that was not cancelled would be in the log by now.
  await new Promise((resolve) => setTimeout(resolve, 100));
  await nextFrames();
  // Being in view again after the second answer is allowed. A late count or a call of the listener
  // is not.
  expect(log.mock.calls.flat().filter((entry) => entry !== "in view")).toEqual([]);
});

test("the arrow keys move through a block without a frame, and on to the next one", () => {
  openStory([{ id: "only", blocks: [counter, { type: "txt", txt: "last" }] }], { last: "Last" });
  const [first] = findAll("[data-width] button");
  first?.focus();
  const road = ["ArrowRight", "ArrowRight", "ArrowLeft"].map((key) => {
    document.activeElement?.dispatchEvent(new KeyboardEvent("keyup", { key, bubbles: true }));
    return document.activeElement?.textContent?.trim();
  });
  // The way back does not lead to the last button: the text of both buttons without "Count"
  // belongs to the element around them.
  expect(road).toEqual(["Much more", "Last", "MoreMuch more"]);
});

test("a host's block is animated in view, whoever draws it", async () => {
  const animated = vi.fn();
  // Replaces only the drawing and the animation of Counter, so the base class has to start the
  // animation although no template is used.
  class BankGauge extends Counter {
    override render(el: HTMLElement) {
      el.append(document.createElement("meter"));
    }

    protected override startAnimation() {
      animated();
    }
  }
  class BankBox extends Block {
    override getHtmlTemplateId() {
      return undefined;
    }

    override render(el: HTMLElement) {
      const layout = { type: "buttons", class: "trial-counter" };
      // A block that draws another one makes these calls itself, in this order: the layout is
      // prepared first, and bindEvents looks for buttons that have to be drawn by then.
      const inner = blockFactory.createBlock(this.parent, layout, this.story);
      inner.beforeRender(el, layout);
      inner.render(el, layout);
      inner.afterRender(el);
      inner.bindEvents();
    }
  }
  log.mockClear();
  blockFactory.registerBlock("buttons", { blockClass: BankGauge, class: "bank-gauge" });
  blockFactory.registerBlock("buttons", { blockClass: BankBox, class: "bank-box" });
  const blocks = ["bank-gauge", "bank-box"].map((name) => ({ ...counter, class: name }));
  const { story } = openStory([{ id: "only", blocks }]);
  story.frameEl.style.height = "400px";
  await expect.poll(() => animated.mock.calls.length).toBe(1);
  // This entry comes from the Counter inside BankBox, because BankGauge does not write to the log.
  await expect.poll(() => log.mock.calls.flat()).toContain("in view");
});

test("a story keeps its language after another one has started, at a tap and when it is drawn again", () => {
  const element = makeStoryElement();
  const open = (lang: string) => {
    const tabs = [
      { id: "a", txt: "month" },
      { id: "b", txt: "month" },
    ];
    const dialogs = [
      {
        id: "only",
        blocks: [
          { type: "tabs", tabs },
          { type: "txt", txt: "month" },
        ],
      },
    ];
    const month = "{{utils.formatDate('2026-05-04', 'MMMM')}}";
    const story = new Story({ flowDef: { dialogs }, texts: { only: { [lang]: { month } } }, lang });
    story.start(element.appendChild(document.createElement("div")));
    return story;
  };
  const hebrew = open("he");
  open("en");
  hebrew.frameEl.querySelectorAll<HTMLElement>(".pstory-button")[1]?.click();
  const row = hebrew.frameEl.querySelector<HTMLElement>(".quorv-header-container");
  // In a story that runs from right to left, the second tab, with index 1, moves the row by -1. A
  // positive value would mean that the tap used the direction of the English story.
  expect(row?.style.getPropertyValue("--quorv-index")).toBe("-1");
  // Another start makes English the latest language again, so the redraw is checked independently
  // of the tap before.
  open("en");
  hebrew.refresh();
  expect(hebrew.frameEl.querySelector(".pstory-block-text")?.textContent?.trim()).toBe("מאי");
});

test("two stories on a page have separate languages, currencies and failures", () => {
  const failed: unknown[] = [];
  const onFailure = (_event: unknown, failure: unknown) => failed.push(Object(failure).widget);
  messenger.listen(messenger.MSG_SECURITY_ERROR, onFailure);
  onTestFinished(() => messenger.removeListener(messenger.MSG_SECURITY_ERROR, onFailure));
  onTestFinished(() => settings.setConfig({ currencySymbol: "$" }));
  const widgets = [{}, {}];
  const element = makeStoryElement();
  const [english, hebrew] = ["en", "he"].map((lang, index) => {
    settings.setConfig({ currencySymbol: index === 0 ? "$" : "₪" });
    // The second dialog depends on the answer, so its text is formatted or refused only at the
    // tap, when both stories have long started.
    const dialogs = [
      { id: "ask", next: { target: "sum" }, blocks: [choice("show")] },
      { id: "sum", blocks: [{ type: "txt", txt: "sum", showIf: "answer == 'show'" }] },
    ];
    const sum =
      index === 0
        ? "{{utils.formatDate('2026-05-04', 'MMMM')}} {{utils.formatAmount(5)}}"
        : "<script>steal()</script>";
    const el = element.appendChild(document.createElement("div"));
    new Story({
      flowDef: { dialogs },
      texts: { sum: { [lang]: { sum } } },
      lang,
      parent: widgets[index],
    }).start(el);
    return el;
  });
  // The global direction is that of the story started last. The English one still has to write
  // "May $5" after this.
  expect(storySettings.direction).toBe("rtl");
  english?.querySelector("button")?.click();
  expect(english?.querySelector(".pstory-block-text")?.textContent?.trim()).toBe("May $5");
  hebrew?.querySelector("button")?.click();
  expect(failed).toEqual([widgets[1]]);
});
