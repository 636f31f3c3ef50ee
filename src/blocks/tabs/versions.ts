import type { VersionRow } from "#story";

/** The versions differ only in their markup. */
export const tabsVersions: Record<string, VersionRow> = {
  TabsBlock: { template: "tabs" },
  TabsCatalogParent: { template: "tb1" },
  TabsTB1: { code: "TB-1", template: "tb1" },
};
