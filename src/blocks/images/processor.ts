import { type BlockLayout, BlockProcessor, noText } from "#processing";

/** "image" */
export interface ImageLayout extends BlockLayout {
  /** Name or address of the image. */
  url: string;
  alt?: string;
  /** The file extension of the image, if it is not the default one. */
  fileType?: unknown;
}

export class ImageProcessor extends BlockProcessor {
  override processData(): ImageLayout {
    const layout: ImageLayout = { ...this.startLayout("alt"), url: this.processText(this.config.url) };
    const alt = this.processText(this.config.alt);
    return alt === noText ? layout : { ...layout, alt };
  }
}
