import { writePoint } from "./curves";

/** The inner and the outer radius of a slice. */
export type Ring = [inner: number, outer: number];

/** As angles clockwise from the top. */
export interface Slice {
  startAngle: number;
  endAngle: number;
}

export interface SliceShape {
  /** Between two slices, in radians. It is equally wide along their sides. */
  gap: number;
  /** Thin slices have smaller corners. */
  cornerRadius: number;
}

const pointAt = (distance: number, angle: number) =>
  writePoint([distance * Math.sin(angle), -distance * Math.cos(angle)]);

/** Continues a path from one point to another. Between equal points there is nothing to draw. */
const drawArc = (from: string, to: string, radius: number, isClockwise = true, isLong = false) =>
  from === to ? "" : `A${writePoint([radius, radius])},0,${Number(isLong)},${Number(isClockwise)},${to}`;

/** Two arcs, since one can't end where it starts. */
function drawCircle(radius: number, isClockwise: boolean) {
  const [top, bottom] = [pointAt(radius, 0), pointAt(radius, Math.PI)];
  const half = drawArc(top, bottom, radius, isClockwise, true);
  return `M${top}${half}${drawArc(bottom, top, radius, isClockwise, true)}`;
}

/** The outline of a slice around the point 0, 0, as an SVG path. */
export function outlineSlice(slice: Slice, [inner, outer]: Ring, { gap, cornerRadius }: SliceShape) {
  const angle = slice.endAngle - slice.startAngle;
  if (angle > 2 * Math.PI - 1e-6) return `${drawCircle(outer, true)}${drawCircle(inner, false)}Z`;
  const sine = Math.sin(Math.min(angle, Math.PI) / 2);

  /** One of the two round edges with its corners: the outer one clockwise, the inner one back. */
  const drawEdge = (radius: number, isOuter: boolean) => {
    const way = isOuter ? 1 : -1;
    const [start, end] = isOuter ? [slice.startAngle, slice.endAngle] : [slice.endAngle, slice.startAngle];
    const halfGap = Math.min(radius, Math.hypot(inner, outer) * Math.sin(gap / 2));
    // On a thin slice the circles of both corners touch each other.
    const largestCorner = radius > halfGap ? (radius * sine - halfGap) / (1 + way * sine) : 0;
    const corner = Math.max(0, Math.min(cornerRadius, (outer - inner) / 2, largestCorner));
    // Where the centre of a corner is: beside the line between two slices, and along it
    const beside = halfGap + corner;
    const along = Math.sqrt(Math.max(0, (radius - way * corner) ** 2 - beside ** 2));
    const turn = (distance: number) => way * Math.min(angle / 2, Math.atan2(distance, along));
    const sideLength = Math.hypot(halfGap, along);
    const [sideStart, arcStart, arcEnd, sideEnd] = [
      pointAt(sideLength, start + turn(halfGap)),
      pointAt(radius, start + turn(beside)),
      pointAt(radius, end - turn(beside)),
      pointAt(sideLength, end - turn(halfGap)),
    ] as const;
    const isLong = angle - 2 * Math.abs(turn(beside)) >= Math.PI;
    const arc = drawArc(arcStart, arcEnd, radius, isOuter, isLong);
    return `${sideStart}${drawArc(sideStart, arcStart, corner)}${arc}${drawArc(arcEnd, sideEnd, corner)}`;
  };
  return `M${drawEdge(outer, true)}L${drawEdge(inner, false)}Z`;
}
