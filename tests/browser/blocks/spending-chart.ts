import type { BlockDefinition } from "#processing";

/** A chart with a bar for each month, of which the customer chooses one. */
export const spending: BlockDefinition = {
  type: "bar-chart",
  id: "spending",
  src: "months",
  x: "utils.monthName(month, true)",
  y: "amount",
  label: "amount",
  var: "month",
  varSource: "month",
  default: "5",
};

/** A table as stories receive it. The column names are given as one text: "month amount". */
export const table = (cols: string, ...rows: unknown[][]) => ({
  type: "PTable",
  cols: cols.split(" "),
  rows,
});
