import type { PlainMap } from "../tools/own-entries";
import { Markup } from "./html";

/** The markup of one part of the page, as a function of what it shows. */
// biome-ignore lint/suspicious/noExplicitAny: each template knows its own context; the registry holds them all
export type Template = (context: any) => Markup;

/**
 * Every template by its id, in the form that hosts and older scripts call: a function from a context to text.
 * Hosts may replace or add entries, so readers look a template up when they need it.
 */
export const templates: Record<string, (context?: unknown) => string> = Object.create(null);

/**
 * Enters templates under their ids. Our own contexts are always whole. What a host leaves out of its own has the value
 * that `emptyContext` gives it, such as an empty list.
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

/** The template of an id, which may begin with "#". */
export function findTemplate(id: string) {
  return templates[id.replace(/^#/, "")];
}

export function getTemplate(id: string) {
  const template = findTemplate(id);
  if (!template) throw new Error(`Unknown template '${id}'`);
  return template;
}

/** The template of an id, with its result ready for the page. */
export function markupTemplate(id: string): Template {
  const template = getTemplate(id);
  return (context) => Markup.trusted(template(context));
}

/** A template that others use for a part of theirs. It is looked up when it is used, since hosts may replace it. */
export const partTemplate =
  (id: string): Template =>
  (context) =>
    markupTemplate(id)(context);
