import { followPictures, pictureAddress } from "#core";
import type { TransactionIcon, TransactionListConfiguration, TransactionRow } from "#processing";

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

/** Some transactions rather have no picture than the general one. */
const isNoIcon = ({ assetName }: TransactionIcon) => assetName === "no-icons";

/** Where the first picture of a transaction is. */
export const iconAddress = (place: string | undefined, row: TransactionRow) =>
  address(place, row.txAssetType, row.txIcon, row.txIconExtension);

/**
 * The pictures to try when that of a transaction can't be had, in the order of its row. The last is the general one,
 * which is part of the package; a row may rather have none.
 */
function iconSubstitutes(list: ListWithIcons, row?: TransactionRow) {
  const { defaultAssetName = usual.name, defaultAssetExtension } = list.configObject.configOptions;
  const icons: readonly TransactionIcon[] = [...(row?.txAssetsOrder ?? []), {}];
  const addresses: string[] = [];
  for (const { assetName = defaultAssetName, assetType } of icons) {
    if (isNoIcon({ assetName })) break;
    const isLast = assetName === defaultAssetName;
    const [place, extension] = isLast
      ? [list.localBaseUrl, defaultAssetExtension]
      : [list.baseUrl, row?.txIconExtension];
    addresses.push(address(place, assetType, assetName, extension));
    if (isLast) break;
  }
  return addresses;
}

/** Ends the waiting look of a transaction's picture when it arrives, and finds another when it can't be had. */
export function followIcon(image: HTMLElement, list: ListWithIcons) {
  const row = list.tableObject[Number(image.dataset.assetIndex)];
  followPictures(
    image,
    () => iconSubstitutes(list, row),
    () => {
      if (row?.txAssetsOrder?.some(isNoIcon))
        image.parentElement?.classList.add("quorv-tx-col-with-no-icons");
    },
  );
}
