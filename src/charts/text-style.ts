/** How wide a text is, in any unit. */
export type Measure = (text: string) => number;

/** The size and font of texts in charts, on this screen. */
export interface TextStyle {
  /** The size of names and amounts. It follows the text size of the phone, up to `largestText`. */
  size: number;
  /** That size in drawings with a `viewBox`, in their units. */
  drawnSize: number;
  /** The number of pixels in such a unit: drawings grow with the screen. */
  growth: number;
  /** Measures a text in its bold font, in font sizes. */
  measure: Measure;
}

/** The largest text size in charts. Larger texts would not fit. */
export const largestText = 20;

let canvas: CanvasRenderingContext2D | null | undefined;

/** Measures texts on a canvas, since the browser need not lay out the page for that. */
function measureIn(fontFamily: string): Measure {
  canvas ??= document.createElement("canvas").getContext("2d");
  const widths = new Map<string, number>();
  return (text) => {
    let width = widths.get(text);
    if (width === undefined) {
      if (canvas) canvas.font = `700 100px ${fontFamily}`;
      width = canvas ? canvas.measureText(text).width / 100 : 0.65 * text.length;
      widths.set(text, width);
    }
    return width;
  };
}

function readTextStyle(container: Element): TextStyle {
  const style = getComputedStyle(container);
  const read = (property: string) => Number(style.getPropertyValue(property)) || 1;
  const rootSize = Number.parseFloat(getComputedStyle(document.documentElement).fontSize);
  const [size, growth] = [0.8125 * rootSize * read("--quorv-text-step"), read("--quorv-growth")];
  return {
    size: Math.min(largestText, size),
    drawnSize: Math.min(largestText, size / growth),
    growth,
    measure: measureIn(style.fontFamily),
  };
}

/**
 * While a story or an inbox is being drawn, each reading of a style or a width makes the browser lay out the page
 * again. So charts that are drawn together share the values that the first one has read.
 */
let textStyle: TextStyle | undefined;
const widths = new Map<Element, number>();

function clearLater() {
  if (textStyle || widths.size > 0) return;
  queueMicrotask(() => {
    textStyle = undefined;
    widths.clear();
  });
}

export function findTextStyle(container: Element) {
  clearLater();
  textStyle ??= readTextStyle(container);
  return textStyle;
}

/** Charts in these parts of a story are narrower than the story. */
const narrowParts =
  ".pstory-hbox-column-frame, .quorv-layout-block-content > *, .quorv-horizontal .pstory-dialog-content > *";

/** The width for a chart in its element. */
export function findWidth(container: Element) {
  clearLater();
  const around = container.closest(`${narrowParts}, .pstory-frame`) ?? container;
  const width = widths.get(around) ?? (container.clientWidth || Number.POSITIVE_INFINITY);
  widths.set(around, width);
  return width;
}
