import type { BlockFamily, MarkupOptions } from "#story";
import { buttonsFamily } from "./buttons";
import { containerFamily } from "./containers";
import { feedbackFamily } from "./feedback";
import { boxFamily } from "./boxes";
import { containerFamily } from "./containers";
import { imageFamily } from "./images";
import { textFamily } from "./text";

/** Every family of blocks that stories can show, with its markup as a build has it. */
export const blockFamilies = (markup: MarkupOptions): BlockFamily[] => [
  containerFamily,
  textFamily(markup),
  buttonsFamily(markup),
  feedbackFamily,
  textFamily(markup),
  imageFamily(markup),
  boxFamily(markup),
  containerFamily,
];
