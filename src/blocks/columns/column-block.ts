import { setColumnSizes } from "#charts";
import {
  animationTime,
  append,
  fill,
  hostTheme,
  html,
  isOnDesktop,
  markup,
  mergeLayers,
  prepend,
} from "#core";
import { Block, type ColumnSizes } from "#story";
import { layOutChart } from "./chart";
import { countUp } from "./count-up";
import { middleHeight } from "./lines-across";
import { MonthPicker } from "./month-picker";
import { arrangeSeries, hasSeries, type Month, monthsOf, reverseSeries, seriesTexts } from "./months";
import { describeChoice, linesAcross, negativeClass, type ShownColumns, title } from "./templates";
import { type ColumnConfig, type ColumnVersion, defaultColumnSizes, defaultConfig } from "./versions";

/** The chosen month as it is read aloud. Templates of hosts have either of the two spellings. */
const chosenText = ".quorv-accessibility-bar-selected-text, .quorv-accessibility-bar-seleced-text";

/** Amounts month by month. When the customer chooses a month, its amounts are shown and the story continues with it. */
export class ColumnBlock extends Block<ShownColumns, ColumnVersion> {
  private config!: ColumnConfig;
  private picker?: MonthPicker;
  protected override readonly pinning = {
    setting: "monthPickerCollapse",
    shown: ".quorv-month-picker-container",
    container: ".quorv-month-picker-wrapper",
  } as const;
  // Versions of hosts read the next four after `beforeRender`.
  /** With several series there are several columns for each month. */
  isSeries!: boolean;
  series!: ShownColumns["series"];
  override readonly chartType = hasSeries(this.layoutInstructions) ? "multiVertical" : "vertical";
  options!: ColumnSizes & typeof defaultColumnSizes;

  /** Versions of hosts return their own settings, or only some of them. */
  getBarChartConfigs(): Partial<ColumnConfig> {
    return defaultConfig(this.version);
  }

  protected override completeLayout(layout: ShownColumns) {
    this.config = mergeLayers(defaultConfig(this.version), this.getBarChartConfigs());
    const { version, config, chartType, story } = this;
    const reversed = version.isReversed ? reverseSeries(layout) : {};
    const data = { ...layout, ...reversed };
    this.isSeries = hasSeries(data);
    this.series = arrangeSeries(data);
    const skinSizes = version.sizes ? {} : story.skin.getBarChartNewOptions(chartType);
    this.options = { ...defaultColumnSizes, ...skinSizes, ...config.options } as typeof this.options;
    const { isSeries, series } = this;
    return { ...reversed, config, isSeries, series, staticTexts: seriesTexts(data) };
  }

  /** A chart without months shows nothing. */
  override render(el: HTMLElement) {
    const { layoutInstructions: layout, version, options, story } = this;
    // Versions of hosts change the months after `beforeRender`.
    layout.chart = layOutChart(layout, monthsOf(layout.series), version, options, story.size);
    const { months, columns, height, lines } = layout.chart;
    if (months.length > 0) super.render(el);
    if (!this.frameEl) return;
    this.completeMarkup();
    setColumnSizes(this.frameEl, columns, height);
    // The browser uses this height until it has laid out the columns.
    this.find(".quorv-bar-chart-wrapper")[0]?.style.setProperty(
      "contain-intrinsic-height",
      `auto ${height}px`,
    );
    this.picker = new MonthPicker(
      this.frameEl,
      months,
      ({ category }) => this.chooseMonth(category),
      (event) => this.monthPickerItemClick(event),
    );
    if (lines.length > 0) {
      const names = this.find(".quorv-bar-benchmark-line, .quorv-bar-budget-label");
      for (const [i, line] of lines.entries()) names[i]?.style.setProperty("top", `${middleHeight(line)}px`);
    }
    if (!this.isSeries) return;
    const bubbles = this.find(".quorv-tooltip");
    for (const [i, bubble] of bubbles.entries()) positionBubble(bubble, i / (months.length - 1 || 1));
  }

  /** Markup of a host lacks what only the block knows: the title, the amounts, the colours of series, and lines. */
  private completeMarkup() {
    const { layoutInstructions: layout, version } = this;
    const [block] = this.find(".pstory-block-container");
    if (block && this.find(".quorv-chart-title").length === 0) prepend(block, title());
    const { months } = layout.chart;
    const chosen = months.find(({ isChosen }) => isChosen);
    if (!chosen || this.find(chosenText)[0]?.textContent) return;
    this.showAmounts(chosen);
    for (const [i, amount] of this.find(".quorv-bar-chart-tooltip-container").entries())
      fill(amount, markup(months[i]?.bars[0]?.label));
    for (const row of this.find(".quorv-bars-wrapper")) row.ariaHidden = "true";
    const bars = months.flatMap((month) => month.bars);
    for (const [i, column] of this.find(".quorv-series .quorv-bar-wrapper").entries())
      column.classList.add(`quorv-${String(bars[i]?.mode ?? "").toLowerCase()}`);
    const [container] = this.find(".quorv-bar-chart-container");
    if (!container) return;
    container.className += ` ${negativeClass(layout, version)}`;
    append(container, html`${linesAcross(layout, version)}`);
  }

  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    if (!this.frameEl) return;
    el.closest(".pstory-dialog-frame")?.classList.add("quorv-pure-bar-chart-dialog");
    if (isOnDesktop()) for (const content of this.find(".pstory-block-content")) content.tabIndex = 0;
    this.setThemeClasses();
  }

  protected setThemeClasses() {
    const { inflowColor, outflowColor } = hostTheme();
    if (inflowColor || outflowColor) {
      const parts = this.isSeries
        ? ["comparable-selected-background"]
        : ["bar-chart-selected-background", "brandColor-budget-coloring"];
      const [chart] = this.find(".quorv-bar-chart-wrapper");
      chart?.classList.add(...parts.map((part) => `quorv-theme-${part}`));
    }
    this.addThemeClass("brandColor", "", "mtd");
    this.addThemeClass("brandColor", ".pstory-month-picker-selected-tab", "background");
    this.addThemeClass("headerColor", ".quorv-bar-chart-legend-txt, .quorv-month-amount");
    this.addThemeClass("pickerColor", ".quorv-month-picker-container", "selected-month-item-color");
    this.addThemeClass("inflowColor", ".quorv-static-tooltip-text.quorv-in");
    this.addThemeClass("outflowColor", ".quorv-static-tooltip-text.quorv-out");
  }

  override bindEvents() {
    super.bindEvents();
    if (!this.config.isBarClickable) return;
    this.find(".quorv-bars-wrapper")[0]?.addEventListener("click", ({ target }) => {
      const column = (target as Element).closest(".quorv-simple-bar, .quorv-series-wrapper");
      if (column) this.picker?.choose([...(column.parentElement?.children ?? [])].indexOf(column));
    });
  }

  /** Chooses the month that was pressed. Versions of hosts add to it. */
  monthPickerItemClick({ target }: Event) {
    this.picker?.choose(this.picker.items.findIndex((item) => item.contains(target as Node)));
  }

  private chooseMonth(category: unknown) {
    this.tabClickListener(category);
    // Without a variable in the story no month has a category.
    if (category !== undefined) this.choose(category, category);
  }

  /** Shows the month that was chosen. Versions of hosts add to it. */
  tabClickListener(_category: unknown) {
    const position = this.picker?.chosen ?? 0;
    const month = this.layoutInstructions.chart.months[position];
    if (!month) return;
    this.showColumns(position);
    this.showAmounts(month);
  }

  private showColumns(position: number) {
    for (const filler of this.find(".quorv-animated-bar")) {
      filler.parentElement?.classList.remove("quorv-selected-animated");
      filler.remove();
    }
    const marked = ".quorv-bar:not(.quorv-indicator), .quorv-tooltip, .quorv-bar-chart-tooltip-container";
    const isSingle = !this.isSeries;
    for (const [i, column] of this.find(".quorv-simple-bar, .quorv-series-wrapper").entries()) {
      const isChosen = i === position;
      for (const element of column.querySelectorAll(marked)) {
        element.classList.toggle("quorv-selected", isChosen);
        if (isSingle) element.ariaSelected = isChosen ? "true" : null;
      }
      const mark = isSingle && column.querySelector(".quorv-indicator");
      if (mark) mark.classList.toggle("quorv-selected-indicator", isChosen);
    }
  }

  /** Writes the amounts of a month, visibly and for screen readers. */
  private showAmounts(month: Month) {
    const [singleAmount] = this.isSeries ? [] : this.find(".quorv-month-amount");
    if (singleAmount) fill(singleAmount, markup(month.bars[0]?.label));
    const [figures] = this.config.animateTooltipWidth ? this.find(".quorv-tooltip-wrapping-el") : [];
    animateWidth(figures, () => {
      for (const [i, figure] of this.find(".quorv-static-tooltip-amount").entries()) {
        fill(figure, markup(month.bars[i]?.label));
      }
    });
    const [spoken] = this.find(chosenText);
    if (spoken) spoken.textContent = describeChoice(month);
  }

  /** Starts the animations: columns fill up, and the amount counts up. */
  protected override startAnimation() {
    const [first] = this.layoutInstructions.chart.months.filter(({ isChosen }) => isChosen);
    const isBelowZero = !this.isSeries && Number(first?.bars[0]?.value) < 0;
    for (const filler of this.find(".quorv-animated-bar")) {
      filler.parentElement?.classList.add("quorv-selected-animated");
      filler.classList.add("quorv-filler-bar");
      filler.classList.toggle("quorv-negative", isBelowZero);
    }
    const [amount] = this.find(".quorv-month-amount");
    if (amount) countUp(amount, this.options.amountAnimationDuration, this.signal);
  }

  protected override get arrowStops() {
    return this.picker?.items ?? [];
  }

  protected override getCollapseParams(el: HTMLElement) {
    const { container } = this.pinning;
    return { ...super.getCollapseParams(el), height: this.config.monthPickerHeight, replacedBy: container };
  }
}

/** Puts a bubble above its month, but always inside the chart. */
function positionBubble({ style }: HTMLElement, share: number) {
  Object.assign(style, { left: `${100 * share}%`, transform: `translateX(${-100 * share}%)` });
}

/** Changes the content of an element, and animates its width. */
function animateWidth(element: HTMLElement | undefined, change: () => void) {
  const before = element?.offsetWidth;
  change();
  if (!element) return;
  const widths = [before, element.offsetWidth].map((width) => ({ width: `${width}px` }));
  element.animate(widths, { duration: animationTime(200), easing: "ease-in-out" });
}
