/*
 * Scrolls stories in a real browser and checks which blocks stay pinned under the title, and how
 * much of each remains visible. Most tests use `Strip`, a plain block registered in place of a
 * button block, and `open` builds a story of two short strips and a long one that gives room to
 * scroll. The helpers that `open` returns scroll the story and measure the strips. The last test
 * uses real charts instead. Device type, settings and body style are shared by the page and are
 * reset after each test.
 */
import { afterEach, expect, onTestFinished, test } from "vitest";
import { cdp } from "vitest/browser";
import { browserDetector, html, registerTemplates, settings, when } from "#core";
import { Block, blockFactory } from "#story";
import { spending, table } from "../blocks/spending-chart";
import { openStory } from "../open-story";
import { find, findAll, nextFrames } from "../read-page";

/** A block that is 120 pixels high, of which 50 stay in view. The last block of a story is long, and is not pinned. */
class Strip extends Block {
  override getHtmlTemplateId() {
    return "strip";
  }

  protected override getSupportBlockCollapse() {
    return this.layoutInstructions.id !== "long";
  }

  protected override doScrollEvent(event: unknown) {
    // The `b` element marks the part that has to stay in view. Without `needed` there is none,
    // undefined is passed on, and 50 pixels stay visible.
    this.collapseHelper?.scrollEvent(this, this.find("b")[0], event);
  }
}

registerTemplates({
  "pstory-block-strip": ({ id, needed }: { id: string; needed?: number }) => html`
    <div class="pstory-block-frame"><div>
      <div class="pstory-block-container" id="${id}" style="height: ${id === "long" ? 3000 : 120}px">
        ${id}${when(needed, () => html`<b style="position: absolute; bottom: 0; height: ${needed}px"></b>`)}
      </div>
    </div></div>`,
});
// The strip takes a type and a class together, so the blocks in `open` have to name both.
blockFactory.registerBlock("buttons", { blockClass: Strip, class: "strip" });

afterEach(() => {
  browserDetector.setDeviceType(null);
  settings.setConfig({ enableCollapse: true });
  document.body.removeAttribute("style");
});

function open(deviceType: string, needed?: number) {
  browserDetector.setDeviceType(deviceType);
  document.body.style.width = "340px";
  const blocks = ["first", "second", "long"].map((id) => ({
    type: "buttons",
    class: "strip",
    id,
    needed,
    options: [{ id, txt: id }],
  }));
  const { story } = openStory([{ id: "d", blocks }]);
  const frame = find(".pstory-frame");
  frame.style.minHeight = "600px";
  const title = find(".pstory-title-wrapper");
  const strips = findAll(".pstory-collapse-enabled");
  return {
    drawAnew: () => story.refresh(),
    /** The left and right edge of each block. */
    edges: () =>
      strips.map((strip) => {
        const { left, right } = strip.getBoundingClientRect();
        return [left, right];
      }),
    // The parent keeps the strip's place in the story while the strip itself is pinned.
    heights: () => strips.map((strip) => strip.parentElement?.offsetHeight),
    async scrollTo(top: number) {
      // The browser reports scrolling with a later frame, so the pinning can only be seen after
      // waiting.
      frame.scrollTop = top;
      await nextFrames();
    },
    /** The pinned blocks with the visible height of each below the ones above it. */
    pinned() {
      // Each strip is measured from the bottom of the one above, beginning with the title. With a
      // title that ends at 60 and strips that end at 110 and 160, both show 50. Overlapping strips
      // would give smaller numbers.
      let edge = title.getBoundingClientRect().bottom;
      return findAll(".pstory-collapse-enabled.pstory-fixed").map((strip) => {
        const { bottom } = strip.getBoundingClientRect();
        const shown = `${strip.id}: ${Math.round(bottom - edge)}`;
        edge = bottom;
        return shown;
      });
    },
  };
}

test("on a phone blocks are pinned below each other until the story scrolls back", async () => {
  const story = open("quorv-mobile");
  expect(story.pinned()).toEqual([]);
  // A strip of 120 pixels can lose 70 before only 50 are left. Scrolling by 100 is enough for the
  // first strip, but not yet for the second.
  await story.scrollTo(100);
  expect(story.pinned()).toEqual(["first: 50"]);
  await story.scrollTo(600);
  expect(story.pinned()).toEqual(["first: 50", "second: 50"]);
  story.drawAnew();
  // There was no scrolling since the refresh, so drawing anew has to restore the pinning itself.
  expect(story.pinned()).toEqual(["first: 50", "second: 50"]);
  await story.scrollTo(0);
  expect(story.pinned()).toEqual([]);
});

test("they are below each other also for customers who want less motion", async () => {
  const setMotion = async (value: string) => {
    await cdp().send("Emulation.setEmulatedMedia", { features: [{ name: "prefers-reduced-motion", value }] });
  };
  // Registered before the change, so that the emulation also ends when the test fails. An empty
  // value removes it.
  onTestFinished(() => setMotion(""));
  await setMotion("reduce");
  const story = open("quorv-mobile");
  await story.scrollTo(600);
  expect(story.pinned()).toEqual(["first: 50", "second: 50"]);
});

test("with large text a block needs more height, and is pinned only if enough of the story stays visible", async () => {
  const story = open("quorv-mobile", 90);
  await story.scrollTo(600);
  expect(story.pinned()).toEqual(["first: 90", "second: 90"]);

  const smallPhone = open("quorv-mobile", 90);
  // Two strips of 90 would cover 180 of these 360 pixels, so only the first is pinned.
  find(".pstory-frame").style.minHeight = "360px";
  await smallPhone.scrollTo(600);
  expect(smallPhone.pinned()).toEqual(["first: 90"]);
});

test("blocks are not pinned on tablets, in a quiz, if they cover much of the story, or during typing", async () => {
  const tablet = open("quorv-tablet");
  await tablet.scrollTo(600);
  expect(tablet.pinned()).toEqual([]);

  const quiz = open("quorv-mobile");
  find(".pstory-container").classList.add("quorv-trivia-frame-container");
  await quiz.scrollTo(600);
  expect(quiz.pinned()).toEqual([]);

  const smallPhone = open("quorv-mobile");
  find(".pstory-frame").style.minHeight = "70px";
  find(".pstory-frame").style.height = "70px";
  await smallPhone.scrollTo(600);
  expect(smallPhone.pinned()).toEqual([]);

  const phone = open("quorv-mobile");
  await phone.scrollTo(600);
  settings.setConfig({ enableCollapse: false });
  // The setting has no effect until the next scroll event, and moving by one pixel is enough to
  // cause one.
  await phone.scrollTo(601);
  expect(phone.pinned()).toEqual([]);
});

test("a pinned block keeps the width of the story, below the host's content, also after the phone was rotated", async () => {
  const story = open("quorv-mobile");
  // Pinned blocks are placed relative to the window, so the story's distance from the top has to
  // be added to their position.
  document.body.style.paddingTop = "70px";
  const inStory = story.edges();
  await story.scrollTo(600);
  expect(story.pinned()).toEqual(["first: 50", "second: 50"]);
  expect(story.edges()).toEqual(inStory);
  document.body.style.width = "400px";
  // The body grows from 340 to 400 pixels without any scrolling, so the strips have to notice the
  // new width themselves. Their left edge stays, and the right one moves by 60.
  await expect.poll(story.pinned).toEqual(["first: 62", "second: 62"]);
  expect(story.edges()).toEqual(inStory.map(([left = 0, right = 0]) => [left, right + 60]));
  // The height changes while the strips are pinned. Back in the story, their places must be 90
  // high and not the 120 measured earlier.
  for (const strip of findAll(".pstory-fixed[id]")) strip.style.height = "90px";
  await story.scrollTo(0);
  expect(story.heights()).toEqual([90, 90]);
});

test("a customer at the end of the story stays there when its blocks are pinned", async () => {
  const story = open("quorv-mobile");
  const frame = find(".pstory-frame");
  // This is the furthest scroll position. If the story became shorter when its strips leave the
  // flow, the browser would move the customer back.
  const end = frame.scrollHeight - frame.clientHeight;
  await story.scrollTo(end);
  expect(story.pinned()).toEqual(["first: 50", "second: 50"]);
  expect(frame.scrollTop).toBe(end);
});

test("months stay pinned until the next chart with months comes", async () => {
  browserDetector.setDeviceType("quorv-mobile");
  document.body.style.width = "340px";
  const { element } = openStory(
    [{ id: "d", blocks: ["upper", "lower", "last"].map((id) => ({ ...spending, id, var: id })) }],
    {},
    { data: { months: table("month amount", [3, 1], [4, 2], [5, 3]) } },
  );
  const frame = find(".pstory-frame");
  frame.style.minHeight = "600px";
  // The space below lets the story scroll far enough for the lower chart to be pinned too.
  element.style.paddingBottom = "3000px";
  const [upper, lower] = findAll(".quorv-pure-bar-chart").map((chart) => {
    chart.style.marginBottom = "400px";
    return chart;
  });
  // The upper chart gets its first month, March, while the lower one keeps May. The pinned month
  // thus tells which chart it belongs to.
  upper?.querySelector<HTMLElement>(".quorv-month-picker-item")?.click();
  const pinned = async (top = 0) => {
    frame.scrollTop = top;
    await nextFrames();
    return findAll(".pstory-collapse-enabled.pstory-fixed .quorv-selected").map((month) => month.textContent);
  };
  // This is 40 pixels before the lower chart's top. A little earlier the upper months are still
  // pinned, here they give way, and 400 pixels further the lower ones are pinned. Scrolling back
  // brings March again.
  const arrival = (lower?.offsetTop ?? 0) - 40;
  expect(await pinned(arrival - 40)).toEqual(["Mar"]);
  expect(await pinned(arrival)).toEqual([]);
  expect(await pinned(arrival + 400)).toEqual(["May"]);
  expect(await pinned(arrival - 40)).toEqual(["Mar"]);
});
