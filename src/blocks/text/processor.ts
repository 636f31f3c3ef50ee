import { type BlockLayout, BlockProcessor } from "#processing";

/** "txt" and "text" */
export interface TextLayout extends BlockLayout {
  text: string;
}

/** "date-box" */
export interface DateBoxLayout extends BlockLayout {
  date: string;
}

/** Blocks that only show texts of their dialog: the definition holds text ids, the layout the texts. */

export class TextProcessor extends BlockProcessor {
  override processData(): TextLayout {
    const layout = this.startLayout("txt", "text");
    return { ...layout, text: this.processText(this.config.txt || this.config.text) };
  }
}

export class DateBoxProcessor extends BlockProcessor {
  override processData(): DateBoxLayout {
    return { ...this.startLayout(), date: this.processText(this.config.date) };
  }
}
