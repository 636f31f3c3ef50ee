import type { BlockFamily } from "#story";

export { allAccountsAnimation, CardRing } from "./accounts";
export { showTouches } from "./buttons/touch-ripple";
export { createCarousel } from "./carousel";
export { defaultColumnSizes } from "./columns/versions";
export {
  type ListAdditions,
  type ShownTransactions,
  TransactionsListBlock,
  transactionListTemplates,
} from "./transactions";

/** The families of all builds. Every folder here is a family, which its index describes. */
export const blockFamilies = Object.values(
  import.meta.glob<BlockFamily>("./*/index.ts", { eager: true, import: "family" }),
);
