import { type Bar, columns, columnValues, groupBars, layOutColumns, placeColumns } from "#charts";
import { addThemeClass, html, markup } from "#core";
import type { CardBlock } from "../card-context";
import { ChartBlock, chartFrame } from "./card-chart";

interface CardBar extends Bar {
  label?: string;
}

/** The height of a card's body, in px: charts have shares of it. */
const bodyHeight = 72;

/** The share of it that the columns take, and the least height of a column. Hosts may register other shares. */
export const columnShares = { vertical: { height: 0.38, minBarHeight: 0.1 } };

/** How the marks on columns look */
const usualConfig = { indicatorType: "mtd-5" };

function read({ series, seriesLabels, mode }: CardBlock) {
  const [firstSeries] = [seriesLabels].flat();
  return {
    groups: groupBars(series as (CardBar | CardBar[])[]),
    hasSeries: Boolean(firstSeries),
    isOut: String(mode || "out").toLowerCase() === "out",
  };
}

/** Small columns, and the amount of the chosen one. Screen readers skip them: the header of the card says it all. */
export const columnChart = (block: CardBlock) => {
  const { groups, hasSeries, isOut } = read(block);
  const { indicatorType } = { ...usualConfig, ...Object(block.config) };
  const chosen = groups.find(({ isChosen }) => isChosen)?.bars[0];
  const amount = hasSeries ? "" : chosen?.label || chosen?.value;
  return chartFrame(
    `pstory-block-bar-chart quorv-${block.direction ?? ""}`,
    block.class,
    html`
      <div class="pstory-bar-chart${isOut ? " quorv-negative" : ""}">
        <div class="quorv-bar-chart-wrapper${hasSeries ? " quorv-comparable-chart" : ""}">
          <div class="quorv-bar-chart-container">
            ${columns(groups, { hasSeries, indicatorType })}
            <div class="quorv-month-amount">${markup(amount)}</div>
          </div>
        </div>
      </div>`,
  );
};

export class ColumnChart extends ChartBlock {
  /** Classes of hosts return their own settings. */
  getBarChartConfigs(): object {
    return { ...usualConfig };
  }

  override getHtmlTemplateId() {
    return "pure-bar-chart";
  }

  override render(slot: HTMLElement, block: CardBlock) {
    super.render(slot, Object.assign(block, { config: this.getBarChartConfigs() }));
    const { groups, hasSeries, isOut } = read(block);
    const frame = this.frameEl ?? slot;
    const { vertical } = Object(this.defaultConfig) as Partial<typeof columnShares>;
    const { height, minBarHeight } = { ...columnShares.vertical, ...vertical };
    const room = { area: height * bodyHeight, least: minBarHeight * bodyHeight };
    const chart = layOutColumns(columnValues(groups, hasSeries), room);
    placeColumns(frame, chart.columns, chart.height);
    addThemeClass(
      frame.querySelectorAll(".quorv-simple-bar > .quorv-selected"),
      isOut ? "outflowColor" : "inflowColor",
      "background",
    );
    addThemeClass(frame.querySelectorAll(".quorv-month-amount"), "headerColor");
  }
}
