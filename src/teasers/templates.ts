import type { Template } from "#core";
import { transactionList } from "./blocks/transactions";
import { layouts } from "./layouts";
import { quickReplies } from "./layouts/feedback";

export const teaserTemplates: Record<string, Template> = {
  ...layouts,
  "block-tranList": transactionList,
  "block-quickReply": quickReplies,
};
