/** The months of a drawing: columns with their name, or a row of bars. */
const monthsOf = (svg: Element) => svg.querySelectorAll(".quorv-month, .quorv-bar-row");

/** Called with the position of a month, and of the series whose bar was tapped; beside the bars it is the first. */
export type MonthTap = (month: number, series: number) => void;

/** Highlights the chosen month, and calls back with the position of each month that the customer taps. */
export function bindMonths(svg: Element, months: readonly { isChosen: boolean }[], onTap?: MonthTap) {
  for (const [i, month] of monthsOf(svg).entries()) {
    month.addEventListener("click", ({ target }) => {
      const bars: readonly unknown[] = [
        ...month.querySelectorAll("rect.quorv-chart-rect:not(.quorv-indicator)"),
      ];
      onTap?.(i, Math.max(0, bars.indexOf(target)));
    });
  }
  markSvgMonth(
    svg,
    months.findIndex(({ isChosen }) => isChosen),
  );
}

/** Highlights one month of a drawing, with its bars and amounts. */
export function markSvgMonth(svg: Element, position: number) {
  for (const [i, month] of monthsOf(svg).entries()) {
    for (const part of month.querySelectorAll(".quorv-bar, .quorv-chart-rect, text"))
      part.classList.toggle("quorv-selected", i === position);
  }
}
