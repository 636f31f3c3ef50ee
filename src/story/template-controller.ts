import { markupTemplate, type Template } from "#core";

/** The base of classes that draw templates, by an id that may begin with "#". */
export class TemplateController {
  getTemplate(id: string): Template {
    return markupTemplate(id);
  }

  getTemplateHtml(id: string, context?: unknown) {
    return this.getTemplate(id)(context).toString();
  }
}
