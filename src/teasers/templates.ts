import { registerTemplates } from "#core";
import { columnChart } from "./blocks/column-chart";
import { pinChart } from "./blocks/pin-chart";
import { svgChartTemplates } from "./blocks/svg-charts";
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
  ...svgChartTemplates,
  "block-tranList": transactionList,
  "block-quickReply": quickReplies,
};

registerTemplates(templates, { series: [] });
