import { type BlockFamily, versionClasses } from "#story";
import { TabsProcessor } from "./processor";
import { TabsBlock, tabsVersions } from "./tabs";
import { tabsTemplates } from "./templates";

export const family: BlockFamily = {
  types: {
    tabs: {
      processor: TabsProcessor,
      drawnBy: "TB-1",
      versions: { "TB-1": "TabsTB1", "TB-2": "TabsTB2", "TB-3": "TabsTB3", "TB-6": "TabsTB6" },
    },
  },
  classes: versionClasses(TabsBlock, tabsVersions),
  processors: { TabsProcessorBlock: TabsProcessor },
  templates: tabsTemplates,
  emptyContext: { options: [] },
};
