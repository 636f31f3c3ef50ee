import { Markup, markup } from "#core";
import type { Measure } from "./text-style";

/** How a drawing writes amounts of its own. Without this setting they are as in English. */
export interface AmountOptions {
  writeAmount?(amount: number): string;
}

export const writeInEnglish = (amount: number) => amount.toLocaleString("en");

/**
 * A label as SVG markup: every element is a span, and all are on one line. At so small a size bold is the only format
 * that is kept.
 */
export function svgLabel(label: unknown) {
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

const lastNumber = /\d([.,'’\s]?\d)*(?=\D*$)/;

/** "347" becomes "348", and "1,999" becomes "2,000". "999" is written anew, since it may need another mark. */
function addOne(whole: string, writeAmount: (amount: number) => string) {
  if (!/[0-8]/.test(whole)) return writeAmount(Number(whole.replace(/\D/g, "")) + 1);
  return whole.replace(
    /([0-8])([^0-8]*)$/,
    (_, digit, nines) => Number(digit) + 1 + nines.replaceAll("9", "0"),
  );
}

/**
 * Leaves the cents out of all amounts of a drawing, which have no room for them: "$347.90" becomes "$348", and "-$0.40"
 * becomes "$0".
 */
export function leaveOutCents(drawing: Element, { writeAmount = writeInEnglish }: AmountOptions) {
  drawing.classList.add("quorv-without-cents");
  for (const label of drawing.querySelectorAll(".quorv-label")) {
    const texts = document.createTreeWalker(label, NodeFilter.SHOW_TEXT);
    let minus: Text | undefined;
    let whole: Text | undefined;
    for (let text = texts.nextNode() as Text | null; text; text = texts.nextNode() as Text | null) {
      if (/[-−]/.test(text.data)) minus = text;
      const [digit] = /\d/.exec(text.data) ?? [];
      if (!digit) continue;
      const isCents = text.parentElement?.closest("[class*=quorv-decimals]");
      if (isCents && whole) {
        if (digit >= "5")
          whole.data = whole.data.replace(lastNumber, (number) => addOne(number, writeAmount));
        else if (minus && !/[1-9]/.test(whole.data)) minus.data = minus.data.replace(/[-−]/, "");
      }
      whole = isCents ? undefined : text;
      if (isCents) minus = undefined;
    }
  }
}
