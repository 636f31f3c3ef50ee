import { registerTemplates } from "#core";
import { transactionList } from "./blocks/transactions";
import { carouselTemplates } from "./carousel/templates";
import { inboxTemplates } from "./inbox/templates";
import { layouts } from "./layouts";
import { quickReplies } from "./layouts/feedback";

registerTemplates({
  ...layouts,
  ...inboxTemplates,
  ...carouselTemplates,
  "block-tranList": transactionList,
  "block-quickReply": quickReplies,
});
