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
export const shownText = (label = "") => label.replace(/<[^>]*>|[\u200e\u200f]/g, "");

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

/** "347" becomes "348", and "1,999" becomes "2,000". */
const addOne = (amount: string) =>
  amount.replace(/([0-8]?)((?:[.,'’\s]?9)*)(\D*)$/, (_amount, digit: string, nines: string, end: string) => {
    const first = digit ? Number(digit) + 1 : `1${/\D/.exec(nines) ?? ""}`;
    return first + nines.replaceAll("9", "0") + end;
  });

/** Leaves the cents out of all amounts of a drawing, which have no room for them: "$347.90" becomes "$348". */
export function leaveOutCents(drawing: Element) {
  drawing.classList.add("quorv-without-cents");
  for (const label of drawing.querySelectorAll(".quorv-label")) {
    const texts = document.createTreeWalker(label, NodeFilter.SHOW_TEXT);
    let whole: Node | undefined;
    for (let text = texts.nextNode(); text; text = texts.nextNode()) {
      const [digit] = /\d/.exec(text.nodeValue ?? "") ?? [];
      if (!digit) continue;
      const isCents = text.parentElement?.closest("[class*=quorv-decimals]");
      if (isCents && whole && digit >= "5") whole.nodeValue = addOne(whole.nodeValue ?? "");
      whole = isCents ? undefined : text;
    }
  }
}
