/*
 * Draws a bar or pin chart through a chart helper and keeps a list of months beside the drawing.
 * The layout data is grouped by sortSeries, drawn, and then read back as SvgMonth objects, which
 * feed the month buttons, the spoken label and the choice of a month. The helper's callback and a
 * month button both end in chooseMonth, so the flags, the drawing and the buttons change together.
 * A choice has no effect until render has filled the list of months.
 */
import {
  barKind,
  type ChartHelper,
  drawWithHelper,
  fitOptions,
  labelDrawing,
  markSvgMonth,
  monthShare,
  type SvgChartKind,
  type SvgColumnOptions,
} from "#charts";
import { chartHelperFactory, firstChildFocusable, putFocus, texts } from "#core";
import { formatAxisAmount } from "#processing";
import { Block, type StorySkin } from "#story";
import type { ColumnChartLayout } from "../columns/processor";
import { MonthButtons } from "./month-buttons";
import { readMonths, type SvgMonth, sortSeries } from "./svg-months";
import type { SvgBarsVersion } from "./versions";

function optionsOf(kind: SvgChartKind, skin: StorySkin) {
  if (kind === "pinGraph") return skin.getPinGraphChartOptions();
  if (kind === "multiVertical") return skin.getColumnChartMultiSeriesOptions();
  return kind === "vertical" ? skin.getColumnChartOptions() : skin.getBarChartOptions();
}

/** Bars or pins in one SVG drawing. If the story continues with a month, the customer can choose another. */
export class SvgBars extends Block<ColumnChartLayout, SvgBarsVersion> {
  /**
   * Initialised right after the base constructor, which must have set version and
   * layoutInstructions by then.
   */
  protected override readonly chartType: SvgChartKind =
    this.version.template === "pinGraph-chart" ? "pinGraph" : barKind(this.layoutInstructions);
  private helper?: ChartHelper;
  private months: readonly SvgMonth[] = [];
  private buttons?: MonthButtons;
  protected override readonly pinning = {
    setting: "monthPickerCollapse",
    shown: ".quorv-xAxis-label",
  } as const;

  private get hasButtons() {
    // Matches both "vertical" and "multiVertical"; other kinds get no buttons even if the version
    // asks for them.
    return this.version.hasButtons === true && /vertical$/i.test(this.chartType);
  }

  /** A chart without amounts shows nothing. */
  override render(el: HTMLElement) {
    const { layoutInstructions: layout, chartType: kind } = this;
    if (layout.series.length > 0) super.render(el);
    const container = this.frameEl?.querySelector(`.pstory-${this.version.template}`);
    this.helper = container ? chartHelperFactory.generateHelperClazz(`${kind}Helper`, {}) : undefined;
    if (!container || !this.helper) return;
    const isPins = kind === "pinGraph";
    // Looks the month up when it is called, because this.months is filled after the drawing. A
    // position outside the list gives undefined, which chooseMonth ignores.
    const choose = (_item: unknown, position: number) => this.chooseMonth(this.months[position]);
    const data = sortSeries(layout);
    // The skin's options come last, so a writeAmount of the skin replaces formatAxisAmount.
    const skinOptions = { writeAmount: formatAxisAmount, ...optionsOf(kind, this.story.skin) };
    const options = fitOptions(kind, skinOptions, data, container);
    const shown = drawWithHelper(
      this.helper,
      kind,
      container,
      data,
      options,
      isPins ? undefined : choose,
      this,
    );
    // Read from the data that drawWithHelper returns, not from the data passed to it.
    this.months = readMonths(shown);
    if (this.hasButtons) {
      const share = monthShare(shown, options as SvgColumnOptions);
      this.buttons = new MonthButtons(container, this.months, share, (month) =>
        this.chooseAndMoveFocus(month),
      );
    }
    // Helpers of hosts may have no drawing, or store it in an object of their own.
    if (!(this.helper.svg instanceof Element)) return;
    const title = texts.getText(isPins ? "accessibilityPinGraphTitle" : "accessibilityBarChartTitle");
    // The map call makes a new list, so reverse leaves this.months in the order that positions
    // rely on. Jan, Feb, Mar are read as Mar, Feb, Jan.
    const newestFirst = this.months.map(({ spoken }) => spoken).reverse();
    labelDrawing(this.helper.svg, `${title}. ${newestFirst.join(", ")}`);
  }

  /** If the story does not ask for a month, the latest one is shown and no other can be chosen. */
  private chooseMonth(month?: SvgMonth) {
    const hasChoice = this.layoutInstructions.series.flat().some(({ selected }) => selected);
    if (!month || month.isEmpty || month.isChosen || !hasChoice) return;
    // Leaves exactly one month chosen. The buttons were given these same objects, so the flags
    // change before show() is called.
    for (const each of this.months) each.isChosen = each === month;
    if (this.helper?.svg) markSvgMonth(this.helper.svg, this.months.indexOf(month));
    this.buttons?.show();
    this.choose(month.category, month.category);
  }

  /** Also moves the focus to the next dialog, which the month has changed. */
  private chooseAndMoveFocus(month: SvgMonth) {
    this.chooseMonth(month);
    const first = firstChildFocusable(this.frameEl?.closest(".pstory-dialog-frame")?.nextElementSibling);
    // In a collapsed chart the focus stays where it is.
    if (first && !this.frameEl?.classList.contains("quorv-collapsed")) putFocus(first);
  }

  protected override get skinType() {
    return this.chartType === "pinGraph" ? "pin-graph" : "bar-chart";
  }

  protected override startAnimation() {
    this.helper?.barAnimations?.();
  }

  protected override get arrowStops() {
    return this.buttons?.items ?? [];
  }

  protected override getSupportBlockCollapse() {
    return this.hasButtons && super.getSupportBlockCollapse();
  }
}
