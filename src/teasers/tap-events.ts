import { buildNavigation, hasOwn, logger, type PlainMap, readOwn, settings } from "#core";
import type { TeaserAction, TeaserBlock } from "./records";

/** The data of a card in its events. The two ids are swapped: hosts request a story by the `id` of the record. */
export interface TappedCard {
  userId?: string;
  /** The `id` of the record. */
  insightId: string | number;
  /** The `insightId` of the record. */
  instanceId?: string;
  lang?: string;
  /** The id of the card's element. */
  teaserId: string;
  ctxId?: string;
  /** The payload of the list. Apps read it. Opening a story with this event ignores it. */
  payload?: unknown;
}

/** Sent to the host for a tap that opens a story. */
export interface TeaserClickEvent extends Partial<TappedCard> {
  /** Absent if the list itself opens the story beside it. */
  eventType?: "teaserClick";
  clickedTeaser?: Element;
  /** The list that opens the story. */
  widget?: unknown;
  /** The first values of story variables, by name. */
  teaserVariablesPayload?: PlainMap;
  [key: string]: unknown;
}

/** A tap on the card itself. */
export function describeTap(card: TappedCard, clickedTeaser: Element): TeaserClickEvent {
  const { userId, insightId, instanceId, lang, teaserId } = card;
  return { userId, insightId, instanceId, eventType: "teaserClick", lang, clickedTeaser, teaserId };
}

/** A tap on a card whose list opens the story beside itself. */
export function describeInboxTap(
  card: TappedCard,
  clickedTeaser: Element,
  widget: unknown,
): TeaserClickEvent {
  const { userId, insightId, instanceId, lang, teaserId, payload } = card;
  return { userId, insightId, instanceId, lang, clickedTeaser, teaserId, widget, payload };
}

/** A tap on a button of the card: it opens the story, or the target of its action. */
export function describeAction(
  action: TeaserAction,
  card: TappedCard,
  choice: string,
  blocks: TeaserBlock[],
) {
  const { userId, insightId, instanceId, teaserId, lang, ctxId, payload } = card;
  if (action.actionType !== "openStory") {
    const navigation = buildNavigation(action);
    const { data } = navigation;
    if (data.navigateTarget === "manageBudget" && settings.read("budgetsKnowInsight")) {
      data.payload = { params: data.payload, insightId, instanceId, lang, ctxId };
    }
    return navigation;
  }
  const event: TeaserClickEvent = {
    userId,
    insightId,
    instanceId,
    eventType: "teaserClick",
    teaserId,
    lang,
    payload,
  };
  const presets = action.payload && findPresets(action.payload, choice, blocks);
  return presets && Object.keys(presets).length > 0 ? { ...event, teaserVariablesPayload: presets } : event;
}

/**
 * The payload of an action has a path for each story variable, such as "entity-selector1.options.id". If the tapped
 * choice is found at that path, the variable gets it as its first value.
 */
function findPresets(payload: PlainMap, choice: string, blocks: TeaserBlock[]) {
  const presets: PlainMap = {};
  const wanted = Object.entries(payload);
  if (wanted.length === 0) logger.error("The action names no story variable to set");
  for (const [name, path] of wanted) {
    if (typeof path !== "string") continue;
    const [blockId, ...keys] = path.split(".");
    const block = blocks.find((each) => each.blockId === blockId);
    if (!block) continue;
    if (contains(block, keys, choice)) presets[name] = choice;
    else logger.error(`Invalid teaser variable value: '${name}'`);
  }
  return presets;
}

function contains(value: unknown, [key, ...rest]: string[], expected: string): boolean {
  if (key === undefined) return String(value) === expected;
  if (Array.isArray(value)) return value.some((entry) => contains(entry, [key, ...rest], expected));
  return hasOwn(value, key) && contains(readOwn(value, key), rest, expected);
}
