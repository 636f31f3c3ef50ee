/*
 * Fills layouts for blocks without options by replacing the text ids in the configuration with
 * processed texts. Each class starts from startLayout and spreads its texts over the result, so a
 * processed text wins over a field of the same name. Nothing is kept between calls.
 */
import { BlockProcessor, noText } from "./block-processor";
import type { CounterLayout, DateBoxLayout, ImageLayout, TextLayout } from "./layouts";

/** Blocks that only show texts of their dialog: the definition holds text ids, the layout the texts. */

export class TextBlockProcessor extends BlockProcessor {
  override processData(): TextLayout {
    const layout = this.startLayout("txt", "text");
    return { ...layout, text: this.processText(this.config.txt || this.config.text) };
  }
}

export class DateBoxBlockProcessor extends BlockProcessor {
  override processData(): DateBoxLayout {
    return { ...this.startLayout(), date: this.processText(this.config.date) };
  }
}

export class ImageBlock extends BlockProcessor {
  override processData(): ImageLayout {
    const layout: ImageLayout = { ...this.startLayout("alt"), url: this.processText(this.config.url) };
    const alt = this.processText(this.config.alt);
    // An alt without a text is not set here, so it does not appear as an empty description.
    return alt === noText ? layout : { ...layout, alt };
  }
}

export class CounterProcessorBlock extends BlockProcessor {
  override processData(): CounterLayout {
    return {
      ...this.startLayout(),
      ...this.processTexts(this.config, ["txt", "iconURL", "sumTotal", "sumCounter"]),
    };
  }
}
