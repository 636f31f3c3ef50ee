import { settings } from "#core";
import type { BlockTable } from "#story";
import { Skin } from "./skin";
import { widgets } from "./widgets";

/** Skins of earlier versions, which hosts may still use. They differ from the current skin only in their tables. */

export class ProductSkin extends Skin {
  protected override readonly widgets = productWidgets;
  protected override readonly blocks = productBlocks;
}

export class BaseSkin extends ProductSkin {
  protected override readonly widgets = baseWidgets;
  protected override readonly blocks = baseBlocks;

  /** This skin never pins blocks. */
  constructor() {
    super();
    settings.setConfig({
      supportCollapse: false,
      accountSelectorCollapse: false,
      monthPickerCollapse: false,
      pieChartCollapse: false,
      entitySelectorCollapse: false,
    });
  }
}

// On the prototype, so that subclasses of hosts can override it.
BaseSkin.prototype.getAccountSelectorPalette = () => [
  "darkBlue",
  "turquoise",
  "grey",
  "red",
  "lightBlue",
  "orange",
];
BaseSkin.prototype.getPieGraphPalette = BaseSkin.prototype.getGraphPalette;

const productWidgets = { ...widgets, "story-widget": "PStoryWidgetCtrlProduct" };

const baseWidgets = {
  ...widgets,
  "app-ctrl": "PAppCtrl",
  master: "PAppCtrl",
  "story-widget": "PStoryWidgetCtrl",
};

const productBlocks: BlockTable = {
  buttons: { detailedLink: "LNK-1", "radio-button": "RB-1" },
  calendar: "CL-1",
  "bar-chart": { single: "BC-1", multi: "CC-1" },
};

const baseBlocks: BlockTable = {
  textboxes: "TextBoxes",
  table: "TableBlock",
  tranList: "TableBlock",
  buttons: "ButtonsBlock",
  "account-selector": "AccountSelectorBlock",
  "entity-selector": "EntitySelectorBlock",
  tabs: "TabsBlock",
  "bar-chart": "BarChartBlock",
  "line-chart": "DotsLineChartBlock",
  "pie-chart": "PieChartBlock",
  "arc-chart": "PieChartBlock",
  "pin-graph": "SvgPinGraphChartBlock",
};
