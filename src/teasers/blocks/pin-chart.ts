/*
 * Draws the newest three amounts as horizontal bars beside their dates, newest on top. `pinChart`
 * makes the rows without visible dates or bar lengths, and `PinChart` then fills in both on the
 * drawn frame. Both cut and reverse the data with `newest`, so row, date and amount share an
 * index.
 */
import { pinLengths, pinRows, setPinLengths } from "#charts";
import { addThemeClass, html, mergeLayers, spokenMonth } from "#core";
import type { CardBlock } from "../card-context";
import { cardChart, chartFrame } from "./card-chart";

/** In per cent of the width beside the dates */
export const pinOptions = { pinGraphChartOptions: { maxWidthBarPercent: 91 } };

/** The newest three, the last one first */
const newest = <T>(items: unknown) => [items as T[]].flat().slice(-3).reverse();

/** The latest amounts as bars, each beside its date */
export const pinChart = ({ index, class: className, mode, series, categories }: CardBlock) => {
  const isOut = String(mode).toLowerCase() === "out";
  // The fallback matters: `newest` wraps its input in a list, so undefined would give one
  // undefined entry instead of none. Four dates a, b, c, d become d, c, b.
  const dates = newest<string>(categories ?? []);
  const rows = newest(series).map(
    (_pin, i) => html`
      <div class="quorv-raw-wrapper" role="text" aria-label="${spokenMonth(dates[i])}">
        <span class="quorv-raw-item quorv-date-txt"></span>
        <div class="quorv-raw-item quorv-bar-wrapper"><span class="quorv-pinGraph-bar"></span></div>
      </div>`,
  );
  return chartFrame(
    `pstory-block-pinGraph-chart_${String(index ?? "")} pstory-block-pinGraph-chart`,
    className,
    html`<div class="pstory-pure-pinGraph-chart ${String(mode ?? "")}${isOut ? " quorv-negative" : ""}">${pinRows(rows)}</div>`,
  );
};

export const PinChart = cardChart("pure-pinGraph-chart", (frame, { series, categories, mode }, config) => {
  // Merged in layers, so a host's configuration can leave out `maxWidthBarPercent` and keep 91.
  const { maxWidthBarPercent } = mergeLayers<typeof pinOptions>(
    null,
    pinOptions,
    config,
  ).pinGraphChartOptions;
  const values = newest<{ value?: number }>(series).map(({ value }) => value);
  const dates = newest<string>(categories ?? []);
  // `querySelectorAll` returns a fixed list, so removing rows inside the loop skips none.
  for (const [i, row] of frame.querySelectorAll(".quorv-pinGraph-raw").entries()) {
    const [date] = row.getElementsByClassName("quorv-date-txt");
    if (date) date.textContent = dates[i] ?? "";
    // Templates of hosts have a row for every amount.
    if (i >= values.length) row.remove();
  }
  // Comes after the surplus rows are gone, so that the remaining rows match the values by
  // position.
  setPinLengths(frame, pinLengths(values, maxWidthBarPercent));
  const flow = { in: "inflowColor", out: "outflowColor" } as const;
  // Any other mode, or none, finds no entry and leaves the bars without a flow colour. With one,
  // only the bar in the first row, the newest, is coloured.
  const color = flow[String(mode).toLowerCase() as keyof typeof flow];
  if (color)
    addThemeClass(
      frame.querySelectorAll(".quorv-pinGraph-raw:first-child .quorv-pinGraph-bar"),
      color,
      "background",
    );
  addThemeClass(frame.querySelectorAll(".quorv-date-txt"), "pickerColor");
});
