import { finishedLoading, pictureAddress, setDefaultAsset } from "#core";
import type { TransactionListConfiguration, TransactionRow } from "#processing";

/** What a list says of its pictures. */
export interface ListWithIcons {
  configObject: TransactionListConfiguration;
  tableObject: TransactionRow[];
  baseUrl?: string;
  localBaseUrl?: string;
}

/** Lists that name no folder or ending have pictures of the usual kind. */
const usual = { folder: "category_icons", extension: "svg", name: "category-default" };

const address = (place = "", folder = usual.folder, name?: string, extension = usual.extension) =>
  pictureAddress(`${place}/${folder}`, name, extension);

/** Where the first picture of a transaction is. */
export const iconAddress = (place: string | undefined, row: TransactionRow) =>
  address(place, row.txAssetType, row.txIcon, row.txIconExtension);

/**
 * Ends the waiting look of a transaction's picture when it arrives. When it can't be had, the next one in the order of
 * its row takes its place. The last is the general one, which is part of the package, or none at all.
 */
export function followIcon(image: HTMLImageElement, list: ListWithIcons) {
  const { defaultAssetName = usual.name, defaultAssetExtension } = list.configObject.configOptions;
  const row = list.tableObject[Number(image.dataset.assetIndex)];
  const icons = [...(row?.txAssetsOrder ?? [])];
  let isLast = false;

  image.addEventListener("load", () => finishedLoading(image));
  image.addEventListener("error", () => {
    if (isLast) return;
    const { assetName = defaultAssetName, assetType } = icons.shift() ?? {};
    isLast = assetName === "no-icons" || assetName === defaultAssetName;
    if (assetName === "no-icons") {
      image.parentElement?.classList.add("quorv-tx-col-with-no-icons");
    } else if (isLast) {
      setDefaultAsset(image, address(list.localBaseUrl, assetType, assetName, defaultAssetExtension));
    } else {
      setDefaultAsset(image, address(list.baseUrl, assetType, assetName, row?.txIconExtension));
    }
  });
}
