/** How wide a text is, in any unit. */
export type Measure = (text: string) => number;

/** How texts in charts look on this screen. */
export interface TextLook {
  /** Of names and amounts. It follows the text size of the phone, up to `largestText`. */
  size: number;
  /** The same in drawings with a `viewBox`, in their units. */
  drawnSize: number;
  /** How many pixels such a unit has: drawings grow with the phone. */
  growth: number;
  /** Measures a text in its bold font, in font sizes. */
  measure: Measure;
}

/** The largest text that has room in a chart, however large other texts are. */
export const largestText = 20;

let pen: CanvasRenderingContext2D | null | undefined;

/** The browser looks into the font alone: the page need not be laid out for it. */
function measureIn(fontFamily: string): Measure {
  pen ??= document.createElement("canvas").getContext("2d");
  const widths = new Map<string, number>();
  return (text) => {
    let width = widths.get(text);
    if (width === undefined) {
      if (pen) pen.font = `700 100px ${fontFamily}`;
      width = pen ? pen.measureText(text).width / 100 : 0.65 * text.length;
      widths.set(text, width);
    }
    return width;
  };
}

function readTextLook(container: Element): TextLook {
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
 * While a story or an inbox is being drawn, each reading of a style or a width makes the browser lay out the page again.
 * So the charts that are drawn in one go share what the first one has read.
 */
let textLook: TextLook | undefined;
const widths = new Map<Element, number>();

function forgetSoon() {
  if (textLook || widths.size > 0) return;
  queueMicrotask(() => {
    textLook = undefined;
    widths.clear();
  });
}

export function findTextLook(container: Element) {
  forgetSoon();
  textLook ??= readTextLook(container);
  return textLook;
}

/** In these parts of a story charts have less than its width. */
const narrowParts =
  ".pstory-hbox-column-frame, .quorv-layout-block-content > *, .quorv-horizontal .pstory-dialog-content > *";

/** The width that a chart has in its element. */
export function findWidth(container: Element) {
  forgetSoon();
  const around = container.closest(`${narrowParts}, .pstory-frame`) ?? container;
  const width = widths.get(around) ?? (container.clientWidth || Number.POSITIVE_INFINITY);
  widths.set(around, width);
  return width;
}
