import { chartTitle, pinRows } from "#charts";
import {
  html,
  isOnPhone,
  type Markup,
  markup,
  spokenAmountOf,
  spokenMonth,
  type Template,
  texts,
  when,
} from "#core";
import { blockFrame, type PreparedLayout } from "#story";
import type { BarLayout, ColumnChartLayout } from "../columns/processor";

export interface ShownPins extends ColumnChartLayout<BarLayout>, PreparedLayout {
  index?: number;
  /** The classes for the colour and the direction of the chart. */
  kind: string;
}

/** A date and its amount, read as one text. The first and the last one say that the list begins and ends there. */
function describePin({ series, categories }: ShownPins, i: number) {
  const start = i === 0 ? `${texts.getText("accessibilityTableStart")}. ` : "";
  const end = i === series.length - 1 ? `. ${texts.getText("accessibilityTableEnd")}` : "";
  return `${start}${spokenMonth(categories[i])}, ${spokenAmountOf(series[i]?.label)}${end}`;
}

const amount = (text?: string) =>
  html`<span class="quorv-raw-item quorv-pinGraph-amount">${markup(text)}</span>`;

const info = (chart: ShownPins, i: number, amount?: Markup) => html`
  <div class="quorv-info-row" role="text" aria-label="${describePin(chart, i)}">
    <span class="quorv-raw-item quorv-date-txt">${String(chart.categories[i] ?? "")}</span>${amount}
  </div>`;

/** Horizontal pins, each under its date and amount. */
const horizontalPins = (chart: ShownPins) =>
  pinRows(
    chart.series.map(
      ({ label }, i) => html`
        <div class="quorv-raw-wrapper">
          ${info(chart, i, amount(label))}
          <div class="quorv-raw-item quorv-bar-wrapper"><div class="quorv-pinGraph-bar"></div></div>
        </div>`,
    ),
  );

/** Vertical pins above their dates, and above them all the amount of the newest. */
const verticalPins = (chart: ShownPins) => html`
  <div class="quorv-pinGraph-container">
    ${amount(chart.series[0]?.label)}
    ${pinRows(
      chart.series.map(
        (_pin, i) => html`
          <div class="quorv-raw-wrapper">
            <div class="quorv-raw-item quorv-bar-wrapper"><div class="quorv-pinGraph-bar-dot"></div><div class="quorv-pinGraph-bar"></div></div>
            ${info(chart, i)}
          </div>`,
      ),
      "quorv-pinGraph-rows-container",
    )}
  </div>`;

const template = (version: string, pins: Template) => (chart: ShownPins) => {
  const className = `pstory-block-pinGraph-chart_${chart.index ?? ""} ${chart.class ?? ""}`;
  const content = html`
    ${chartTitle(texts.getText("accessibilityPinGraph"))}
    <div class="pstory-block-content"${when(!isOnPhone(), () => html` tabindex="-1"`)}>
      <div class="pstory-pinGraph-chart${version} ${chart.kind}">${pins(chart)}</div>
    </div>`;
  return blockFrame(`pinGraph-chart${version}`, className, content, "pstory-block-container");
};

export const pinTemplates = {
  "pstory-block-pure-pinGraph-chart": template("", horizontalPins),
  "pstory-block-pure-pinGraph-chart-pcv3": template("-pcv3", verticalPins),
} satisfies Record<string, Template>;
