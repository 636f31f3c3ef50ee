/*
 * Opens stories and skins in a real browser and checks what ends up on the page: what stays in
 * view while scrolling, computed sizes, options, markup, and classes that a host has replaced. The
 * tests that need rows pass the shared tables of data to openStory, and the blocks refer to these
 * by their src. Other tests create a skin directly and compare the values it returns. Device type,
 * editor mode and page are shared by the whole file, so they are reset after each test. A test
 * that changes the global Quorvane object has to restore it itself.
 */
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { append, browserDetector, html, logger, quorvane } from "#core";
import { BaseSkin, Skin } from "#skin";
import { blockFactory, type CollapseParams } from "#story";
import { openStory } from "../open-story";
import { find, findAll, nextFrames, read } from "../read-page";

afterEach(() => {
  browserDetector.setDeviceType(null);
  quorvane.config.quorvEBMode = undefined;
  document.body.innerHTML = "";
});

/**
 * Splits the column names at blanks, and takes each further argument as a row in the same order:
 * table("id name", ["main", "Main"]) has the cols ["id", "name"] and one row.
 */
const table = (cols: string, ...rows: unknown[][]) => ({ type: "PTable", cols: cols.split(" "), rows });

const accounts = { type: "account-selector", src: "accounts", accountText: "name" };
const calendar = {
  type: "calendar",
  actionableSrc: "payments",
  highlightedSrc: "payments",
  startDate: "'2026-05-01'",
  endDate: "'2026-05-31'",
};
const data = {
  accounts: table("id name", ["main", "Main"], ["card", "Card"]),
  payments: table("id transaction date amount", ["rent", "Rent", "2026-05-01", 900]),
};

// The first two values of a row fill the two %s of the title. Only a phone outside the editor
// keeps the account in view.
test.each([
  ["a phone", true, "quorv-mobile", false],
  ["a tablet", false, "quorv-tablet", false],
  ["a phone in the editor", false, "quorv-mobile", true],
])(
  "on %s, the chosen account stays in view while the story scrolls: %s",
  async (_, stays, device, isInEditor) => {
    browserDetector.setDeviceType(device);
    quorvane.config.quorvEBMode = isInEditor;
    const { element } = openStory(
      [{ id: "d", blocks: [accounts, calendar] }],
      { name: "{{name}}" },
      { data },
    );
    element.style.width = "340px";
    const frame = find(".pstory-frame");
    append(frame, html`<div style="height: 3000px"></div>`);
    frame.style.minHeight = "480px";
    // A part counts as in view while its lower edge is below the upper edge of the frame. That is
    // enough here, because scrolling down moves the parts out at the top.
    const isInView = (part: string) =>
      find(part).getBoundingClientRect().bottom > frame.getBoundingClientRect().top;
    // The month of the calendar is the cross-check: it has to leave the view in each case, which
    // proves that the frame did scroll.
    const inView = () => ["li.quorv-selected", ".quorv-calendar-month"].map(isInView);
    expect(inView()).toEqual([true, true]);
    frame.scrollTop = 1500;
    await nextFrames();
    await expect.poll(inView).toEqual([stays, false]);
  },
);

test("a host's version gets the sizes for its own widgets, not for others on the page", () => {
  document.body.innerHTML = [300, 400]
    .map((width) => `<div id="quorv-responsive-container" style="width: ${width}px"></div>`)
    .join("");
  const skin = new Skin();
  const sizes = () => [
    skin.getValueByScreenWidth(100),
    skin.getCollapseOptions({ type: "ticker", height: 100 }).displayedHeight,
  ];
  // Without a wrapper both values stay as given, although two containers are on the page.
  expect(sizes()).toEqual([100, 100]);
  skin.setQuorvaneWrapper(document.body.lastElementChild as HTMLElement);
  const [size = 0, pinnedHeight] = sizes();
  expect(size).toBeGreaterThan(100);
  expect(pinnedHeight).toBe(size);
  // The wrapper belongs to the one skin, so the static method still returns the size unchanged.
  expect(Skin.getValueByScreenWidth(100)).toBe(100);
});

test("what a host changes in the options of a skin does not affect other stories", () => {
  // Creates a new skin at each call, so a change shows up in the next reading only if skins share
  // these objects.
  const readOptions = () => {
    const skin = new Skin();
    return [
      skin.getAccountSelectorConfig(),
      skin.getAccountSelectorConfig().allAnimation,
      skin.getAccountSelectorPalette(),
      skin.getBlockPercentInViewportToStartAnimate("bar-chart"),
      skin.getGraphPalette(),
      skin.getScreenOptions(),
    ];
  };
  const before = JSON.stringify(readOptions());
  // Object() returns objects and arrays themselves, so their key 0 is really overwritten. A number
  // or undefined gets a temporary object instead, where Object.assign alone would throw for
  // undefined.
  for (const options of readOptions()) Object.assign(Object(options), { 0: "changed" });
  expect(JSON.stringify(readOptions())).toBe(before);
});

test("the earliest skin has colours for rings, and all skins write the names of series", () => {
  expect(new BaseSkin().getPieGraphPalette()).toHaveLength(5);
  // The label function reads the series from its this: index 1 picks the second label, and the
  // name "out" becomes the class. Markup in a label is kept, and a missing label gives an empty
  // text.
  const nameOf = (labels?: string[]) =>
    new Skin().getBarChartMultiSeriesLabels(labels).call({ index: 1, name: "out" });
  expect([nameOf(["In", "<b>Out</b>"]), nameOf([]), nameOf()]).toEqual([
    '<span class="out"><b>Out</b></span>',
    "",
    "",
  ]);
});

test("a story has radio buttons, links with details and pictures of payments, whatever skin another story had", () => {
  const options = [{ id: "yes", txt: "yes" }];
  const blocks = [
    { type: "buttons", subType: "unknown", options },
    { type: "buttons", subType: "radio-button", options },
    { type: "buttons", subType: "detailedLink", options: [{ id: "offers", txt1: "yes", txt2: "more" }] },
    { type: "tranList", subType: "feedback", src: "payments" },
    { type: "table", src: "payments" },
  ];
  const show = (uxCtrl?: Skin) => {
    const { element } = openStory([{ id: "d", blocks }], { yes: "Yes", more: "More" }, { data, uxCtrl });
    const parts = ["button", "[type=radio]", "[role=button]", "img", "table"];
    return {
      html: element.innerHTML,
      shown: parts.map((part) => findAll(`.pstory-frame ${part}`).map(read)),
    };
  };
  const current = show();
  // A radio button and a picture have no text, so [""] means that there is exactly one of them.
  expect(current.shown).toEqual([["Yes"], [""], ["YesMore"], [""], [expect.stringContaining("Rent")]]);
  expect(show(new BaseSkin()).shown).not.toEqual(current.shown);
  // Compares the whole markup too, so a trace that the story with the other skin leaves behind
  // would fail here.
  expect(show()).toEqual(current);
});

test("what a host has replaced on the page is used from the next story on", () => {
  class BankSkin extends Skin {
    override beforeRender(_dialog: unknown, draw: () => void) {
      draw();
      find(".pstory-frame").append("Drawn by the bank");
    }
  }
  class BankHelper {
    constructor({ el }: CollapseParams) {
      el.append("Pinned by the bank");
    }
    scrollEvent() {}
  }
  const { story } = (globalThis as unknown as { Quorvane: { story: Record<string, unknown> } }).Quorvane;
  const { skinController, CollapseHelperZEV } = story;
  // Registered before the classes are replaced, so they are put back even if an expectation fails.
  onTestFinished(() => void Object.assign(story, { skinController, CollapseHelperZEV }));
  browserDetector.setDeviceType("quorv-mobile");
  const show = () =>
    read(openStory([{ id: "d", blocks: [accounts] }], { name: "{{name}}" }, { data }).element);
  expect(show()).not.toContain("bank");
  Object.assign(story, { skinController: BankSkin, CollapseHelperZEV: BankHelper });
  // The dot matches no line break. The pattern works because read turns all white space into
  // single blanks.
  expect(show()).toMatch(/Pinned by the bank.*Drawn by the bank/);
});

test("for a type of block without its class, the log names the class", () => {
  const { story } = openStory([{ id: "d", blocks: [] }]);
  // The class is given by its name, and registering it does not fail. The missing class is noticed
  // only when a block is created.
  blockFactory.registerBlock("ticker", { blockClass: "TickerBlock" });
  const log = vi.spyOn(logger, "debug");
  expect(() => blockFactory.createBlock(story.blockSessionManager, { type: "ticker" }, story)).toThrow();
  expect(log).toHaveBeenCalledWith("Invalid block type 'ticker': there is no class TickerBlock");
});
