import { type BlockFamily, versionClasses } from "#story";
import { TabsBlock, tabsVersions } from "./tabs";
import { tabsTemplates } from "./templates";

export const tabsFamily: BlockFamily = {
  classes: versionClasses(TabsBlock, tabsVersions),
  templates: tabsTemplates,
};
