import { describe, expect, test } from "vitest";
import { builds, useHost } from "./host";

const host = useHost();

/** A page of a host with the scripts of a build. What a host's own script does there is evaluated as text. */
async function openPage(build: string, content = "") {
  const page = await host.newPage();
  const names = ["quorvane-api", "quorvane-widgets", "event-delegate"];
  const scripts = names.map((name) => `<script src="${name}.js"></script>`).join("");
  const body = `<!doctype html><link rel="stylesheet" href="quorvane.css">${content}${scripts}`;
  await page.route("**/host.html", (route) => route.fulfill({ body, contentType: "text/html" }));
  await page.goto(`/${build}/host.html`);
  return page;
}

const cards = (attributes = "") =>
  [1, 2, 3, 4].map((id) => `<div class="quorv-carousel-item" pstory-id="${id}" ${attributes}>${id}</div>`);

const carousel = (items: string[]) => `
  <button id="before">Before</button>
  <div id="carousel"><div class="quorv-carousel-outer-wrapper">
    <div class="quorv-carousel-inner-wrapper">${items.join("")}</div>
  </div></div>`;

describe.each(builds)("on a page of the %s build", (build) => {
  test.each([
    ["bindMultiCarouselEventsForAnimation", ""],
    ["bindMultiCarouselEventsForAnimation", 'tabindex="0"'],
    ["bindCarouselEventsForAnimation", ""],
  ])("%s takes a set of elements, and the arrow keys move its cards %s", async (engine, attributes) => {
    const page = await openPage(build, carousel(cards(attributes)));
    await page.evaluate(`new Quorvane.utils.carouselAnimation.${engine}(
      document.querySelectorAll("#carousel"),
      { animateDuration: 0, afterCarouselEnd: () => { document.title = document.querySelector(".quorv-selected").textContent; } },
    )`);
    await page.focus("#before");
    await page.keyboard.press("Tab");
    for (const [key, card] of [
      ["ArrowLeft", "2"],
      ["ArrowLeft", "3"],
      ["ArrowRight", "2"],
    ] as const) {
      await page.keyboard.press(key);
      await expect.poll(() => page.title()).toBe(card);
    }
  });

  test("blocks of a host find what the base of blocks offers them", async () => {
    const page = await openPage(build, '<div id="stage"></div>');
    const shown = await page.evaluate(`(() => {
      const { story, utils, UI } = Quorvane;
      UI.TemplateEngine.templates["pstory-block-late"] = ({ text }) =>
        '<p class="pstory-block-frame">' + text + '<img src="data:,"></p>';
      story.PBlockFactory.registerBlock("late", {
        blockClass: class extends story.Block {
          getHtmlTemplateId() { return "late"; }
          getDefaultAssetConfig() { return { ...super.getDefaultAssetConfig(), defaultAssetName: "other" }; }
          afterRender() { globalThis.late = this; }
          renderData(data) { this.renderAgain(data); }
          bindEvents() { this.fallbackAsset(this.frameEl.querySelectorAll("img")); }
        },
      });
      const stage = document.querySelector("#stage");
      new story.PBlockRenderer({}).renderBlocks(stage, [{ type: "late", text: "Soon" }]);
      late.handleQueryData({ text: "Now" });
      return stage.innerHTML;
    })()`);
    expect(shown).toMatch(
      /^\s*<p class="pstory-block-frame">Now<img src=".+\/category_icons\/other.svg"><\/p>$/,
    );
  });
});
