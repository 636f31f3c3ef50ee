import { Block } from "./block";

/** Layouts draw texts and dates themselves. These blocks are for layouts of hosts that have slots for them. */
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
