/** An inbox of 200 insights. Every seventh text contains markup, as amounts do. */
const count = 200;
/**
 * Given out by index % 3, while highlighting goes by index % 4 and markup by index % 7. These
 * share no factor, so every combination comes up within 84 cards.
 */
const statuses = ["new", "unread", "read"];

const texts = Array.from({ length: count }, (_, index) => {
  // Index 0, 7, 14 and so on up to 196 get the markup, which makes 29 of the 200 texts.
  const amount = index % 7 === 0 ? '<span class="quorv-amount">$34</span>' : "a few dollars";
  return { title: `Insight ${index}`, sentence: `This month is already above your usual, by ${amount}.` };
});

/** @type {import("./page.js").PageCase} */
export const inbox = {
  name: `${count} cards`,
  start: { filter: false },
  request: "getInboxInsights",
  reply: {
    insights: texts.map(({ title, sentence }, index) => ({
      id: `insight-${index}`,
      status: statuses[index % 3],
      highlighted: index % 4 === 0,
      teaserTemplate: "simpleText",
      teaserBlocks: [
        { blockId: "date", type: "date-box", date: "2026-05-18" },
        { blockId: "title", type: "text", text: title },
        { blockId: "teaser-text", type: "text", text: sentence },
      ],
    })),
  },
  count: [".quorv-teaser-template", count],
  most: { first: 1.5, warm: 1 },
};
