import { outlineSlice, type Ring, type Slice, type SliceShape } from "./slice-outline";

export interface RingShape extends SliceShape {
  ring: Ring;
  /** The chosen slice may be thicker than the others. */
  chosenRing: Ring;
  /** Half a ring, with slices from left to right. In a full ring the largest slice starts at the top. */
  isArch?: boolean;
}

/** Slices that take less of the ring could hardly be tapped. */
const minShare = 0.02;
/** Many thin slices are widened less: else they would take much of the ring from the others. */
const widenedShare = 0.1;

const sum = (sizes: readonly number[]) => sizes.reduce((total, size) => total + size, 0);

/**
 * The share of the ring that each slice takes: that of its amount, except that thin slices get a little from the others.
 */
function shareRing(values: readonly number[]) {
  const sizes = values.map(Math.abs);
  let [free, rest] = [1, sum(sizes)];
  const thinCount = sizes.filter((size) => size && size < minShare * rest).length;
  const least = Math.min(minShare, widenedShare / thinCount);
  const shares = sizes.map(() => 0);
  for (const [i, size] of [...sizes.entries()].sort(([, one], [, other]) => one - other)) {
    if (!values[i]) continue;
    const share = Math.max(least, (free * size) / rest);
    shares[i] = share;
    free -= share;
    rest -= size;
  }
  return shares;
}

/** Where each slice starts and ends, as angles clockwise from the top. */
function divideRing(sizes: readonly number[], gap: number, isArch = false) {
  const slices = sizes.map((size) => ({ size, startAngle: 0, endAngle: 0 }));
  const range = isArch ? Math.PI : 2 * Math.PI;
  const scale = (range - gap * slices.length) / (sum(sizes) || 1);
  let angle = isArch ? -Math.PI / 2 : 0;
  for (const slice of isArch ? slices : [...slices].sort((one, other) => other.size - one.size)) {
    slice.startAngle = angle;
    angle += slice.size * scale + gap;
    slice.endAngle = angle;
  }
  return slices;
}

/**
 * Outlines of the slices around the point 0, 0, in the order of their values. In a full ring thin slices are widened, so
 * that they can be tapped.
 */
export function layOutRing(values: readonly number[], shape: RingShape) {
  const gap = Math.min(shape.gap, Math.PI / values.length);
  const slices = divideRing(shape.isArch ? values.map(Math.abs) : shareRing(values), gap, shape.isArch);

  const outline = (slice: Slice, ring: Ring) => outlineSlice(slice, ring, { ...shape, gap });
  return slices.map((slice) => ({
    path: outline(slice, shape.ring),
    /** Computed only when it is read, since most slices never need it. */
    get chosenPath() {
      return outline(slice, shape.chosenRing);
    },
    /** The middle of the slice, clockwise from the top. */
    angle: (slice.startAngle + slice.endAngle) / 2,
  }));
}
