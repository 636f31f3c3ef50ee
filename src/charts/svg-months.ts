/** The months of a drawing: columns with their name, or a row of bars. */
const monthsOf = (svg: Element) => svg.querySelectorAll(".quorv-month, .quorv-bar-row");

/** Highlights the chosen month, and calls back with the position of each month that the customer taps. */
export function bindMonths(
  svg: Element,
  months: readonly { isChosen: boolean }[],
  onTap?: (month: number) => void,
) {
  for (const [i, month] of monthsOf(svg).entries()) month.addEventListener("click", () => onTap?.(i));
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
