import { registerTemplates } from "#core";
import { columnChart } from "./blocks/column-chart";
import { drawnChartTemplates } from "./blocks/drawn-charts";
import { pinChart } from "./blocks/pin-chart";
import { transactionList } from "./blocks/transactions";
import { carouselTemplates } from "./carousel/templates";
import { inboxTemplates } from "./inbox/templates";
import { layouts } from "./layouts";
import { quickReplies } from "./layouts/feedback";

const templates = {
  ...layouts,
  ...inboxTemplates,
  ...carouselTemplates,
  "block-pure-bar-chart": columnChart,
  "block-pure-pinGraph-chart": pinChart,
  ...drawnChartTemplates,
  "block-tranList": transactionList,
  "block-quickReply": quickReplies,
};

registerTemplates(templates, { series: [] });
