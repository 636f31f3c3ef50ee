import { type ColumnBar, columns, columnValues, groupBars, layOutColumns, setColumnSizes } from "#charts";
import { addThemeClass, fill, html, markup } from "#core";
import type { CardBlock } from "../card-context";
import { ChartBlock, chartFrame } from "./card-chart";

interface CardBar extends ColumnBar {
  label?: string;
}

/** The height of a card's body, in px. The heights of charts are shares of it. */
const bodyHeight = 72;

/** The heights of all columns and of the shortest one, as shares of the body. Hosts may register other shares. */
export const columnShares = { vertical: { height: 0.45, minBarHeight: 0.03 } };

/** How the marks on columns are drawn */
const defaultConfig = { indicatorType: "mtd-5" };

function read({ series, seriesLabels, mode }: CardBlock) {
  const [firstSeries] = [seriesLabels].flat();
  return {
    groups: groupBars(series as (CardBar | CardBar[])[]),
    hasSeries: Boolean(firstSeries),
    isOut: String(mode || "out").toLowerCase() === "out",
  };
}

/**
 * Small columns, and the amount of the chosen one. Screen readers skip them, since the header of the card has the same
 * content.
 */
export const columnChart = (block: CardBlock) => {
  const { groups, hasSeries, isOut } = read(block);
  const { indicatorType } = { ...defaultConfig, ...Object(block.config) };
  return chartFrame(
    `pstory-block-bar-chart quorv-${block.direction ?? ""}`,
    block.class,
    html`
      <div class="pstory-bar-chart${isOut ? " quorv-negative" : ""}">
        <div class="quorv-bar-chart-wrapper${hasSeries ? " quorv-comparable-chart" : ""}">
          <div class="quorv-bar-chart-container">
            ${columns(groups, { hasSeries, indicatorType })}
            <div class="quorv-month-amount"></div>
          </div>
        </div>
      </div>`,
  );
};

export class ColumnChart extends ChartBlock {
  /** Classes of hosts return their own settings. */
  getBarChartConfigs(): object {
    return { ...defaultConfig };
  }

  override getHtmlTemplateId() {
    return "pure-bar-chart";
  }

  override render(slot: HTMLElement, block: CardBlock) {
    const { groups, hasSeries, isOut } = read(block);
    const chosen = groups.find(({ isChosen }) => isChosen)?.bars[0];
    if (chosen) chosen.selected = true;
    super.render(slot, Object.assign(block, { config: this.getBarChartConfigs(), isSeries: hasSeries }));
    const frame = this.frameEl ?? slot;
    const [amount] = hasSeries ? [] : frame.querySelectorAll(".quorv-month-amount");
    if (amount) fill(amount, markup(chosen?.label || chosen?.value));
    const { vertical } = Object(this.defaultConfig) as Partial<typeof columnShares>;
    const { height, minBarHeight } = { ...columnShares.vertical, ...vertical };
    const heights = { total: height * bodyHeight, min: minBarHeight * bodyHeight };
    const chart = layOutColumns(columnValues(groups, hasSeries), heights);
    setColumnSizes(frame, chart.columns, chart.height);
    addThemeClass(
      frame.querySelectorAll(".quorv-simple-bar > .quorv-selected"),
      isOut ? "outflowColor" : "inflowColor",
      "background",
    );
    addThemeClass(frame.querySelectorAll(".quorv-month-amount"), "headerColor");
  }
}
