import { isPlainMap, logger } from "#core";
import type { DialogDefinition, StoryDefinition, Transition } from "./contracts";

const conditions = ["showIf", "cond"];

/** The entries of a list. Anything else costs only what it should have listed. */
function readList<Entry>(value: readonly Entry[] | undefined, name: string): Entry[] {
  if (Array.isArray(value)) return value.filter(isPlainMap) as Entry[];
  if (value) logger.error(`The ${name} of the story are no list: ${JSON.stringify(value)}`);
  return [];
}

/** A copy in which null is the same as absent, and a condition given as true or false is a text like others. */
function readPart(value: unknown, key = ""): unknown {
  // The payload of a link belongs to the host, which gets it unchanged.
  if (key === "payload") return value;
  if (Array.isArray(value)) return value.filter((entry) => entry !== null).map((entry) => readPart(entry));
  if (isPlainMap(value)) {
    const given = Object.entries(value).filter(([, entry]) => entry !== null);
    return Object.fromEntries(given.map(([name, entry]) => [name, readPart(entry, name)]));
  }
  return typeof value === "boolean" && conditions.includes(key) ? String(value) : value;
}

/** Servers give ids as numbers or texts, and may not agree with themselves. */
function readDialog(definition: unknown): DialogDefinition {
  const dialog = readPart(definition) as DialogDefinition;
  const next = [dialog.next ?? []].flat().map((transition) => toTarget(transition));
  const blocks = readList(dialog.blocks, `blocks of dialog '${dialog.id}'`);
  return { ...dialog, id: String(dialog.id), blocks, next: next.length > 0 ? next : undefined };
}

const toTarget = (transition: Transition) => ({ ...transition, target: String(transition.target) });

/**
 * A story as its server means it. It is a copy: processing keeps choices in it, which the next opening must not find.
 * Actions go to the host with every value that they have, null included.
 */
export function readStoryDefinition({ dialogs, actions, ...story }: StoryDefinition): StoryDefinition {
  return {
    ...(readPart(story) as object),
    dialogs: readList(dialogs, "dialogs").map(readDialog),
    actions: readList(actions, "actions"),
  };
}
