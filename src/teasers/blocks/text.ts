import { Block } from "./block";

/**
 * Layouts write texts and dates themselves. These blocks are for hosts whose layouts have a slot for them and whose
 * templates draw them.
 */
export class TextBlock extends Block {
  override getHtmlTemplateId(className?: string) {
    return className === "note" || className === "quorv-note" ? "txt-note" : "txt";
  }
}

export class DateBoxBlock extends Block {
  override getHtmlTemplateId() {
    return "date-box";
  }
}
