/** Which widget and block classes are in force. */
import { type WidgetRooms, widgetFactory } from "#core";
import { InsightTexts, PAppCtrlProduct } from "#widgets";

const widgets = {
  "app-ctrl": PAppCtrlProduct,
  master: PAppCtrlProduct,
  "teaser-widget": InsightTexts,
  "teaser-widget-carousel": InsightTexts,
};

export const skin: WidgetRooms = {
  createSkinController: () => ({
    registerWidgets() {
      for (const [type, widgetClass] of Object.entries(widgets)) {
        widgetFactory.registerWidget(type, { widgetClass, widgetName: type });
      }
    },
  }),
  setUpTeasers() {},
};
