import { arc, type PieArcDatum, pie } from "d3-shape";

/** The inner and the outer radius of a slice. */
export type Ring = [inner: number, outer: number];

export interface RingShape {
  ring: Ring;
  /** The chosen slice may be thicker than the others. */
  chosenRing: Ring;
  /** Between two slices, in radians. */
  gap: number;
  cornerRadius: number;
  /** Half a ring, with slices from left to right. In a full ring the largest slice starts at the top. */
  isArch?: boolean;
}

/**
 * Outlines of the slices around the point 0, 0, in the order of their values. Thin slices are widened, so that they can
 * be tapped.
 */
export function layOutRing(values: readonly number[], shape: RingShape) {
  const sizes = values.map(Math.abs);
  const total = sizes.reduce((sum, size) => sum + size, 0);
  const slices = pie<number>().padAngle(shape.gap);
  if (shape.isArch)
    slices
      .sort(null)
      .startAngle(-Math.PI / 2)
      .endAngle(Math.PI / 2);
  else slices.value((size) => size + 0.05 * total);

  const outline = ([inner, outer]: Ring) =>
    arc<PieArcDatum<number>>().innerRadius(inner).outerRadius(outer).cornerRadius(shape.cornerRadius);
  const [resting, chosen] = [outline(shape.ring), outline(shape.chosenRing)];
  return slices(sizes).map((slice) => ({
    path: resting(slice) ?? "",
    /** Computed only when it is read, since most slices never need it. */
    get chosenPath() {
      return chosen(slice) ?? "";
    },
    /** The middle of the slice, clockwise from the top. */
    angle: (slice.startAngle + slice.endAngle) / 2,
  }));
}
