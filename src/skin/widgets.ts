import { BudgetsWidget } from "#budgets";
import { type WidgetClass, widgetFactory } from "#core";
import { InboxBesideStory, InsightCard, InsightCarousel, InsightList } from "#teasers";
import { AppController, LoadingWidget, RatingWidget, StoryWidget } from "#widgets";

/** The widgets that hosts and other widgets can start, by type. */
export const widgets: Readonly<Record<string, WidgetClass>> = {
  "app-ctrl": AppController,
  master: AppController,
  "story-widget": StoryWidget,
  "loading-animation": LoadingWidget,
  ratings: RatingWidget,
  "teaser-widget": InsightList,
  "teaser-widget-carousel": InsightCarousel,
  "inbox-story-widget": InboxBesideStory,
  "teaser-widget-single": InsightCard,
  "manage-budgets": BudgetsWidget,
};

export function registerWidgetTable(table: Readonly<Record<string, WidgetClass>>) {
  for (const [type, widgetClass] of Object.entries(table))
    widgetFactory.registerWidget(type, { widgetClass });
}
