import { isOnPhone, pictureAddress, settings, texts } from "#core";
import { Block } from "#story";
import type { ShownImage } from "./image-templates";

/** A picture from the app's folders, or from any address. */
export class ImageBlock extends Block<ShownImage> {
  override getHtmlTemplateId() {
    return "image";
  }

  override beforeRender(el: HTMLElement, layout: ShownImage) {
    const { url, baseUrl, directory, fileType } = layout;
    const name = url.replace(/(.)\.[^.]*$/s, "$1");
    layout.source = url.startsWith("http")
      ? url
      : pictureAddress(
          `${baseUrl}/${directory || "story_images"}`,
          name,
          fileType || settings.read("defaultImageExtension"),
        );
    super.beforeRender(el, layout);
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
    this.followPictures(() => `story_images/image-default.${settings.read("defaultImageExtension")}`);
  }
}
