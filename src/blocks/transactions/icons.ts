import { defaultPicture, pictureAddress, watchPictures } from "#core";
import type { TransactionIcon, TransactionListConfiguration, TransactionRow } from "#processing";

/** The settings of a list for its pictures. */
export interface ListWithIcons {
  configObject: TransactionListConfiguration;
  tableObject: TransactionRow[];
  baseUrl?: string;
  localBaseUrl?: string;
}

/** Lists that name no folder or file type have those of the default picture. */
const address = (
  baseUrl = "",
  assetDirectory = defaultPicture.defaultAssetDirectory,
  name?: string,
  assetExtension = defaultPicture.defaultAssetExtension,
) => pictureAddress({ baseUrl, assetDirectory, assetExtension }, name);

/** Some transactions have no picture instead of the default one. */
const isNoIcon = ({ assetName }: TransactionIcon) => assetName === "no-icons";

/** Where the first picture of a transaction is. */
export const iconAddress = (baseUrl: string | undefined, row: TransactionRow) =>
  address(baseUrl, row.txAssetType, row.txIcon, row.txIconExtension);

/**
 * The pictures to try if that of a transaction can't be loaded, in the order of its row. The last is the default one,
 * which is part of the package, unless the row wants none.
 */
function iconSubstitutes(list: ListWithIcons, row?: TransactionRow) {
  const { defaultAssetName = defaultPicture.defaultAssetName, defaultAssetExtension } =
    list.configObject.configOptions;
  const icons: readonly TransactionIcon[] = [...(row?.txAssetsOrder ?? []), {}];
  const addresses: string[] = [];
  for (const { assetName = defaultAssetName, assetType } of icons) {
    if (isNoIcon({ assetName })) break;
    const isLast = assetName === defaultAssetName;
    const [baseUrl, extension] = isLast
      ? [list.localBaseUrl, defaultAssetExtension]
      : [list.baseUrl, row?.txIconExtension];
    addresses.push(address(baseUrl, assetType, assetName, extension));
    if (isLast) break;
  }
  return addresses;
}

/** Removes the loading style of a transaction's picture when it is loaded, and tries another if it can't be. */
export function followIcon(image: HTMLElement, list: ListWithIcons) {
  const row = list.tableObject[Number(image.dataset.assetIndex)];
  watchPictures(
    image,
    () => iconSubstitutes(list, row),
    () => {
      if (row?.txAssetsOrder?.some(isNoIcon))
        image.parentElement?.classList.add("quorv-tx-col-with-no-icons");
    },
  );
}
