import { isPlainMap, logger, mapsOf, readFlag } from "#core";
import type { DialogDefinition, StoryDefinition, Transition } from "./contracts";

const conditions = ["showIf", "cond"];
const flags = ["showAll", "triviaDialog", "autoRefresh", "hideBlock"];

/** The entries of a list. If the value is no list, the rest of the story is still shown. */
function readList<Entry>(value: readonly Entry[] | undefined, name: string): Entry[] {
  if (value && typeof value !== "object") logger.error(`The ${name} of the story must be a list: '${value}'`);
  return mapsOf<Entry>(value);
}

/** A copy without null values, in which flags are booleans and conditions are texts. */
function readPart(value: unknown, key = ""): unknown {
  // The payload of a link belongs to the host, which gets it unchanged.
  if (key === "payload") return value;
  if (flags.includes(key)) return readFlag(value);
  if (Array.isArray(value)) return value.filter((entry) => entry !== null).map((entry) => readPart(entry));
  if (isPlainMap(value)) {
    const given = Object.entries(value).filter(([, entry]) => entry !== null);
    return Object.fromEntries(given.map(([name, entry]) => [name, readPart(entry, name)]));
  }
  return typeof value === "boolean" && conditions.includes(key) ? String(value) : value;
}

/** Servers send ids as numbers or as texts, sometimes both for the same dialog. */
function readDialog(definition: unknown): DialogDefinition {
  const dialog = readPart(definition) as DialogDefinition;
  const next = [dialog.next ?? []].flat().map((transition) => toTarget(transition));
  const blocks = readList(dialog.blocks, `blocks of dialog '${dialog.id}'`).map((block, index) => ({
    ...block,
    index,
  }));
  return { ...dialog, id: String(dialog.id), blocks, next: next.length > 0 ? next : undefined };
}

const toTarget = (transition: Transition) => ({ ...transition, target: String(transition.target) });

/**
 * A cleaned-up copy of the definition of a story, in which every block of a dialog has its position as `index`. Actions
 * are for the host, so they keep null values.
 */
export function readStoryDefinition({ dialogs, actions, ...story }: StoryDefinition): StoryDefinition {
  return {
    ...(readPart(story) as object),
    dialogs: readList(dialogs, "dialogs").map(readDialog),
    actions: readList(actions, "actions"),
  };
}
