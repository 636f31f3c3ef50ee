import { html } from "#core";
import { measureAmounts, svgLabel } from "./svg-label";
import type { Measure } from "./text-style";

/** Sizes of a bubble, under the names that their settings have; heights are counted up from the point. */
export interface BubbleOptions {
  dotRect: { height: number; yOffset: number; dot_label_radius: number; maxWidth?: number };
  dotText: { yOffset: number; lineHeight: number; paddingLeft: number; paddingRight: number };
  dotPolygon: { yOffset: number; points: string; paddingLeft?: number };
}

interface DrawingOptions extends BubbleOptions {
  svgWidth: number;
  line_left: number;
}

/** In the units of the drawing, as in the style sheet. */
const textSize = 13;

/**
 * The amount and the month of a point in a bubble over it, as wide as its texts. Near an edge of the drawing it is moved
 * to the side, but its tip is not.
 */
export function drawBubble(
  [x, y]: [number, number],
  { label, label2 = "" }: { label?: string; label2?: string } = {},
  { svgWidth, line_left: left, dotRect, dotText, dotPolygon }: DrawingOptions,
  measure: Measure,
) {
  const widest = textSize * Math.max(measureAmounts([label], measure).all, measure(label2));
  const width = Math.min(widest + dotText.paddingLeft + dotText.paddingRight, dotRect.maxWidth ?? svgWidth);
  const start = Math.max(-left, Math.min(x - width / 2, svgWidth - left - width));
  const middle = start + width / 2;
  const baseline = y - dotText.yOffset;
  const tip = [x - (dotPolygon.paddingLeft ?? 0), y - dotPolygon.yOffset];
  return html`
    <g class="quorv-dot-bubble" text-anchor="middle">
      <polygon class="quorv-dot-label-polygon" points="${dotPolygon.points}" transform="translate(${tip.join()})"/>
      <rect class="quorv-dot-label" x="${start}" y="${y - dotRect.yOffset}" width="${width}" height="${dotRect.height}" rx="${dotRect.dot_label_radius}"/>
      <text class="quorv-dot-label-text" x="${middle}" y="${baseline}">${svgLabel(label)}</text>
      <text class="quorv-dot-label2-text" x="${middle}" y="${baseline + dotText.lineHeight}">${label2}</text>
    </g>`;
}
