import { html, nothing, when } from "#core";
import { drawnLabel } from "./drawn-label";
import { layOutRing, type RingShape } from "./ring-geometry";
import { type DrawingSize, drawSvg, speakDrawing } from "./svg-chart";

export interface DonutSlice {
  /** Hosts use it to find the slice. */
  category: string;
  value: number;
  /** Its colours while it is chosen and while it is not, where they differ from the style sheet's */
  color?: string;
  restingColor?: string;
}

/** A line of text in the middle of the ring. */
export interface CentreText {
  className: string;
  /** Markup, since amounts are markup. */
  text: string;
  /** From the middle of the ring down to the line, as a length in SVG, such as "0.9em". */
  offset: number | string;
  /** If the style sheet does not set it */
  fontSize?: string;
}

export interface DonutLook extends RingShape, DrawingSize {
  width: number;
  /** How far down the middle of the ring is. */
  middle: number;
  centre: readonly CentreText[];
  /** The length of a line between the texts in the middle */
  centreLine?: number;
  /** How far from the middle the names of the slices are, each at the end of a line from its slice. */
  names?: number;
}

/** A ring of slices, one of which can be chosen. */
export class Donut {
  /** Unset until the story or the customer chooses a slice. */
  chosen?: number;
  /** The group that holds the drawing. */
  readonly svg: SVGGElement;
  private readonly outlines: ReturnType<typeof layOutRing>;
  private readonly parts: readonly SVGPathElement[];
  private shown?: number;

  constructor(
    container: Element,
    private readonly slices: readonly DonutSlice[],
    look: DonutLook,
    title: string,
    onTap: (slice: number) => void,
  ) {
    this.outlines = layOutRing(
      slices.map(({ value }) => value),
      look,
    );
    this.svg = drawSvg(container, look, this.draw(look), "");
    this.parts = [...this.svg.querySelectorAll<SVGPathElement>(".quorv-arc path")];
    for (const [i, part] of this.parts.entries()) part.style.fill = slices[i]?.restingColor ?? "";
    if (title) speakDrawing(this.svg, title);
    this.svg.addEventListener("click", ({ target }) => {
      const slice = this.parts.indexOf(target as SVGPathElement);
      if (slice >= 0 && slice !== this.chosen) onTap(slice);
    });
  }

  choose(slice: number) {
    this.chosen = slice;
    this.show(slice);
  }

  /** Highlights a slice. */
  show(slice: number) {
    if (this.shown !== undefined) this.paint(this.shown, false);
    this.shown = slice;
    this.paint(slice, true);
  }

  private paint(slice: number, standsOut: boolean) {
    const part = this.parts[slice];
    const outline = this.outlines[slice];
    if (!part || !outline) return;
    part.setAttribute("d", standsOut ? outline.chosenPath : outline.path);
    part.classList.toggle("quorv-selected", standsOut);
    const { color, restingColor } = this.slices[slice] ?? {};
    part.style.fill = (standsOut ? color : restingColor) ?? "";
    // A wider slice must be drawn above its neighbours.
    const arc = part.parentElement;
    if (standsOut && arc) arc.parentElement?.append(arc);
  }

  private draw(look: DonutLook) {
    const arcs = this.slices.map(
      ({ category }, i) => html`
        <g class="quorv-arc" pstory-id="${category}"><path d="${this.outlines[i]?.path}"/></g>`,
    );
    const lines = look.centre.map(
      ({ className, text, offset, fontSize }) => html`
        <text class="${className}" dy="${offset}"${when(fontSize, (size) => html` font-size="${size}"`)}>${drawnLabel(text)}</text>`,
    );
    const half = (look.centreLine ?? 0) / 2;
    const centreLine = when(half, () => html`<line class="quorv-centerLine" x1="${-half}" x2="${half}"/>`);
    const names = this.slices.map(({ category }, i) =>
      drawName(category, this.outlines[i]?.angle ?? 0, look),
    );
    return html`
      <g transform="translate(${look.width / 2},${look.middle})">
        <g class="quorv-arcs">${arcs}</g><g class="quorv-centre">${centreLine}${lines}</g>${names}
      </g>`;
  }
}

function drawName(name: string, angle: number, { ring: [inner, outer], names }: DonutLook) {
  if (!names) return nothing;
  const [across, down] = [Math.sin(angle), -Math.cos(angle)];
  const start = (inner + outer) / 2;
  const side = across > 0 ? 1 : -1;
  return html`
    <line class="label-line" x1="${across * start}" y1="${down * start}" x2="${across * names}" y2="${down * names}"/>
    <text class="quorv-pie-label" x="${across * names + 5 * side}" y="${down * names}"
      text-anchor="${side > 0 ? "start" : "end"}">${name}</text>`;
}
