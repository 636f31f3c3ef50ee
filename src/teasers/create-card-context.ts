import { hasOwn, logger } from "#core";
import { type CardBlock, type CardContext, type CardSettings, cardBlockIds } from "./card-context";
import { completeBlock } from "./complete-block";
import { hasHorizontalBars, layouts } from "./layouts";
import type { InsightRecord, TeaserBlock } from "./records";

/**
 * The layout of a card and its blocks. A record without them is shown as one sentence on a plain card. Only layouts of
 * hosts may need no blocks.
 */
function chooseLayout({ teaserTemplate, teaserBlocks, text }: InsightRecord) {
  if (teaserTemplate && teaserBlocks && (teaserBlocks.length > 0 || !hasOwn(layouts, teaserTemplate)))
    return { layout: teaserTemplate, blocks: teaserBlocks };
  const blocks: TeaserBlock[] = [
    { blockId: "date", type: "date-box", date: "" },
    { blockId: "title", type: "text", text: "" },
    { blockId: "teaser-text", type: "text", text },
  ];
  return { layout: "simpleText", blocks };
}

function checkDate({ type, date, month }: CardBlock, insightId: InsightRecord["id"]) {
  const name = `The date of the insight '${insightId}'`;
  if (type !== "date-box") logger.debug(`${name} has the unknown type '${type}'`);
  if (date && !month) logger.debug(`${name} can't be read: '${date}'`);
}

/** Layouts of hosts may have blocks with other ids. */
function checkId({ blockId }: TeaserBlock, layout: string, insightId: InsightRecord["id"]) {
  if (!blockId || !(layout in layouts) || cardBlockIds.some((id) => id === blockId)) return;
  logger.debug(
    `The insight '${insightId}' has a block '${blockId}', but no layout shows a block with this id`,
  );
}

/** An answer without its action thanks the customer, but is not sent. */
function checkActions({ options = [] }: CardBlock, { id, actions = [] }: InsightRecord) {
  for (const { action } of options) {
    if (action && !actions.some(({ actionId }) => String(actionId) === String(action)))
      logger.debug(`The insight '${id}' has no action '${action}', which an option of its card names`);
  }
}

/**
 * The data for the layout of a card, and its blocks. The record is not changed, since lists draw it again when the
 * customer changes the tab.
 */
export function createCardContext(record: InsightRecord, settings: CardSettings) {
  const { layout, blocks } = chooseLayout(record);
  const { id: insightId, status, highlighted } = record;
  const shown = new Map<string, CardBlock>();
  for (const block of blocks) {
    checkId(block, layout, insightId);
    try {
      const completed = completeBlock(block, settings);
      if (block.type === "bar-chart" && hasHorizontalBars(layout)) completed.direction = "horizontal";
      if (block.blockId === "date") checkDate(completed, insightId);
      checkActions(completed, record);
      shown.set(block.blockId, completed);
    } catch (error) {
      logger.error(`The block '${block.blockId}' of the insight '${insightId}' can't be read: ${error}`);
    }
  }
  const facts = { insightId, status, highlighted, ...settings.layoutOptions[layout] };
  return {
    layout,
    blocks: [...shown.values()],
    context: { ...facts, ...Object.fromEntries(shown) } as CardContext,
  };
}
