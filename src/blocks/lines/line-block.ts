import { arrangeFor, type ChartHelper, type LineChartOptions } from "#charts";
import {
  chartHelperFactory,
  desktopWidth,
  isPlainMap,
  mergeLayers,
  type PlainMap,
  settings,
  texts,
  trackFocus,
} from "#core";
import { formatAxisAmount } from "#processing";
import { Block } from "#story";
import type { LineChartLayout } from "./processor";
import type { LineVersion } from "./versions";

/** Projects define their options in groups, which are merged here. Only "skinCtrlConfig" is kept as it is. */
function mergeGroups(options: object): PlainMap {
  const groups = Object.entries(options).map(([key, value]) => {
    if (key === "skinCtrlConfig") return Object(value);
    if (isPlainMap(value)) return mergeGroups(value);
    return value === null ? {} : { [key]: value };
  });
  return Object.assign({}, ...groups);
}

interface ShownLine extends LineChartLayout {
  /** For chart helpers of hosts */
  lineChartOptions?: LineChartOptions;
}

/** The course of an amount over the months, as a line. */
export class LineBlock extends Block<ShownLine, LineVersion> {
  private helper?: ChartHelper;

  /** Options that differ from the skin's. Versions of hosts override this, and fill the groups. */
  getLineChartCatalogConfigs(): object {
    return mergeLayers(null, this.version.options, {
      areaConfig: {},
      skinCtrlConfig: {},
      dotAsImgConfig: {},
    });
  }

  /** The elements of the chart and around it, for chart helpers of hosts. */
  $selectors() {
    return {
      $quorvCatalogVersion: "",
      $pstoryFrame: ".pstory-frame",
      $pstoryContainer: ".pstory-container",
      $pstoryDialogFrame: ".pstory-dialog-frame",
      $pstoryBlockLineChart: ".pstory-block-line-chart",
      $pstoryBlockContainer: ".pstory-block-container",
      $pstoryLineChart: ".pstory-line-chart",
      $quorvSvgChartContainer: ".quorv-svg-chart-container",
      $quorvTooltipLineChartAmount: ".quorv-line-chart-amount",
      $quorvTooltipLineChartDate: ".quorv-line-chart-month",
    };
  }

  /** For skins of hosts: how much larger texts and marks are on wide widgets. */
  private get screenRatio() {
    const { width } = this.story.size;
    return width > 470 && width < desktopWidth ? 1.17 : 1.3;
  }

  /** A chart without amounts shows nothing. */
  override render(el: HTMLElement) {
    const { layoutInstructions: layout } = this;
    const points = (layout.series ?? []).flat();
    if (points.some(({ value }) => typeof value === "number")) super.render(el);
    const container = this.find(".pstory-line-chart")[0];
    if (!container) return;
    const options = Object.assign(
      this.story.skin.getDotsLineChartOptions(this.screenRatio) as LineChartOptions,
      mergeGroups(this.getLineChartCatalogConfigs()),
      mergeGroups(Object(settings.getConfig("lineChartConfigs"))),
      { enableChartsRTL: settings.read("enableChartsRTL"), writeAmount: formatAxisAmount },
    );
    layout.lineChartOptions = options;
    this.helper = chartHelperFactory.generateHelperClazz<ChartHelper>("lineChartHelper", {});
    const shown = arrangeFor(this.helper, layout);
    this.helper?.prepareChart(shown, options, this.$selectors());
    this.helper?.renderChart(container, shown);
    if (this.version.isFocusable) trackFocus(container);
    this.setThemeClasses();
  }

  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    if (!this.frameEl) return;
    this.helper?.renderAccessibilityData?.(this.frameEl, {
      accessibilityLineChartTitle: texts.getText("accessibilityLineGraphTitle"),
      accessibilityLineGraphHighlightedDot: texts.getText("accessibilityLineGraphHighlightedDot"),
    });
  }

  protected setThemeClasses() {
    const { LineGraphThemeColor } = Object(this.layoutInstructions.lineChartOptions) as LineChartOptions;
    this.addThemeClass("brandColor", ".pstory-line-chart", "svg-dot-stroke");
    this.addThemeClass("brandColor", ".quorv-line-chart-amount");
    if (LineGraphThemeColor) this.addThemeClass("brandColor", ".pstory-line-chart", "svg-line-graph-stroke");
    this.addThemeClass("headerColor", ".pstory-line-chart", "svg-tick-text-fill");
    this.addThemeClass("headerColor", ".quorv-line-chart-month");
  }

  protected override startAnimation() {
    this.helper?.lineAnimations?.();
  }
}
