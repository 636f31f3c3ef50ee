/*
 * Opens stories with a pie chart and checks how its slices are chosen, named, coloured and read
 * aloud. Most tests start from the same ring over three amounts, change a few of its options, its
 * skin or the project's settings, and then read the selected slice and the texts from the page. A
 * second dialog shows the variable of the ring, which tells a slice that is merely displayed from
 * one that the user has chosen. Settings are shared by the tests, so whatever a test changes has
 * to be restored.
 */
import { afterEach, expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { append, baseSettings, html, settings } from "#core";
import type { BlockDefinition, DialogDefinition } from "#processing";
import { Block, blockClasses, blockFactory } from "#story";
import { openStory } from "../open-story";
import { find, findAll, nextFrames, read } from "../read-page";
import { recordCalls } from "./record-calls";
import { skinWith } from "./skin-with";

/**
 * Called without rows it gives a table that exists but is empty, which the ring treats differently
 * from a table that is missing.
 */
const spending = (...rows: [id: string, name: string, amount: number][]) => ({
  spending: { type: "PTable", cols: ["category", "name", "amount"], rows },
});
/**
 * The largest amount is negative on purpose: slices are ordered by size without the sign, so
 * Housing comes first, then Groceries, then Going out.
 */
const april = spending(["food", "Groceries", 300], ["rent", "Housing", -900], ["fun", "Going out", 100]);

const ring: BlockDefinition = {
  type: "pie-chart",
  id: "ring",
  var: "slice",
  varSource: "category",
  src: "spending",
  sliceName: "name",
  sliceValue: "amount",
  label: "amount",
  centerText: "total",
};
/**
 * The 1300 is fixed text, the sum of the amounts above without their signs: 300 + 900 + 100. The
 * variable slice is empty until something is chosen, which shows as none.
 */
const texts = {
  amount: "{{Amount amount}}",
  total: "All<br>{{Amount 1300}}",
  chosen: "Chosen: {{slice || 'none'}}",
};

/**
 * The keys of definition replace those of the usual ring. The ring leads on to the dialog that
 * prints the variable.
 */
function open(definition: Partial<BlockDefinition> = {}, data = april) {
  const dialogs: DialogDefinition[] = [
    { id: "ring", next: { target: "chosen" }, blocks: [{ ...ring, ...definition }] },
    { id: "chosen", blocks: [{ type: "txt", txt: "chosen" }] },
  ];
  return openStory(dialogs, texts, { data });
}

/**
 * Read once while the module loads, before a test can change it, and put back after each test.
 * That is why the tests below may set pieChartConfigs without restoring it.
 */
const usualConfigs = settings.getConfig("pieChartConfigs");
afterEach(() => settings.setConfig({ pieChartConfigs: usualConfigs }));

/**
 * A path is an SVG element and has no click method, so the event is made by hand. It bubbles to
 * reach listeners on the elements around the slice.
 */
const tap = (category: string) =>
  find(`[pstory-id="${category}"] path`).dispatchEvent(new MouseEvent("click", { bubbles: true }));
/**
 * The id sits on the parent of the selected path. The result is undefined if no slice is selected.
 */
const shown = () => find(".quorv-arc .quorv-selected")?.parentElement?.getAttribute("pstory-id");
const info = () => findAll(".pstory-pie-info > div").map(read);

const label = (arrow: string) => find(`.pstory-${arrow}-arrow`).ariaLabel;

test("the ring grows once, and stays when a slice is chosen", async () => {
  const grown: EventTarget[] = [];
  // The listener is added in the same task that opens the story. The animation starts with a later
  // frame, so its first event isn't missed.
  open().element.addEventListener("animationstart", ({ animationName, target }) => {
    if (animationName === "quorv-ring-grow" && target) grown.push(target);
  });
  await expect.poll(() => grown.length).toBe(1);
  tap("Groceries");
  // The count is already 1 here, so there is nothing to poll for: a second animation needs some
  // time in which it could start.
  await new Promise((resolve) => setTimeout(resolve, 100));
  await nextFrames();
  expect(grown).toHaveLength(1);
});

test("a tap just beside a slice chooses it, but not one in the middle of the ring", async () => {
  open();
  const slice = () => find('[pstory-id="Groceries"] path').getBoundingClientRect();
  const tapAt = (clientX: number) => {
    const clientY = slice().top + slice().height / 2;
    // The event goes to the whole drawing and not to a path, so the slice has to be found from the
    // coordinates alone.
    find(".pstory-pie-chart svg").dispatchEvent(new MouseEvent("click", { clientX, clientY }));
    return shown();
  };
  // Housing is what the ring shows from the start, so this tap towards the middle has changed
  // nothing.
  expect(tapAt(slice().right + 30)).toBe("Housing");
  // Each attempt measures the slice anew and taps again, so the point follows a ring that is still
  // growing.
  await expect.poll(() => tapAt(slice().left - 2)).toBe("Groceries");
});

test("a tap or an arrow chooses a slice, and all texts change with it", () => {
  const { reports } = recordCalls();
  open();
  // The largest one is shown, but not chosen.
  expect([shown(), info()]).toEqual(["Housing", ["Housing", "-$900"]]);
  tap("Housing");
  // The second tap on the same slice must not be reported: the six actions of this test lead to
  // five reports.
  tap("Housing");
  find(".pstory-next-arrow").click();
  expect([shown(), info()]).toEqual(["Groceries", ["Groceries", "$300"]]);
  tap("Going out");
  const current = "current category is Going out, amount 100 dollars, ";
  expect(label("next")).toBe(
    `${current}next category is Housing, amount minus 900 dollars, Double tap to view next category.`,
  );
  expect(label("previous")).toContain(`${current}previous category is Groceries, amount 300 dollars, `);
  // Going out is the smallest slice, so the next arrow wraps round to Housing, and the previous
  // one wraps back.
  find(".pstory-next-arrow").click();
  find(".pstory-previous-arrow").click();
  const categories = ["Housing", "Groceries", "Going out", "Housing", "Going out"];
  expect(reports).toEqual(categories.map((category) => ["pie-chart", category]));
  expect(read(find(".pstory-block-text"))).toBe("Chosen: Going out");
});

test("names around half a ring are outside it, also in Hebrew", () => {
  const uxCtrl = skinWith("pie-chart", { blockClass: blockClasses.WidePieChartBlock });
  // The texts are given through the config, under the id ring and the language he, while the texts
  // argument stays empty.
  const shared = { he: texts };
  openStory(
    [{ id: "ring", blocks: [ring] }],
    {},
    { data: april, uxCtrl, lang: "he", texts: { ring: shared } },
  );
  const names = findAll(".quorv-pie-label").map((name) => {
    const [box, line] = [name, name.previousElementSibling].map((each) => each?.getBoundingClientRect());
    // A name is outside if its box lies wholly to the left or to the right of the element before
    // it. If either of the two is missing the result isn't true, and the comparison below fails.
    return box && line && (box.left >= line.right || box.right <= line.left);
  });
  expect(names).toEqual([true, true, true]);
});

test("all slices of half a ring have the colour that a chosen slice has in others", () => {
  const colors = (slices: string) => findAll(slices).map((slice) => getComputedStyle(slice).fill);
  open();
  // The colour is kept as a string, since opening the next story replaces the ring it was read
  // from.
  const [chosen] = colors(".quorv-arc .quorv-selected");
  const uxCtrl = skinWith("pie-chart", { blockClass: blockClasses.WidePieChartBlock });
  openStory([{ id: "ring", blocks: [ring] }], texts, { data: april, uxCtrl });
  expect(colors(".quorv-arc path")).toEqual([chosen, chosen, chosen]);
});

test.each([
  ["out", "Groceries", "Housing"],
  ["in", "Pay", "Gifts"],
])(
  "of two rings with one variable, the story goes on with the shown one, of money %s",
  (flow, first, next) => {
    // Both dialogs write the variable slice. For the flow out, the conditions become 'out' ==
    // 'out' and 'out' == 'in', so the second ring is hidden, and its default Pay must not
    // overwrite Groceries.
    const data = { out: april.spending, in: spending(["1", "Pay", 9], ["2", "Gifts", 1]).spending };
    const dialog = (id: string, start: string, target: string) => ({
      id,
      showIf: `'${flow}' == '${id}'`,
      next: { target },
      blocks: [{ ...ring, src: id, varSource: "name", default: `'${start}'` }],
    });
    const end = { id: "chosen", blocks: [{ type: "txt", txt: "chosen" }] };
    openStory([dialog("out", "Groceries", "in"), dialog("in", "Pay", "chosen"), end], texts, { data });
    const chosen = () => read(find(".pstory-block-text"));
    expect(chosen()).toBe(`Chosen: ${first}`);
    tap(next);
    expect(chosen()).toBe(`Chosen: ${next}`);
  },
);

test("the story may choose the first slice", () => {
  // The name has quotes of its own inside the string because default holds an expression. Unlike
  // the largest slice, which is merely shown, a slice from default also sets the variable, as the
  // last text proves.
  open({ varSource: "name", default: "'Going out'" });
  expect([shown(), info(), read(find(".pstory-block-text"))]).toEqual([
    "Going out",
    ["Going out", "$100"],
    "Chosen: Going out",
  ]);
});

test("screen readers read the ring as one text, and the arrow keys move through the parts around it", async () => {
  open();
  const ring = find(".quorv-drawing > g");
  // The label is looked up through the id in aria-labelledby, as a screen reader does, so a
  // reference to a missing element fails too.
  expect(document.getElementById(ring.getAttribute("aria-labelledby") ?? "")?.textContent).toBe(
    "This is a Pie chart – it shows a breakdown of sums. All: 1,300 dollars.",
  );
  const content = find(".pstory-block-pie-chart .pstory-block-content");
  // A negative tabIndex lets a script focus an element that otherwise might not take the focus.
  // The arrow keys need this starting point.
  content.tabIndex = -1;
  content.focus();
  const press = async (key: string, reached: string) => {
    await userEvent.keyboard(`{${key}}`);
    // The arrow that was pressed gets the focus again, so that it is read.
    await expect.poll(() => document.activeElement?.className).toContain(reached);
  };
  await press("ArrowRight", "pstory-pie-info");
  await press("ArrowRight", "pstory-previous-arrow");
  await press("ArrowRight", "pstory-next-arrow");
  await press("Enter", "pstory-next-arrow");
  expect(shown()).toBe("Groceries");
  // After the last part the focus goes back to the content, which closes the circle.
  await press("ArrowRight", "pstory-block-content");
});

// Rows that add up to zero count as no spending, just like no rows at all.
test.each([
  ["no rows", spending(), "$", "$0"],
  ["only zeros", spending(["food", "Groceries", 0], ["rent", "Housing", 0]), "€", "€0"],
])("with %s the ring is empty and can't be used", (_what, data, currencySymbol, total) => {
  settings.setConfig({ currencySymbol });
  // Registered before the first assertion, so the symbol is restored even if the test fails. The
  // afterEach above covers just pieChartConfigs.
  onTestFinished(() => settings.setConfig({ currencySymbol: "$" }));
  open({}, data);
  // The single arc is a placeholder that keeps the ring visible, with a message in place of a
  // category and an empty amount.
  expect([findAll(".quorv-arc").length, info()]).toEqual([1, ["No transactions this month", ""]]);
  expect(findAll(".quorv-centre text").map(read)).toEqual(["Total", total]);
  expect(getComputedStyle(find(".pstory-next-arrow")).display).toBe("none");
});

/** The tabs of the dialog before the ring, one of which is chosen */
class Tabs extends Block {
  override getHtmlTemplateId() {
    return undefined;
  }

  /**
   * Draws a tab that is already selected and carries the id of the block. This is the mark by
   * which the ring below can tell the flow of money.
   */
  override render(element: HTMLElement) {
    const { id } = this.layoutInstructions;
    append(
      element,
      html`<p class="pstory-block-tabs"><b class="pstory-button quorv-selected" pstory-id="${String(id)}"></b></p>`,
    );
  }
}

test("on a dark page of a bank the chosen slice has its colours, as columns have", () => {
  open({});
  // Set after the ring is drawn, so the colour has to come from the style sheet's variable and not
  // from a value fixed while drawing. Housing is negative, hence the outflow.
  find("#quorv-responsive-container").style.setProperty("--quorv-outflow", "rgb(120, 180, 255)");
  expect(getComputedStyle(find(".quorv-arc .quorv-selected")).fill).toBe("rgb(120, 180, 255)");
});

// The tab In is written with a capital: it still gets the inflow colour, while the class of the
// block keeps the spelling of the tab.
test.each([
  ["In", "rgb(0, 128, 0)"],
  ["out", "rgb(255, 0, 0)"],
])("under the tab %s the chosen slice has the colour of that flow", (tab, color) => {
  settings.setConfig({ pieChartConfigs: { inflowColorPalette: ["green"], outflowColorPalette: ["red"] } });
  blockFactory.registerBlock("txt", { blockClass: Tabs, class: "tabs" });
  const tabs = { id: "tabs", next: { target: "ring" }, blocks: [{ type: "txt", class: "tabs", id: tab }] };
  openStory([tabs, { id: "ring", blocks: [ring] }], texts, { data: april });
  expect(getComputedStyle(find(".quorv-arc .quorv-selected")).fill).toBe(color);
  expect(find(".pstory-block-pie-chart").classList).toContain(tab);
});

test.each(["PC-4", "PC-5"])(
  "in version %s a slice without its icon gets the default one, once",
  (version) => {
    const icon = () => find<HTMLImageElement>(".quorv-pie-icon");
    // The last two parts of the path are enough, and don't depend on where the test server serves
    // the images.
    const file = () => icon().src.split("/").slice(-2).join("/");
    const dialog = { id: "ring", blocks: [{ ...ring, icon: "category" }] };
    openStory([dialog], texts, { data: april, uxCtrl: skinWith("pie-chart", { version }) });
    expect(file()).toBe("category_icons/rent.svg");
    tap("Groceries");
    expect(file()).toBe("category_icons/food.svg");
    // A made-up error event stands for an icon that can't be loaded, whether or not the file
    // exists.
    icon().dispatchEvent(new Event("error"));
    expect(file()).toBe("category_icons/cg0.svg");
    const before = icon();
    // If the default icon fails as well, it must stay. Setting it again on each error could go on
    // without end.
    icon().dispatchEvent(new Event("error"));
    expect([icon(), file()]).toEqual([before, "category_icons/cg0.svg"]);
  },
);

test("the total grows with the text size of the phone, inside the ring", () => {
  const widthOf = (selector: string) => find(selector).getBoundingClientRect().width;
  open();
  const normal = widthOf(".quorv-total-amount");
  // The story isn't opened again, so the text has to follow the root font size through its style
  // alone.
  document.documentElement.style.fontSize = "32px";
  const large = widthOf(".quorv-total-amount");
  // Reset before the assertions, so that a failure can't leave large text for the next test.
  document.documentElement.style.fontSize = "";
  expect(large).toBeGreaterThan(1.3 * normal);
  // The group that directly holds the arcs is the ring itself. The total may take up to 80% of its
  // width.
  expect(large).toBeLessThan(0.8 * widthOf(".quorv-drawing g:has(> .quorv-arc)"));
});

test.each(["PC-4", "PC-5"])("in version %s an empty ring has only an icon", (version) => {
  const uxCtrl = skinWith("pie-chart", { version });
  openStory([{ id: "ring", blocks: [ring] }], texts, { data: spending(), uxCtrl });
  expect(find<HTMLImageElement>(".pstory-pie-chart > .quorv-pie-icon").src).toContain("no_transactions");
  expect(read(find(".quorv-drawing g"))).toBe("");
  expect(info()).toEqual(["No transactions this month", ""]);
});

// Left undefined, the setting keeps the amount above the category; an explicit false turns the
// order round. The two must not be treated alike.
test.each([
  [undefined, ["$900", "Housing"]],
  [false, ["Housing", "$900"]],
])("with isCategoryOnBottom %s of the project, version PC-3 shows %o", (isCategoryOnBottom, shown) => {
  settings.setConfig({ pieChartConfigs: { isCategoryOnBottom } });
  const rent = spending(["rent", "Housing", 900]);
  openStory([{ id: "ring", blocks: [ring] }], texts, {
    data: rent,
    uxCtrl: skinWith("pie-chart", { version: "PC-3" }),
  });
  expect(info()).toEqual(shown);
});

test("a skin of a host may know only some options", () => {
  const uxCtrl = skinWith("pie-chart", { version: "PC-1" });
  // Options that are missing must fall back to usable numbers. Computing with undefined would
  // write NaN into the attributes of the drawing, which the last line looks for.
  uxCtrl.getPieOptions = () => ({ doAnimations: false });
  openStory([{ id: "ring", blocks: [ring] }], texts, { data: april, uxCtrl });
  expect(findAll(".quorv-arc")).toHaveLength(3);
  expect(find(".quorv-drawing").outerHTML).not.toContain("NaN");
});

/** The current skin, with options and colours of a host. */
function bankSkin(version: string, options: object, colors: Record<string, string[]> = {}) {
  const uxCtrl = skinWith("pie-chart", { version });
  // Read before getPieOptions is replaced: calling it from within the new function would call that
  // function again, without end.
  const usual = uxCtrl.getPieOptions();
  return Object.assign(uxCtrl, {
    getPieOptions: () => ({ ...usual, ...options }),
    // A flow without colours gets an empty list and not undefined.
    getPieGraphPalette: (tab: string) => colors[tab] ?? [],
  });
}

test.each([
  ["in", "rgb(0, 128, 0)"],
  ["out", "rgb(255, 0, 0)"],
])("a host's skin colours the chosen slice of money %s, unless the project has colours", (mode, color) => {
  const uxCtrl = bankSkin("PC-1", {}, { in: ["green"], out: ["red"] });
  const show = () => {
    openStory([{ id: "ring", blocks: [{ ...ring, mode }] }], texts, { data: april, uxCtrl });
    return getComputedStyle(find(".quorv-arc .quorv-selected")).fill;
  };
  // At this point pieChartConfigs holds no colours of the test, so those of the skin apply.
  // Afterwards the project's blue wins, given for both flows so that the mode doesn't matter.
  expect(show()).toBe(color);
  settings.setConfig({ pieChartConfigs: { inflowColorPalette: ["blue"], outflowColorPalette: ["blue"] } });
  expect(show()).toBe("rgb(0, 0, 255)");
});

test("resting slices have the colour of the style sheet, whatever the default greys are, or those of a host", () => {
  const defaults = baseSettings.pieChartConfigs;
  const [usual = ""] = defaults.grayColorsPalette;
  // The test writes into the default palette itself, which other tests share, so the first grey is
  // put back in place. The void drops the array that splice returns.
  onTestFinished(() => void defaults.grayColorsPalette.splice(0, 1, usual));
  const ownColors = () => {
    open();
    return findAll(".quorv-arc path:not(.quorv-selected)").map(({ style }) => style.fill);
  };
  defaults.grayColorsPalette[0] = "rgb(1, 2, 3)";
  // An empty inline fill means that the colour comes from the style sheet. Two slices are resting,
  // as the third is selected.
  expect(ownColors()).toEqual(["", ""]);
  // Hosts that change one of these settings copy the others.
  settings.setConfig({ pieChartConfigs: { ...structuredClone(defaults), doAnimations: false } });
  // The clone is a different array with equal contents, so the default greys have to be recognised
  // by their values and not by identity.
  expect(ownColors()).toEqual(["", ""]);
  // One different grey makes this a palette of the host, even though it begins with the usual one,
  // and its colours are then written onto the slices.
  settings.setConfig({ pieChartConfigs: { grayColorsPalette: [usual, "rgb(4, 5, 6)"] } });
  expect(ownColors()).toEqual(["rgb(4, 5, 6)", "rgb(225, 224, 224)"]);
});

test("a host may show the colours of all slices, but not if nothing was spent", () => {
  const colors = ["rgb(1, 0, 0)", "rgb(2, 0, 0)", "rgb(3, 0, 0)"];
  settings.setConfig({
    pieChartConfigs: { arcs: { filter: { grayFilter: false } }, outflowColorPalette: colors },
  });
  const shownColors = () => findAll(".quorv-arc path").map((slice) => getComputedStyle(slice).fill);
  open({ mode: "out" });
  // Sorted because the order of the paths in the drawing says nothing about which slice got which
  // colour.
  expect(shownColors().sort()).toEqual(colors);
  open({ mode: "out" }, spending(["food", "Groceries", 0]));
  // The placeholder of an empty ring must not look like a real slice in the first colour.
  expect(shownColors()).not.toContain(colors[0]);
});

test("a skin says where the texts in the ring are, and may draw a line between them", () => {
  const options = { totaltxt_SpaceFromCenter: "-2em", drawCenterLine: true, centerLineWidth: 40 };
  openStory([{ id: "ring", blocks: [ring] }], texts, { data: april, uxCtrl: bankSkin("PC-1", options) });
  expect(find(".quorv-total-txt").getAttribute("dy")).toBe("-2em");
  // The line is centred, so it ends half of its 40 units to the right of the middle.
  expect(find(".quorv-centerLine").getAttribute("x2")).toBe("20");
});

test("without data no ring is shown", () => {
  // There is no table named savings in the data. A table without rows still gives an empty ring,
  // but a missing one removes the whole block.
  open({ src: "savings" });
  expect(find(".pstory-block-pie-chart")).toBeNull();
});
