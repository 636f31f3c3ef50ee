import { registerTemplates } from "#core";
import { columnChart } from "./blocks/column-chart";
import { pinChart } from "./blocks/pin-chart";
import { transactionList } from "./blocks/transactions";
import { carouselTemplates } from "./carousel/templates";
import { inboxTemplates } from "./inbox/templates";
import { layouts } from "./layouts";
import { quickReplies } from "./layouts/feedback";

registerTemplates({
  ...layouts,
  ...inboxTemplates,
  ...carouselTemplates,
  "block-pure-bar-chart": columnChart,
  "block-pure-pinGraph-chart": pinChart,
  "block-tranList": transactionList,
  "block-quickReply": quickReplies,
});
