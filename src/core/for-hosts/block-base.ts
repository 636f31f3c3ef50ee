import type { Template } from "../markup/templates";
import { append, elementsOf } from "../page/elements";
import { defaultPicture } from "../page/pictures";
import * as remoteAssets from "../page/remote-assets";
import type { ElementLike } from "../session/host";
import { settings } from "../settings/project-settings";

/** The common base of the blocks of stories and cards. Most of it is only used by blocks of hosts. */
export abstract class BlockBase {
  /** The element of the block: its innermost frame, or the last element drawn if it has no frame. */
  frameEl?: HTMLElement;
  protected template?: Template;
  /** The folder of the pictures that come with the library. */
  localBaseUrl = remoteAssets.assetUrls("story").localBaseUrl;
  remoteAssetsMgr = remoteAssets;
  useRemoteAssets = settings.read("useRemoteAssets");
  remoteBaseUrl = settings.read("remoteBaseUrl");
  enableChartsRTL = settings.read("enableChartsRTL");
  defaultAssetConfig = this.getDefaultAssetConfig();

  abstract bindEvents(): void;

  initBlock() {}

  setVisible(_visible: boolean) {}

  /** The picture for those that can't be loaded. */
  getDefaultAssetConfig() {
    return {
      ...defaultPicture,
      loadingAssetMaxTries: 2,
      loadingAssetTriesAttrName: "data-asset-loading-tries",
    };
  }

  fallbackAsset(image: ElementLike) {
    if (elementsOf(image).length === 0) return;
    const { defaultAssetDirectory, defaultAssetName, defaultAssetExtension } = this.getDefaultAssetConfig();
    const name = `${defaultAssetName}.${defaultAssetExtension}`;
    remoteAssets.setDefaultAsset(image, `${this.localBaseUrl}/${defaultAssetDirectory}/${name}`);
    remoteAssets.removeAssetLoadingTriesAttr(image);
  }

  /** Draws the block from other data in the same position, without its events. */
  renderAgain(data: unknown) {
    const drawn = this.template && append(document.createElement("div"), this.template(data));
    if (!drawn) return;
    this.frameEl?.replaceWith(drawn);
    this.frameEl = drawn;
  }

  renderData(_data: unknown) {}

  /** Called with data that arrive after the block was drawn. */
  handleQueryData(data: unknown) {
    this.renderData(data);
    this.bindEvents();
  }
}
