/*
 * Offers the carousel's templates as a block family and re-exports its code.
 */
import type { BlockFamily } from "#story";
import { carouselTemplates } from "./templates";

export { createCarousel } from "./create-carousel";
export * from "./list-carousel";

export const family: BlockFamily = { templates: carouselTemplates };
