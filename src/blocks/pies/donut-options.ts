import { type CentreText, type DonutOptions, fontSizeInRing, type Ring } from "#charts";
import type { RingOptions, RingVersion } from "./versions";

/** The radius that the edges of slices are counted from. */
const radius = 90;

/** A skin may have a pie without a hole. */
const ring = (outer: number, inner: number): Ring => [Math.max(0, radius - outer), radius - inner];

/** The style sheet enlarges the texts in the middle by these factors. */
const scales = { total: 1.3, amount: 1.8 };

/** A size that grows with the text size of the phone, as far as the text fits. */
const growingSize = (size: number, text: string, width: number, scale: number) =>
  `min(${size / 16}rem * var(--quorv-text-step), ${1.6 * size}px, ${fontSizeInRing(text, width) / scale}px)`;

/** A ring as it is on a phone, with the name of the total and its amount in the middle. */
export function donutOptions(
  { icon, isArch }: RingVersion,
  options: RingOptions,
  [total = "", amount = ""]: readonly string[],
): DonutOptions {
  const { radii, arcs } = options;
  const width = 1.8 * (radius - Math.max(radii.outer, radii.outerOver));
  const texts: CentreText[] = [
    {
      className: "quorv-total-txt",
      text: total,
      offset: options.totaltxt_SpaceFromCenter ?? "-0.3em",
      fontSize: growingSize(options.center_text_total_font_size, total, width, scales.total),
    },
    {
      className: "quorv-total-amount",
      text: amount,
      offset: options.totalAmount_SpaceFromCenter ?? "0.9em",
      fontSize: growingSize(options.center_text_amount_font_size, amount, width, scales.amount),
    },
  ];
  const hasTexts = icon !== "centre" && !isArch;
  return {
    width: 300,
    height: 210,
    middle: 105,
    ring: ring(radii.outer, radii.inner),
    chosenRing: ring(radii.outerOver, radii.innerOver),
    tapReach: 20, // Some rings are thinner than a finger.
    gap: arcs.padAngle ?? 0,
    cornerRadius: arcs.cornerRadius?.radiusCorner ?? 0,
    centre: hasTexts ? texts : [],
    ...(hasTexts && options.drawCenterLine && { centreLine: options.centerLineWidth }),
    // Half a ring has the names of its slices around it, which need more space. Larger names would cover each other.
    ...(isArch && { isArch, width: 420, height: 150, middle: 140, names: 105, maxTextSize: 13 }),
  };
}
