/** Stories of 60 charts: columns and lines over 12 months, and rings of 6 categories. */
const chartCount = 60;

const texts = { amount: "{{Amount amount}}", name: "{{name}}", total: "Total<br>{{Amount total}}" };
const names = ["Nov", "Dec", "Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct"];

/** Month, name and amount of each point or slice. @param {number} count */
const rows = (count) =>
  names.slice(0, count).map((name, i) => [((i + 10) % 12) + 1, name, 900 + 37 * ((i * 5) % 12)]);

/**
 * @param {string} name @param {object} block @param {number} rowCount @param {string} drawn
 * @returns {import("./page.js").PageCase}
 */
const story = (name, block, rowCount, drawn) => ({
  name: `a story of ${chartCount} ${name}`,
  start: { widgetType: "story-widget", insightId: "i1" },
  request: "getInsightDetails",
  reply: {
    story: { storyId: "charts", dialogs: [{ id: "all", blocks: Array(chartCount).fill(block) }] },
    text: { all: { en: texts } },
    facts: {
      data: { type: "PTable", cols: ["month", "name", "amount"], rows: rows(rowCount) },
      total: 12_345,
    },
  },
  count: [drawn, chartCount],
  most: { warm: 1.6 },
});

/** The minimum that any page needs for the same amounts: an amount, and an SVG of columns with their months. */
const bareColumns = rows(12).map(([, name, amount], i) => {
  const height = Number(amount) / 30;
  return `<rect x="${i * 30 + 4}" y="${44 - height}" width="22" height="${height}"/><text x="${i * 30 + 5}" y="64">${name}</text>`;
});
const bareChart = `<article><p>$1,307</p><svg width="360" height="70">${bareColumns.join("")}</svg></article>`;

export const charts = [
  {
    ...story(
      "columns",
      { type: "bar-chart", src: "data", x: "name", y: "amount", label: "amount" },
      12,
      ".quorv-bars-wrapper",
    ),
    plain: bareChart.repeat(chartCount),
    most: { warm: 2 },
  },
  story(
    "lines",
    {
      type: "line-chart",
      src: "data",
      categories: "data",
      x: "name",
      y: "amount",
      label: "amount",
      label2: "name",
    },
    12,
    ".quorv-line",
  ),
  story(
    "rings",
    {
      type: "pie-chart",
      src: "data",
      sliceName: "name",
      sliceValue: "amount",
      label: "amount",
      centerText: "total",
    },
    6,
    ".quorv-arc .quorv-selected",
  ),
];
