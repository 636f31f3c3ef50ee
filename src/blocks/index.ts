import type { BlockFamily } from "#story";
import { accountsFamily } from "./accounts";
import { boxesFamily } from "./boxes";
import { buttonsFamily } from "./buttons";
import { calendarFamily } from "./calendar";
import { carouselFamily } from "./carousel";
import { columnsFamily } from "./columns";
import { containersFamily } from "./containers";
import { drawnBarsFamily } from "./drawn-bars";
import { entitiesFamily } from "./entities";
import { feedbackFamily } from "./feedback";
import { imagesFamily } from "./images";
import { linesFamily } from "./lines";
import { mapFamily } from "./map";
import { piesFamily } from "./pies";
import { pinsFamily } from "./pins";
import { quizFamily } from "./quiz";
import { tablesFamily } from "./tables";
import { tabsFamily } from "./tabs";
import { textFamily } from "./text";
import { transactionsFamily } from "./transactions";

export { allAccountsAnimation, CardRing } from "./accounts";
export { showTouches } from "./buttons/touch-ripple";
export { createCarousel } from "./carousel";
export {
  type ListAdditions,
  type ShownTransactions,
  TransactionListBlockTL1,
  transactionListTemplates,
} from "./transactions";

/** Every family of blocks that all builds have. */
export const blockFamilies: readonly BlockFamily[] = [
  accountsFamily,
  boxesFamily,
  buttonsFamily,
  calendarFamily,
  carouselFamily,
  columnsFamily,
  containersFamily,
  entitiesFamily,
  drawnBarsFamily,
  feedbackFamily,
  imagesFamily,
  quizFamily,
  linesFamily,
  mapFamily,
  piesFamily,
  pinsFamily,
  tablesFamily,
  tabsFamily,
  textFamily,
  transactionsFamily,
];
