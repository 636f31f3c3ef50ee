import type { Template } from "#core";
import { transactionList } from "./blocks/transactions";
import { carouselTemplates } from "./carousel/templates";
import { inboxTemplates } from "./inbox/templates";
import { layouts } from "./layouts";
import { quickReplies } from "./layouts/feedback";

export const teaserTemplates: Record<string, Template> = {
  ...layouts,
  ...inboxTemplates,
  ...carouselTemplates,
  "block-tranList": transactionList,
  "block-quickReply": quickReplies,
};
