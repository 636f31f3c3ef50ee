import type { BlockFamily } from "#story";
import { boxesFamily } from "./boxes";
import { buttonsFamily } from "./buttons";
import { calendarFamily } from "./calendar";
import { columnsFamily } from "./columns";
import { containersFamily } from "./containers";
import { feedbackFamily } from "./feedback";
import { imagesFamily } from "./images";
import { linesFamily } from "./lines";
import { piesFamily } from "./pies";
import { pinsFamily } from "./pins";
import { quizFamily } from "./quiz";
import { tablesFamily } from "./tables";
import { textFamily } from "./text";
import { transactionsFamily } from "./transactions";

export {
  type ListAdditions,
  type ShownTransactions,
  TransactionListBlockTL1,
  transactionListTemplates,
} from "./transactions";

/** Every family of blocks that all builds have. */
export const blockFamilies: readonly BlockFamily[] = [
  boxesFamily,
  buttonsFamily,
  calendarFamily,
  columnsFamily,
  containersFamily,
  feedbackFamily,
  imagesFamily,
  quizFamily,
  linesFamily,
  piesFamily,
  pinsFamily,
  tablesFamily,
  textFamily,
  transactionsFamily,
];
