import { svgTextExtensions } from "./svg-text";

/** The names under which hosts and older scripts find the charts on the page global `Quorvane`. */
export const chartPublicNames = {
  utils: { svgTextExtensions },
};
