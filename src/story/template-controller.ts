import { markupTemplate, type Template } from "#core";

/** The base of what puts parts of stories on the page by the id of their template, which may begin with "#". */
export class TemplateController {
  getTemplate(id: string): Template {
    return markupTemplate(id);
  }

  getTemplateHtml(id: string, context?: unknown) {
    return this.getTemplate(id)(context).toString();
  }
}
