import { isOnPhone, settings, texts } from "#core";
import { Block } from "#story";
import type { ShownImage } from "./image-templates";
import { findFolder, substituteOf } from "./picture-settings";

/** A picture from the app's folders, or from any address. */
export class ImageBlock extends Block<ShownImage> {
  override getHtmlTemplateId() {
    return "image";
  }

  protected override completeLayout({ url, directory, fileType }: ShownImage) {
    if (url.startsWith("http")) return { isAbsoluteURL: true };
    return {
      url: url.replace(/(.)\.[^.]*$/s, "$1"),
      ...findFolder({ directory, extension: fileType }, this.getImageConfigs()),
    };
  }

  /** Versions of hosts return their own default picture. */
  getImageConfigs() {
    return {
      defaultAssetName: "image-default",
      defaultAssetDirectory: "story_images",
      defaultAssetExtension: settings.read("defaultImageExtension"),
    };
  }

  override afterRender() {
    const image = this.frameEl?.querySelector("img");
    if (isOnPhone()) {
      image?.removeAttribute("title");
      image?.removeAttribute("tabindex");
    }
    // The picture that welcomes new customers contains a long text, which is read aloud instead.
    if (!image?.closest(".quorv-introduce-quorvane")) return;
    image.ariaLabel = texts.getText("accessibilityIntroduceQuorvane");
    image.setAttribute("role", "img");
  }

  override bindEvents() {
    super.bindEvents();
    const substitute = substituteOf(this.getImageConfigs());
    this.watchPictures(() => substitute);
  }
}
