import { type WidgetClass, widgetFactory } from "#core";
import {
  TemplateMultiTeaserWidget,
  TemplateMultiTeaserWidgetCarousel,
  TemplateTeaserInboxAndStoryWidget,
  TemplateTeaserWidget,
} from "#teasers";
import { PAppCtrlProduct, PLoadingAnimationCtrl, PRatingCtrl, PStoryWidgetCtrlZEV } from "#widgets";

/** The widgets that hosts and other widgets can start, by type. */
export const widgets: Readonly<Record<string, WidgetClass>> = {
  "app-ctrl": PAppCtrlProduct,
  master: PAppCtrlProduct,
  "story-widget": PStoryWidgetCtrlZEV,
  "loading-animation": PLoadingAnimationCtrl,
  ratings: PRatingCtrl,
  "teaser-widget": TemplateMultiTeaserWidget,
  "teaser-widget-carousel": TemplateMultiTeaserWidgetCarousel,
  "inbox-story-widget": TemplateTeaserInboxAndStoryWidget,
  "teaser-widget-single": TemplateTeaserWidget,
};

export function registerWidgetTable(table: Readonly<Record<string, WidgetClass>>) {
  for (const [type, widgetClass] of Object.entries(table))
    widgetFactory.registerWidget(type, { widgetClass });
}
