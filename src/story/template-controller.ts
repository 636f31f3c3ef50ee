import { findTemplate, Markup, markupTemplate, type Template } from "#core";

/** The base of classes that draw templates, by an id that may begin with "#". */
export class TemplateController {
  /** A host's controller may have templates of its own, by id. */
  templates: Record<string, ((context: unknown) => string) | undefined> = {};

  getTemplate(id: string): Template {
    const own = this.templates[id];
    return own ? (context) => Markup.trusted(own(context)) : markupTemplate(id);
  }

  getPrecompiledTemplate(id: string) {
    return findTemplate(id);
  }

  getTemplateHtml(id: string, context?: unknown) {
    return this.getTemplate(id)(context).toString();
  }
}
