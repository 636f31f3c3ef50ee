import { html } from "#core";
import { drawnLabel } from "./drawn-label";

/** Sizes of a bubble, under the names that their settings have; heights are counted up from the point. */
export interface BubbleOptions {
  dotRect: { height: number; yOffset: number; dot_label_radius: number; maxWidth?: number };
  dotText: { yOffset: number; lineHeight: number; paddingLeft: number; paddingRight: number };
  dotPolygon: { yOffset: number; points: string; paddingLeft?: number };
}

/** The amount and the month of a point in a bubble over it. `fitBubble` makes it as wide as its texts. */
export function drawBubble(
  [x, y]: [number, number],
  { label, label2 }: { label?: string; label2?: string } = {},
  { dotRect, dotText, dotPolygon }: BubbleOptions,
) {
  const baseline = y - dotText.yOffset;
  const tip = [x - (dotPolygon.paddingLeft ?? 0), y - dotPolygon.yOffset];
  return html`
    <g class="quorv-dot-bubble" text-anchor="middle">
      <polygon class="quorv-dot-label-polygon" points="${dotPolygon.points}" transform="translate(${tip.join()})"/>
      <rect class="quorv-dot-label" x="${x}" y="${y - dotRect.yOffset}" height="${dotRect.height}" rx="${dotRect.dot_label_radius}"/>
      <text class="quorv-dot-label-text" x="${x}" y="${baseline}">${drawnLabel(label)}</text>
      <text class="quorv-dot-label2-text" x="${x}" y="${baseline + dotText.lineHeight}">${label2}</text>
    </g>`;
}

interface DrawingOptions extends BubbleOptions {
  svgWidth: number;
  line_left: number;
}

/** Makes a bubble as wide as its texts. Near an edge of the drawing it is moved to the side, but its tip is not. */
export function fitBubble(
  drawing: SVGGElement,
  { svgWidth: defaultWidth, line_left, dotRect, dotText }: DrawingOptions,
) {
  const box = drawing.querySelector(".quorv-dot-label");
  const texts = [...drawing.querySelectorAll<SVGTextElement>(".quorv-dot-bubble text")];
  if (!box) return;
  const svgWidth = drawing.ownerSVGElement?.viewBox.baseVal.width ?? defaultWidth;
  const left = (line_left * svgWidth) / defaultWidth;
  const widest = Math.max(...texts.map((text) => text.getComputedTextLength()));
  const width = Math.min(widest + dotText.paddingLeft + dotText.paddingRight, dotRect.maxWidth ?? svgWidth);
  const middle = Number(texts[0]?.getAttribute("x"));
  const start = Math.max(-left, Math.min(middle - width / 2, svgWidth - left - width));
  box.setAttribute("width", String(width));
  box.setAttribute("x", String(start));
  for (const text of texts) text.setAttribute("x", String(start + width / 2));
}
