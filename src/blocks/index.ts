import type { BlockFamily } from "#story";
import { textFamily } from "./text";

/** Every family of blocks that stories can show. */
export const blockFamilies: readonly BlockFamily[] = [textFamily];
