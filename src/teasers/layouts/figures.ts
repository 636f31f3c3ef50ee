/*
 * Builds the bodies of cards that show amounts, charts or a picture, on a grid of twelve units.
 * `columns` makes the row and `column` its cells, and the widths of the cells in a row add up to
 * 12. Charts are not drawn here: an element gets an id made of the insight and the block, and
 * stays empty as the slot for that block. The texts go through `textFrame`.
 */
import { html, type Markup, type MarkupValue, nothing, when } from "#core";
import type { CardContext } from "../card-context";
import { blockIdAttribute, type CardPart, slot, slotAttribute, textFrame } from "./frame";
import { cardPicture } from "./pictures";

interface ColumnOptions {
  kind?: string;
  /**
   * Written directly after a closing quote, so the value must begin with its own space, as
   * `centred` does.
   */
  attributes?: MarkupValue;
}

/** The width of a column, in twelfths of the card. */
const column = (width: number, content: MarkupValue, { kind, attributes }: ColumnOptions = {}) => html`
  <div class="pstory-hbox-column-frame ${kind}" data-width="${width}"${attributes}>${content}</div>`;

/** The body of a card, in columns. */
const columns = (content: MarkupValue, { kind, attributes }: ColumnOptions = {}) => html`
  <div class="pstory-block-hbox-columns-frame teaser-body ${kind}"${attributes}>${content}</div>`;

const centred = html` data-v-align="middle"`;

type Side = "left" | "right";

interface FigureOptions {
  kind: string;
  /** The icons are the same on every card and come from the style sheet. */
  hasFixedIcons?: boolean;
}

/** Two amounts side by side, each above its label. */
export const twoFigures =
  ({ kind, hasFixedIcons }: FigureOptions): CardPart =>
  (card) => {
    // `textFrame` falls back to the block id attribute only for undefined. Passing `nothing`
    // replaces that default, so cards with fixed icons get no block id on their texts.
    const name = hasFixedIcons ? nothing : undefined;
    // The position picks the blocks and the side picks the classes: position 1 reads `box-value1`,
    // `box-label1` and, without fixed icons, `box-icon1`.
    const figure = (position: 1 | 2, side: Side) => {
      const value = card[`box-value${position}`];
      const dateClass = value?.isDate ? "quorv-double-box-value-date" : "";
      const box = html`
        <div class="quorv-double-box-container">
          ${hasFixedIcons ? html`<div class="quorv-icon-box quorv-${side}-icon"></div>` : icon(card, position)}
          ${textFrame(value, { content: `quorv-double-box-value ${dateClass}`, name })}
          ${textFrame(card[`box-label${position}`], { content: "quorv-double-box-text", name })}
        </div>`;
      const attributes = hasFixedIcons ? centred : nothing;
      // The two outer columns of 6 share the row. The inner column of 12 carries the classes of
      // the side and the alignment.
      return column(6, column(12, box, { kind: `quorv-double-box quorv-double-box-${side}`, attributes }));
    };
    return columns([figure(1, "left"), figure(2, "right")], { kind });
  };

const icon = (card: CardContext, position: 1 | 2) => {
  // Inside this function the name means the block, not the function. Its `url` is a picture name
  // that `cardPicture` turns into an address.
  const icon = card[`box-icon${position}`];
  return when(
    icon?.url,
    (name) => html`
      <img class="quorv-icon-box quorv-asset-loading" src="${cardPicture(icon, name)}" title="${icon?.alt}"
        data-block-id="${icon?.blockId}" alt="${icon?.alt}">`,
  );
};

/** One chart in the full width of the card. Its slot is a column. */
export const wideChart: CardPart = (card) =>
  columns(column(12, nothing, { attributes: slotAttribute(card, "chart") }), {
    attributes: blockIdAttribute(card.chart),
  });

/** The whole body belongs to one block. */
export const wholeBody =
  (id: "chart" | "txList"): CardPart =>
  (card) =>
    html`<div class="teaser-body"${slotAttribute(card, id)}${blockIdAttribute(card[id])}></div>`;

/**
 * Here the slot is an element inside the column, and the block id is on the column. In `wideChart`
 * the column itself is the slot.
 */
const chartColumn = (width: number, card: CardContext) =>
  column(width, slot(card, "chart"), { attributes: blockIdAttribute(card.chart) });

export const wideChartAndFigure: CardPart = (card) => {
  const figure = html`
    <div class="pstory-block-hbox-columns-frame">
      ${textFrame(card["box-label"])}${textFrame(card["box-value"], { frame: "quorv-percent-small" })}
    </div>`;
  // The chart takes 8 units and the figure 4, which fills the row of 12.
  const figureColumn = column(4, figure, { kind: "quorv-left-separator", attributes: centred });
  return columns([chartColumn(8, card), figureColumn], { kind: "quorv-with-figure" });
};

export const chartAndFigure: CardPart = (card) => {
  const figure = [
    textFrame(card["box-label"], { frame: "quorv-upper-text" }),
    textFrame(card["box-value"], { frame: "quorv-down-text" }),
  ];
  // These options go to the inner column of 12, so the separator and the alignment belong to it
  // and not to the outer column of 6.
  const options = { kind: "quorv-left-separator", attributes: centred };
  return columns([chartColumn(6, card), column(6, column(12, figure, options))], {
    kind: "quorv-half-chart",
  });
};

export const threeCharts: CardPart = (card) => {
  const chart = (position: 1 | 2 | 3): Markup => {
    // `as const` keeps the type to the three chart ids, such as "chart1" for position 1, so that
    // it can index the card and serve as a slot id.
    const id = `chart${position}` as const;
    const label = textFrame(card[`label${position}`], { frame: "quorv-pie-text quorv-block-title" });
    return column(4, [slot(card, id, blockIdAttribute(card[id])), label]);
  };
  return columns([chart(1), chart(2), chart(3)], { kind: "quorv-three-charts" });
};

export const pictureAndFigure: CardPart = (card) => {
  const picture = card["main-image"];
  // The address is used as it stands, without `cardPicture`. Without one the column remains, so
  // the figure keeps its half of the row.
  const image = when(
    picture?.url,
    (url) => html`<img src="${url}" alt="${picture?.alt}" title="${picture?.alt}">`,
  );
  const figure = html`
    <div class="pstory-block-hbox-columns-frame">
      ${textFrame(card["box-label"])}${textFrame(card["box-value"], { frame: "quorv-percent-large" })}
    </div>`;
  const pictureColumn = column(6, image, { attributes: blockIdAttribute(picture) });
  return columns([pictureColumn, column(6, figure, { attributes: centred })], { kind: "quorv-with-figure" });
};
