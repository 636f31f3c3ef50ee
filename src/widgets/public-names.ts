import { AppController, EarlierAppController } from "./app-controller";
import { LoadingWidget } from "./loading";
import { RatingWidget } from "./rating";
import { EarlierStoryWidget, StoryWidget } from "./story-widget";

/** The names under which hosts find the widgets in `Quorvane.UI`. */
export const widgetPublicNames = {
  PAppCtrl: EarlierAppController,
  PAppCtrlProduct: AppController,
  PStoryWidgetCtrl: EarlierStoryWidget,
  PStoryWidgetCtrlProduct: EarlierStoryWidget,
  PStoryWidgetCtrlZEV: StoryWidget,
  PLoadingAnimationCtrl: LoadingWidget,
  PRatingCtrl: RatingWidget,
};
