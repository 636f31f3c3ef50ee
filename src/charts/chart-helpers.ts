import { type ElementLike, elementOf, settings, storySettings } from "#core";
import { type BarRowData, type BarRowOptions, defaultMark, drawBarRows } from "./bar-rows";
import { drawLine } from "./line-chart";
import { describeLine } from "./line-data";
import { labelDrawing, showDrawing } from "./svg-chart";
import {
  drawSvgColumns,
  fitColumns,
  keepLatest,
  type SvgColumnData,
  type SvgColumnOptions,
} from "./svg-columns";
import type { MonthTap } from "./svg-months";

/** In languages written from right to left the months run that way too, unless the project turns that off. */
export const isChartMirrored = () => storySettings.isRtl() && settings.read("enableChartsRTL");

/** How a kind of chart is drawn. Data and options are those of the block that has the chart. */
interface Drawer {
  draw(
    container: Element,
    data: never,
    options: never,
    isMirrored: boolean,
    onChoose?: MonthTap,
  ): SVGGElement | undefined;
  /** The part of the data that fits into the chart. */
  trim?(data: never, options: never): object;
}

interface LineTexts {
  accessibilityLineChartTitle: string;
  accessibilityLineGraphHighlightedDot: string;
}

/**
 * Draws the chart of a block. Skins decide which helper draws which kind. Hosts may have their own skins and helpers,
 * so blocks call only the methods declared here.
 */
export class ChartHelper {
  /** The group that holds the drawing, once there is one. */
  svg?: SVGGElement;
  protected readonly drawer?: Drawer;
  private data: object = {};
  private options: { doAnimations?: boolean; highlightBy?: string } = {};
  private onChoose?: (item: unknown, position: number) => void;

  prepareChartData(data: object, options: object) {
    return this.drawer?.trim?.(data as never, options as never) ?? data;
  }

  /** Blocks that draw lines pass the selectors of their elements here instead of a function. */
  prepareChart(data: object, options: object, onChoose?: unknown) {
    this.data = data;
    this.options = options;
    if (typeof onChoose === "function") this.onChoose = onChoose as ChartHelper["onChoose"];
  }

  /** Blocks also pass their data here, for helpers of hosts. */
  renderChart(container: ElementLike, _data?: object) {
    const element = elementOf(container);
    const { data, options, onChoose } = this;
    if (!element) return;
    const choose: MonthTap = (position, tapped) => {
      const { series = [] } = data as { series?: unknown[] };
      const items = (Array.isArray(series[0]) ? series[tapped] : series) as unknown[];
      onChoose?.(items[position], position);
    };
    this.svg = this.drawer?.draw(
      element,
      data as never,
      options as never,
      isChartMirrored(),
      onChoose && choose,
    );
    if (!options.doAnimations) this.lineAnimations();
  }

  renderAccessibilityData(_frame: ElementLike, texts: LineTexts) {
    const words = describeLine(
      this.data,
      texts.accessibilityLineGraphHighlightedDot,
      this.options.highlightBy,
    );
    if (this.svg) labelDrawing(this.svg, `${texts.accessibilityLineChartTitle}. ${words}`);
  }

  /** Called when the block comes into view, perhaps more than once. */
  lineAnimations() {
    if (this.svg) showDrawing(this.svg, this.options, this.options.doAnimations === true);
  }

  barAnimations() {
    this.lineAnimations();
  }

  prepareMultiHorizontalChart(block: ChartOwner, _container: ElementLike) {
    this.prepareChart(block.layoutInstructions, block.options, block.handleClick?.bind(block));
  }

  /** Helpers of hosts also get the data. */
  renderMultiHorizontalChart(_block: ChartOwner, container: ElementLike, _data?: object) {
    this.renderChart(container);
  }
}

/** A block whose chart has several series of horizontal bars. Its helper reads the block itself. */
interface ChartOwner {
  layoutInstructions: object;
  options: object;
  handleClick?(item: unknown, position: number): void;
}

/** The kinds of chart that have a helper. Those that begin with "multi" have several series. */
export type SvgChartKind =
  "lineChart" | "pinGraph" | `${"vertical" | "horizontal"}` | `multi${"Vertical" | "Horizontal"}`;

interface BarDirection {
  direction?: string;
  seriesLabels?: unknown;
}

export function barKind({ direction = "vertical", seriesLabels }: BarDirection) {
  const hasSeries = Array.isArray(seriesLabels) && Boolean(seriesLabels[0]);
  return (hasSeries ? `multi${direction[0]?.toUpperCase()}${direction.slice(1)}` : direction) as SvgChartKind;
}

/** Adapts the options of a chart to the width of its element. Horizontal bars and lines fit into any element. */
export const fitOptions = (kind: SvgChartKind, options: object, data: object, container: Element) =>
  /pin|vertical/i.test(kind)
    ? fitColumns(container, data as SvgColumnData, options as SvgColumnOptions)
    : options;

const reverse = (items: readonly unknown[] = []): unknown[] =>
  items.some(Array.isArray) ? items.map((list) => reverse(list as unknown[])) : [...items].reverse();

function reverseMonths<Data extends object>(data: Data): Data {
  const { categories, series } = data as BarRowData;
  return { ...data, categories: reverse(categories), series: reverse(series) };
}

/** Our helpers mirror a chart themselves. Those of hosts draw the months in the order in which they get them. */
export const arrangeFor = <Data extends object>(helper: ChartHelper | undefined, data: Data) =>
  isChartMirrored() && !(helper instanceof ChartHelper) ? reverseMonths(data) : data;

/** Draws the data of a block with a helper, and returns the part of the data that fitted. */
export function drawWithHelper<Data extends object>(
  helper: ChartHelper,
  kind: SvgChartKind,
  container: Element,
  data: Data,
  options: object,
  onChoose?: (item: unknown, position: number) => void,
  block: object = {},
): Data {
  if (kind === "multiHorizontal") {
    const about = { layoutInstructions: data, options, handleClick: onChoose };
    const owner: ChartOwner = Object.assign(Object.create(block), about);
    helper.prepareMultiHorizontalChart(owner, container);
    helper.renderMultiHorizontalChart(owner, container, data);
    return data;
  }
  const arranged = kind === "horizontal" ? data : arrangeFor(helper, data);
  const shown = (helper.prepareChartData?.(arranged, options) ?? arranged) as Data;
  const isReversed = arranged !== data;
  const last = ((shown as BarRowData).categories?.length ?? 0) - 1;
  const choose = (item: unknown, i: number) => onChoose?.(item, isReversed ? last - i : i);
  helper.prepareChart(shown, options, onChoose && choose);
  helper.renderChart(container, shown);
  return isReversed ? reverseMonths(shown) : shown;
}

const drawnBy = (drawer: Drawer) =>
  class extends ChartHelper {
    protected override readonly drawer = drawer;
  };

const line: Drawer = { draw: drawLine };
const columns: Drawer = { draw: drawSvgColumns, trim: keepLatest };
const rows: Drawer = { draw: drawBarRows };

class BarRowsHelper extends drawnBy(rows) {
  protected readonly mark: string = "M-3.5,7L0,0L3.5,7Z";
  /** On the prototype, where scripts of hosts change it. */
  declare localConfigs: Pick<BarRowOptions, "barFillPercent">;

  /** How the same day is marked on a bar. Helpers of hosts return their own settings. */
  getBarChartConfigs(): Partial<typeof defaultMark> {
    return { ...defaultMark };
  }

  override prepareChart(data: object, options: object, onChoose?: unknown) {
    const { mark, localConfigs } = this;
    super.prepareChart(data, { mark, ...localConfigs, ...this.getBarChartConfigs(), ...options }, onChoose);
  }
}

BarRowsHelper.prototype.localConfigs = {};

/** For cards, which are small */
class SmallBarRowsHelper extends BarRowsHelper {
  protected override readonly mark = "M-1,-1h2v7h-2Z";
}

/** The helpers by the names that hosts know. */
export const svgChartHelpers = {
  BlockHelperBase: ChartHelper,
  HorizontalChartHelper: BarRowsHelper,
  VerticalChartHelper: drawnBy(columns),
  VerticalChartHelperProduct: drawnBy(columns),
  MultiVerticalChartHelper: drawnBy(columns),
  PinGraphChartHelper: drawnBy(columns),
  PinGraphChartHelperProduct: drawnBy(columns),
  MultiHorizontalChartHelper: BarRowsHelper,
  MultiHorizontalChartHelperZEV: SmallBarRowsHelper,
  LineChartHelper: drawnBy(line),
  NewLineChartHelper: drawnBy(line),
};
