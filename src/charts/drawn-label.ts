import { Markup, markup } from "#core";
import type { Measure } from "./text-style";

/**
 * A label as SVG markup: every element is a span, and all are on one line. At so small a size bold is the only format
 * that is kept.
 */
export function drawnLabel(label: unknown) {
  const drawn = markup(label)
    .toString()
    .replace(/<w?br>/g, " ")
    .replace(/<(b|strong)\b/g, '<tspan font-weight="bold"')
    .replace(/<(\/?)\w+/g, "<$1tspan");
  return Markup.trusted(drawn);
}

/** What the customer sees of a label. */
export const shownText = (label = "") => label.replace(/<[^>]*>|\u200e/g, "");

/** The style sheet writes cents in this size, as a share of the amount's. */
const centsSize = 0.7;

/** How wide the widest amount is: with its cents, and without. */
export function measureAmounts(labels: readonly (string | undefined)[], measure: Measure) {
  const widths = labels.map((label = "") => {
    const whole = measure(shownText(label.replace(/<(\w+)[^>]*quorv-decimals[^>]*>[^<]*<\/\1>/g, "")));
    return { whole, all: whole + centsSize * (measure(shownText(label)) - whole) };
  });
  return {
    whole: Math.max(0, ...widths.map(({ whole }) => whole)),
    all: Math.max(0, ...widths.map(({ all }) => all)),
  };
}
