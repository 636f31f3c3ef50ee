import { html, nothing, when } from "#core";
import { layOutRing, type RingShape } from "./ring-geometry";
import { type DrawingSize, drawSvg, labelDrawing } from "./svg-chart";
import { svgLabel } from "./svg-label";

export interface DonutSlice {
  /** Hosts find the slice by it. */
  category: string;
  value: number;
  /** Its colours while it is chosen and while it is not, if they differ from those of the style sheet */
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

export interface DonutOptions extends RingShape, DrawingSize {
  width: number;
  /** How far down the middle of the ring is. */
  middle: number;
  centre: readonly CentreText[];
  /** The length of a line between the texts in the middle */
  centreLine?: number;
  /** How far from the middle the names of the slices are, each at the end of a line from its slice. */
  names?: number;
  /** How far from the middle of a slice's width a tap still reaches it, in pixels. Else it must be on the slice. */
  tapReach?: number;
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
    options: DonutOptions,
    title: string,
    onTap: (slice: number) => void,
  ) {
    this.outlines = layOutRing(
      slices.map(({ value }) => value),
      options,
    );
    this.svg = drawSvg(container, options, this.draw(options), "");
    this.parts = [...this.svg.querySelectorAll<SVGPathElement>(".quorv-arc path")];
    for (const [i, part] of this.parts.entries()) part.style.fill = slices[i]?.restingColor ?? "";
    if (title) labelDrawing(this.svg, title);
    this.svg.parentElement?.addEventListener("click", (event) => {
      const slice = this.findSlice(event, options);
      if (slice >= 0 && slice !== this.chosen) onTap(slice);
    });
  }

  /** The position of the slice that was tapped, or -1. */
  private findSlice(
    { target, clientX, clientY }: MouseEvent,
    { ring: [inner, outer], tapReach = 0 }: DonutOptions,
  ) {
    const slice = this.parts.indexOf(target as SVGPathElement);
    const onScreen = (this.svg.firstElementChild as SVGGElement).getScreenCTM();
    if (slice >= 0 || !onScreen) return slice;
    const { a: scale, e: middleX, f: middleY } = onScreen;
    const [x, y] = [clientX - middleX, clientY - middleY];
    const distance = Math.hypot(x, y);
    const radius = (scale * (inner + outer)) / 2;
    if (Math.abs(distance - radius) > tapReach) return -1;
    const share = radius / distance;
    const beside = document.elementFromPoint(middleX + share * x, middleY + share * y);
    return this.parts.indexOf(beside as SVGPathElement);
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

  private paint(slice: number, isHighlighted: boolean) {
    const part = this.parts[slice];
    const outline = this.outlines[slice];
    if (!part || !outline) return;
    part.setAttribute("d", isHighlighted ? outline.chosenPath : outline.path);
    part.classList.toggle("quorv-selected", isHighlighted);
    const { color, restingColor } = this.slices[slice] ?? {};
    part.style.fill = (isHighlighted ? color : restingColor) ?? "";
    // A wider slice must be drawn above its neighbours.
    const arc = part.parentElement;
    if (isHighlighted && arc) arc.parentElement?.append(arc);
  }

  private draw(options: DonutOptions) {
    const arcs = this.slices.map(
      ({ category }, i) => html`
        <g class="quorv-arc" pstory-id="${category}"><path d="${this.outlines[i]?.path}"/></g>`,
    );
    const lines = options.centre.map(
      ({ className, text, offset, fontSize }) => html`
        <text class="${className}" dy="${offset}"${when(fontSize, (size) => html` font-size="${size}"`)}>${svgLabel(text)}</text>`,
    );
    const half = (options.centreLine ?? 0) / 2;
    const centreLine = when(half, () => html`<line class="quorv-centerLine" x1="${-half}" x2="${half}"/>`);
    const names = this.slices.map(({ category }, i) =>
      drawName(category, this.outlines[i]?.angle ?? 0, options),
    );
    return html`
      <g transform="translate(${options.width / 2},${options.middle})">
        <g class="quorv-arcs">${arcs}</g><g class="quorv-centre">${centreLine}${lines}</g>${names}
      </g>`;
  }
}

function drawName(name: string, angle: number, { ring: [inner, outer], names }: DonutOptions) {
  if (!names) return nothing;
  const [dx, dy] = [Math.sin(angle), -Math.cos(angle)];
  const start = (inner + outer) / 2;
  const side = dx > 0 ? 1 : -1;
  return html`
    <line class="label-line" x1="${dx * start}" y1="${dy * start}" x2="${dx * names}" y2="${dy * names}"/>
    <text class="quorv-pie-label" x="${dx * names + 5 * side}" y="${dy * names}"
      text-anchor="${side > 0 ? "start" : "end"}">${name}</text>`;
}
