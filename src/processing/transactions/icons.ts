import type { PlainMap } from "#core";
import type { TransactionListConfiguration } from "./configuration";

/** A picture that a transaction may show. */
export interface TransactionIcon {
  assetName?: string;
  /** The folder of the picture. */
  assetType?: string;
}

const folders: Readonly<Record<string, string | undefined>> = {
  logo: "logos",
  cg: "category_icons",
  direction: "category_icons",
  default: "category_icons",
};

/** In a list of pictures to try: after this, no picture is shown, not even the default one. */
const noIcon: TransactionIcon = { assetName: "no-icons" };

/**
 * Finds the picture of each transaction, such as the merchant's logo or the icon of the category, and those to try if
 * it can't be loaded.
 */
export function iconFinder({ configOptions, visualElementsColumnMap }: TransactionListConfiguration) {
  const { visualElements = [], defaultAssetName } = configOptions;
  const sources = visualElements.map((element) => {
    const name = element.toLowerCase();
    return { column: visualElementsColumnMap[name], assetType: folders[name] };
  });

  const findIcon = (row: PlainMap, { column = "", assetType }: (typeof sources)[number]) => {
    const name = row[column];
    if (name) return { assetName: column === "mode" ? String(name).toLowerCase() : String(name), assetType };
    if (column === "default") return { assetName: defaultAssetName, assetType };
    return column === noIcon.assetName ? noIcon : undefined;
  };

  return (row: PlainMap) => {
    const icons: (TransactionIcon | undefined)[] = sources.map((source) => findIcon(row, source));
    // The last source is the same for all transactions, whatever the row says.
    const first = icons.slice(0, -1).find((icon) => icon && icon !== noIcon) ?? {
      assetName: sources[sources.length - 1]?.column,
      assetType: folders.default,
    };
    return {
      first,
      others: iconsAfter(
        first,
        icons.filter((icon) => icon !== undefined),
      ),
    };
  };
}

/** A single picture is kept, even if it was the first: it can be tried again from the package. */
function iconsAfter(first: TransactionIcon, icons: TransactionIcon[]) {
  if (icons.length < 2) return icons.length ? icons : undefined;
  const position = icons.findIndex(({ assetName }) => assetName === first.assetName);
  return icons.slice(Math.max(position, 0) + 1);
}
