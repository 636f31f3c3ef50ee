/*
 * Checks how a host's own set-up class changes the blocks, charts, headers and frames of cards.
 * The start of the list takes SkinSetup from the global object, so a test puts its own class there
 * first, then starts with a payload and looks at the page. A small chart that writes down its own
 * width and settings shows what a chart is given at the moment it is drawn. The global class and
 * the device type are put back after a test, because other tests share the page.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { browserDetector, chartHelperFactory, html, registerTemplates } from "#core";
import {
  Block,
  ColumnChart,
  cardChart,
  cardChartHelpers,
  EntityRings,
  SkinSetup,
  type TeaserBlock,
} from "#teasers";
import { findAll } from "../read-page";
import { insight, start } from "./show-list";

/** A chart that writes its width when it was drawn, and removes its data. */
const Ruler = cardChart("ruler", (frame, { series }, config) => {
  frame.textContent = `${frame.clientWidth} ${JSON.stringify({ ...config, series })}`;
  // Emptying the list shows whether cards share it. If the chart got the list of the payload
  // itself, a second card with the same record would have nothing left to draw.
  (series as number[]).length = 0;
});

class BankSetup extends SkinSetup {
  override registerDefaultBlocks() {
    // Without this call the cards would lose the library's own blocks, since the override replaces
    // the whole registration.
    super.registerDefaultBlocks();
    this.registerBlock("ruler", { blockClass: Ruler, defaultConfig: { unit: "px" } });
  }

  override registerDefaultChartHeplers() {
    // BankSetup serves as the helper just to have a class that can be recognized later; it is not
    // used as a chart helper here.
    this.registerChartHelper("verticalHelper", { helperClass: BankSetup });
  }
}

const page = globalThis as unknown as { SkinSetup: typeof SkinSetup };

// The template and the global class have to be there before a test calls start.
beforeEach(() => {
  registerTemplates({ "block-ruler": () => html`<div class="pstory-block-frame ruler"></div>` });
  page.SkinSetup = BankSetup;
  onTestFinished(() => {
    page.SkinSetup = SkinSetup;
    browserDetector.setDeviceType("quorv-mobile");
  });
});

const chart = (blockId: string, series: number[]): TeaserBlock => ({ blockId, type: "ruler", series });

test.each([
  ["teaser-widget", "mobile"],
  ["teaser-widget-carousel", "mobile"],
  ["teaser-widget-carousel", "desktop"],
])("a bank's chart has its final width when it is drawn on a card of a %s on %s", (widgetType, device) => {
  browserDetector.setDeviceType(`quorv-${device}`);
  const teaserBlocks = [chart("chart1", [1]), chart("chart2", []), chart("chart3", [2, 3])];
  const record = insight(1, { teaserTemplate: "pie", teaserBlocks });
  // The record appears twice on purpose, as the same object, with a card without charts between
  // the two.
  start({ widgetType, payload: [record, insight(2), record] });

  const rulers = findAll(".ruler");
  // Two cards with three charts each would give six, but the chart with an empty series is not
  // drawn, which leaves four.
  expect(rulers).toHaveLength(4);
  // The two charts have the width of the empty one between them.
  expect(rulers[0]?.clientWidth).toBeGreaterThan(110);
  // The order is chart1, chart3, chart1, chart3, so an even index has the series [1] and an odd
  // one [2, 3]. The width read now is compared with the one written during drawing; a chart drawn
  // before its slot had its final size would differ.
  const drawn = rulers.map(({ clientWidth }, index) => {
    const series = index % 2 === 0 ? [1] : [2, 3];
    return `${clientWidth} ${JSON.stringify({ unit: "px", series })}`;
  });
  expect(rulers.map(({ textContent }) => textContent)).toEqual(drawn);
});

test("the blocks of all cards may measure their slots before one of them draws", () => {
  const steps: string[] = [];
  class Measuring extends Block {
    override getHtmlTemplateId() {
      return undefined;
    }
    override beforeRender() {
      steps.push("measure");
    }
    override render() {
      steps.push("draw");
    }
  }
  // Leaves out the library's blocks, so the steps come from the measuring block alone.
  page.SkinSetup = class extends SkinSetup {
    override registerDefaultBlocks() {
      this.registerBlock("ruler", { blockClass: Measuring });
    }
  };
  const record = insight(1, { teaserTemplate: "verticalBar", teaserBlocks: [chart("chart", [1])] });
  start({ payload: [record, record] });
  // With one block on each of two cards, the order shows that measuring is finished for the whole
  // list first. Mixing the two would make the browser lay out the page again between cards, and a
  // block could measure a slot that still changes.
  expect(steps).toEqual(["measure", "measure", "draw", "draw"]);
});

test("a host's set-up of before classes starts, with its own header on every card and a frame around it", () => {
  registerTemplates({
    bankHeader: () => html`<p class="bank">Bank</p>`,
    bankFrame: ({ content }) => html`<section>${content}</section>`,
  });
  // A plain function inherits the methods of SkinSetup through the prototype but never runs its
  // constructor. Fields that the constructor would set are therefore missing on such an object,
  // and the start has to cope with that.
  function BankSetup() {}
  BankSetup.prototype = Object.create(SkinSetup.prototype);
  Object.assign(BankSetup.prototype, {
    getPartialTemplates: () => [
      { name: "teaserHeader", id: "bankHeader" },
      { name: "teaserWrapperPartial", id: "bankFrame" },
    ],
  });
  page.SkinSetup = BankSetup as unknown as typeof SkinSetup;
  const series = [{ value: 10 }];
  const block = { blockId: "chart", type: "bar-chart", series };
  start({ payload: [insight(1, { teaserTemplate: "verticalBar", teaserBlocks: [block] }), insight(2)] });
  expect(findAll("section > .bank")).toHaveLength(2);
  expect(findAll("section .quorv-bar")).toHaveLength(1);

  // Starting again with the library's class must bring back its own header and frame, so the
  // templates of one host may not stay registered for the next start.
  page.SkinSetup = SkinSetup;
  start({ payload: [insight(1)] });
  expect(findAll(".bank, section")).toEqual([]);
});

test("blocks of a host's cards can return their own settings", () => {
  class BankColumns extends ColumnChart {
    /**
     * A field is assigned after the constructor of the base class has run, so the block must ask
     * for these settings later, when it draws.
     */
    override getBarChartConfigs = () => ({ indicatorType: "own" });
  }
  class BankRings extends EntityRings {
    override getEntitySelectorConfigs = () => ({ alertThreshold: 0.2 });
  }
  page.SkinSetup = class extends SkinSetup {
    override registerDefaultBlocks() {
      super.registerDefaultBlocks();
      this.registerBlock("bar-chart", { blockClass: BankColumns });
      this.registerBlock("entity-selector", { blockClass: BankRings });
    }
  };
  const series = [{ value: 10, indicator: 5, indicatorDisplay: true }];
  // The share of 0.3 lies above the host's threshold of 0.2, so the ring gets the class for it.
  // Together with the indicator of the column that makes the two matches expected below.
  const options = [{ id: "food", text: "Food", spendingPercentage: 0.3 }];
  const blocks = [
    ["verticalBar", { blockId: "chart", type: "bar-chart", series }],
    ["entitySelector", { blockId: "entity-selector1", type: "entity-selector", options }],
  ] as const;
  start({
    payload: blocks.map(([teaserTemplate, block], id) =>
      insight(id, { teaserTemplate, teaserBlocks: [block] }),
    ),
  });
  expect(findAll(".quorv-indicator-type-own, .quorv-above-threshold")).toHaveLength(2);
});

test("cards keep their chart helpers when stories register others", () => {
  // An empty payload is enough, since the start itself registers the helpers of the set-up class,
  // here BankSetup. The name is then registered again in the other factory, and cards must not
  // pick up that Map.
  start({ payload: [] });
  chartHelperFactory.registerChartHelper("verticalHelper", { helperClass: Map });
  expect(cardChartHelpers.generateHelperClazz("verticalHelper", {})).toBeInstanceOf(BankSetup);
});

test("a host may let cards draw their columns in SVG", () => {
  page.SkinSetup = class extends SkinSetup {
    override registerDefaultBlocks() {
      super.registerDefaultBlocks();
      this.registerBlock("bar-chart", this.blockConfigs.barChartSvg);
    }
  };
  const series = [{ value: 10 }, { value: 20, selected: true }];
  const block = { blockId: "chart", type: "bar-chart", categories: ["Apr", "May"], series };
  start({ payload: [insight(1, { teaserTemplate: "verticalBar", teaserBlocks: [block] })] });
  // The order of the columns is the order of the series, so the second one, marked as selected,
  // has the class.
  expect(findAll("svg .quorv-bar").map(({ classList }) => classList.contains("quorv-selected"))).toEqual([
    false,
    true,
  ]);
});
