import { PAppCtrl, PAppCtrlProduct } from "./app-controller";
import { PLoadingAnimationCtrl } from "./loading";
import { PRatingCtrl } from "./rating";
import { PStoryWidgetCtrl, PStoryWidgetCtrlZEV } from "./story-widget";

/** The names under which hosts find the widgets in `Quorvane.UI`. */
export const widgetPublicNames = {
  PAppCtrl,
  PAppCtrlProduct,
  PStoryWidgetCtrl,
  PStoryWidgetCtrlProduct: PStoryWidgetCtrl,
  PStoryWidgetCtrlZEV,
  PLoadingAnimationCtrl,
  PRatingCtrl,
};
