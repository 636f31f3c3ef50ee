import type jsep from "jsep";
import { hasOwn, isPlainMap, logger, type PlainMap } from "#core";
import type { StoryDefinition } from "./contracts";
import { Expression } from "./expressions";
import { isFunctionFamily } from "./expressions/function-library";
import type { StoryModel } from "./model";

/** The dialogs, blocks, options and transitions in a part of a story. */
function listMaps(part: unknown): PlainMap[] {
  if (typeof part !== "object" || part === null) return [];
  const inner = Object.values(part).flatMap(listMaps);
  return isPlainMap(part) ? [part, ...inner] : inner;
}

const operands = ["left", "right", "argument", "elements", "object", "callee", "arguments"];

/** The names that an expression reads from the story. Names after a dot and in brackets are fields. */
function listNames(node: jsep.Expression | jsep.Expression[]): string[] {
  if (Array.isArray(node)) return node.flatMap(listNames);
  if (node.type === "Identifier") return [String(node.name)];
  return operands.flatMap((key) => listNames((node[key] ?? []) as jsep.Expression));
}

/** Logs, for authors of stories, conditions that are never true because the story does not have the names in them. */
export function logUnsetVariables(story: StoryDefinition, model: StoryModel) {
  if (!logger.prints("DEBUG")) return;
  const variables = new Set(listMaps(story).map((block) => block.var));
  const isSet = (name: string) =>
    variables.has(name) || model.knows(name) || hasOwn(model.facts, name) || isFunctionFamily(name);

  for (const dialog of story.dialogs) {
    const position = `story '${story.storyId}', dialog '${dialog.id}'`;
    const conditions = listMaps(dialog).flatMap(({ showIf, cond }) => [showIf, cond].filter(Boolean));
    for (const condition of conditions) {
      try {
        const unset = listNames(new Expression(String(condition)).exp).filter((name) => !isSet(name));
        for (const name of unset) {
          logger.debug(`No block sets '${name}', which the condition '${condition}' names (${position})`);
        }
      } catch (failure) {
        logger.debug(`${(failure as Error).message} (${position})`);
      }
    }
  }
}
