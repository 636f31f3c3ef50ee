import type { BlockFamily, MarkupOptions } from "#story";
import { boxFamily } from "./boxes";
import { buttonsFamily } from "./buttons";
import { containerFamily } from "./containers";
import { feedbackFamily } from "./feedback";
import { imageFamily } from "./images";
import { tablesFamily } from "./tables";
import { textFamily } from "./text";
import { transactionsFamily } from "./transactions";

/** Every family of blocks that stories can show, with its markup as a build has it. */
export const blockFamilies = (markup: MarkupOptions): BlockFamily[] => [
  boxFamily(markup),
  buttonsFamily(markup),
  containerFamily,
  feedbackFamily,
  imageFamily(markup),
  tablesFamily,
  textFamily(markup),
  transactionsFamily(markup),
];
