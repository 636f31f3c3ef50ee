import { BudgetsWidget } from "#budgets";
import type { WidgetClass } from "#core";
import { InboxBesideStory, InsightCard, InsightCarousel, InsightList } from "#teasers";

/**
 * The widgets that hosts and other widgets can start, by type: the class, or its name in `Quorvane.UI`, where hosts
 * replace it.
 */
export const widgets: Record<string, WidgetClass | string> = {
  "app-ctrl": "PAppCtrlProduct",
  master: "PAppCtrlProduct",
  "story-widget": "PStoryWidgetCtrlZEV",
  "loading-animation": "PLoadingAnimationCtrl",
  ratings: "PRatingCtrl",
  "teaser-widget": InsightList,
  "teaser-widget-carousel": InsightCarousel,
  "inbox-story-widget": InboxBesideStory,
  "teaser-widget-single": InsightCard,
  "manage-budgets": BudgetsWidget,
};
