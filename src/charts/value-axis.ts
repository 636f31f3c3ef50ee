import { html } from "#core";
import { type LineValue, scaleValues } from "./line-geometry";
import { type AmountOptions, writeInEnglish } from "./svg-label";
import type { TextStyle } from "./text-style";

export interface ValueAxisOptions extends AmountOptions {
  line_height: number;
}

/** From the axis to its amounts, so that a dot on the axis does not cover them. */
const textGap = 8;

/** The height of digits, in font sizes, with space between two lines. */
const digitHeight = 0.85;

/** Round amounts with equal steps, about five of them, or as many as have room above each other. */
export function roundAmounts(low: number, high: number, room: number) {
  if (low === high) return [low];
  const minStep = (high - low) / Math.min(6, room);
  const power = 10 ** Math.floor(Math.log10(minStep));
  const step = power * ([1, 2, 5].find((factor) => factor * power >= minStep) ?? 10);
  const first = Math.ceil(low / step);
  return Array.from({ length: Math.floor(high / step) - first + 1 }, (_, i) => (first + i) * step);
}

/** The amounts beside a line, and how much space they need. */
export function layOutValueAxis(
  points: readonly LineValue[],
  { line_height: height, writeAmount = writeInEnglish }: ValueAxisOptions,
  { drawnSize, measure }: TextStyle,
) {
  const { low, high, yOf } = scaleValues(points, height);
  const amounts = roundAmounts(low, high, height / (digitHeight * drawnSize));
  const labels = amounts.map((amount) => ({ y: yOf(amount), text: writeAmount(amount) }));
  const widths = labels.map(({ text }) => drawnSize * measure(text));
  return { height, labels, width: textGap + Math.max(0, ...widths) };
}

/** Draws the axis with its amounts on the left or, in a mirrored chart, on the right. */
export function drawValueAxis(
  { height, labels }: ReturnType<typeof layOutValueAxis>,
  x: number,
  y: number,
  isMirrored: boolean,
) {
  const [anchor, side] = isMirrored ? ["start", 1] : ["end", -1];
  const lines = labels.map((label) => `M0,${label.y}h${4 * side}`).join("");
  return html`
    <g class="quorv-line-y axis tick" direction="ltr" text-anchor="${anchor}" transform="translate(${x},${y})">
      <path class="quorv-tick-lines" fill="none" d="M0,0V${height}${lines}"/>
      ${labels.map((label) => html`<text x="0" dx="${textGap * side}" y="${label.y}" dy="0.32em">${label.text}</text>`)}
    </g>`;
}
