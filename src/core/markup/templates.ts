import type { PlainMap } from "../tools/own-entries";
import { Markup } from "./html";

/** Writes the markup of one part of the page from its data. */
// biome-ignore lint/suspicious/noExplicitAny: each template has its own type of context
export type Template = (context: any) => Markup;

/**
 * All templates by id, as functions from a context to text. Hosts may call, replace and add templates, so always look a
 * template up when you need it.
 */
export const templates: Record<string, (context?: unknown) => string> = Object.create(null);

/**
 * Registers templates by id. A host may call them with an incomplete context: missing or null values are then taken
 * from `emptyContext`.
 */
export function registerTemplates(added: Record<string, Template>, emptyContext: PlainMap = {}) {
  const needed = Object.entries(emptyContext);
  const complete = (context: PlainMap) => {
    const missing = needed.filter(([name]) => context[name] == null);
    return missing.length > 0 ? { ...context, ...Object.fromEntries(missing) } : context;
  };
  for (const [id, template] of Object.entries(added)) {
    templates[id] = (context) => template(complete(Object(context))).toString();
  }
}

/** Finds a template by its id, which may begin with "#". */
export function findTemplate(id: string) {
  return templates[id.replace(/^#/, "")];
}

export function getTemplate(id: string) {
  const template = findTemplate(id);
  if (!template) throw new Error(`Unknown template '${id}'`);
  return template;
}

/** A template whose result is markup, not text. */
export function markupTemplate(id: string): Template {
  const template = getTemplate(id);
  return (context) => Markup.trusted(template(context));
}

/** A template for use inside others. It is looked up at each use, since hosts may replace it. */
export const partTemplate =
  (id: string): Template =>
  (context) =>
    markupTemplate(id)(context);
