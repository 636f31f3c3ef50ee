import type { BlockFamily } from "#story";
import { TabsBlock, TabsTB1 } from "./tabs";
import { tabsTemplates } from "./templates";

export const tabsFamily: BlockFamily = {
  classes: { TabsBlock, TabsCatalogParent: TabsBlock, TabsTB1 },
  templates: tabsTemplates,
};
