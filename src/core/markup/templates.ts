import { Markup } from "./html";

/** The markup of one part of the page, as a function of what it shows. */
// biome-ignore lint/suspicious/noExplicitAny: each template knows its own context; the registry holds them all
export type Template = (context: any) => Markup;

/**
 * Every template by its id, in the form that hosts and older scripts call: a function from a context to text.
 * Hosts may replace or add entries, so readers look a template up when they need it.
 */
export const templates: Record<string, (context?: unknown) => string> = Object.create(null);

export function registerTemplates(added: Record<string, Template>) {
  for (const [id, template] of Object.entries(added)) {
    templates[id] = (context = {}) => template(context).toString();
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
