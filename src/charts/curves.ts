export type Point = [x: number, y: number];

/** Three decimals are exact enough, and keep the markup short. */
const round = (length: number) => Math.round(1000 * length) / 1000;

export const writePoint = ([x, y]: Point) => `${round(x)},${round(y)}`;

/** The control point beside a point, on the way to one of its neighbours. Both are given by their index. */
type FindControl = (index: number, neighbour: number) => Point;

/** How far the soft curve swings out, as a share of the distance between the neighbours of a point. */
const softness = 0.15;

/** At each point this curve runs in parallel to the line between the neighbours of the point. */
const softCurve =
  (points: readonly Point[]): FindControl =>
  (index, neighbour) => {
    const [[x, y], [toX, toY]] = [points[index], points[neighbour]] as [Point, Point];
    const [fromX, fromY] = points[2 * index - neighbour] ?? [toX, toY];
    return [x + softness * (toX - fromX), y + softness * (toY - fromY)];
  };

/** Amounts of the same day are above each other. */
const slopeBetween = ([x, y]: Point, [otherX, otherY]: Point) => (otherY - y) / (otherX - x || 1);

/** Between two points this curve is never higher or lower than both. */
function monotoneCurve(points: readonly Point[]): FindControl {
  const slopeAt = (index: number): number => {
    const [before, point, after] = [points[index - 1], points[index] as Point, points[index + 1]];
    if (!before || !after) {
      const inner = before ? index - 1 : index + 1;
      return (3 * slopeBetween(point, points[inner] as Point) - slopeAt(inner)) / 2;
    }
    const slopes = [slopeBetween(before, point), slopeBetween(point, after)] as const;
    const share = (point[0] - before[0]) / (after[0] - before[0] || 1);
    const mean = slopes[0] * (1 - share) + slopes[1] * share;
    const steepest = Math.min(...slopes.map(Math.abs), Math.abs(mean) / 2);
    return steepest * (Math.sign(slopes[0]) + Math.sign(slopes[1]));
  };
  return (index, neighbour) => {
    const [[x, y], [toX]] = [points[index], points[neighbour]] as [Point, Point];
    const step = (toX - x) / 3;
    return [x + step, y + step * slopeAt(index)];
  };
}

/** A line through the points as an SVG path. Names other than "linear" and "monotone" mean the soft curve. */
export function drawCurve(points: readonly Point[], name?: string) {
  if (points.length === 0) return "";
  // A closed path shows a single point as a dot.
  if (points.length === 1) return `M${points}Z`;
  if (name === "linear" || points.length === 2) return `M${points.join("L")}`;
  const findControl = (name === "monotone" ? monotoneCurve : softCurve)(points);
  const control = (index: number, neighbour: number) => writePoint(findControl(index, neighbour));
  const parts = points.slice(1).map((end, i) => `C${control(i, i + 1)},${control(i + 1, i)},${end}`);
  return `M${points[0]}${parts.join("")}`;
}
