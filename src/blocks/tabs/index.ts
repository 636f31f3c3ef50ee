/*
 * Ties the `tabs` type to its processor, block classes and templates. The codes written out by
 * hand name classes for which tabsVersions has no row, so versionClasses can't make those from it.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { TabsProcessor } from "./processor";
import { TabsBlock } from "./tabs";
import { tabsTemplates } from "./templates";
import { tabsVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    tabs: {
      processor: "TabsProcessorBlock",
      drawnBy: "TB-1",
      versions: { ...codesOf(tabsVersions), "TB-2": "TabsTB2", "TB-3": "TabsTB3", "TB-6": "TabsTB6" },
    },
  },
  classes: versionClasses(TabsBlock, tabsVersions),
  processors: { TabsProcessorBlock: TabsProcessor },
  templates: tabsTemplates,
  emptyContext: { options: [] },
};
