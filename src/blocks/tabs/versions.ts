import type { TemplateIn, VersionRow } from "#story";
import type { tabsTemplates } from "./templates";

interface TabsVersion extends VersionRow {
  template: TemplateIn<typeof tabsTemplates>;
}

/** The versions differ only in their markup. */
export const tabsVersions = {
  TabsBlock: { template: "tabs" },
  TabsCatalogParent: { template: "tb1" },
  TabsTB1: { code: "TB-1", template: "tb1" },
} satisfies Record<string, TabsVersion>;
