import { append, html, type MarkupValue } from "#core";
import { largestText } from "./text-style";

/** Lengths are those of a phone 320 px wide. Style sheets let drawings grow with the screen. */
export interface DrawingSize {
  /** Without it the drawing is as wide as its element, and its content keeps its size. */
  width?: number;
  height: number;
  /** The largest text size that fits into it, if that differs from other charts. */
  maxTextSize?: number;
}

/** Puts a drawing at the end of its element, and returns the group that holds its content. */
export function drawSvg(
  container: Element,
  { width, height, maxTextSize = largestText }: DrawingSize,
  content: MarkupValue,
  className = "quorv-svg-chart-container",
) {
  const size = width ? html`viewBox="0 0 ${width} ${height}"` : html`width="100%" height="${height}"`;
  const svg = append(
    container,
    html`<svg class="quorv-drawing ${className}" ${size} role="presentation" focusable="false"><g>${content}</g></svg>`,
  ) as unknown as SVGSVGElement;
  if (width) {
    svg.style.aspectRatio = `${width} / ${height}`;
    svg.style.setProperty("--quorv-width", `${width}px`);
  }
  svg.style.setProperty("--quorv-max-text-size", `${maxTextSize}px`);
  return svg.firstElementChild as SVGGElement;
}

let titles = 0;

/** Screen readers read a drawing as one text, its title, and skip its content. */
export function labelDrawing(group: Element, text: string) {
  const title = document.createElementNS("http://www.w3.org/2000/svg", "title");
  title.id = `quorv-drawing-${++titles}`;
  title.textContent = text;
  group.before(title);
  group.setAttribute("role", "img");
  group.setAttribute("aria-labelledby", title.id);
  for (const part of group.children) part.setAttribute("aria-hidden", "true");
}

/** The elements that style sheets hide until the block is in view, and the property that shows them. */
const hiddenAtFirst = [
  [".quorv-line", "strokeOpacity"],
  [".quorv-label, .quorv-total-txt, .quorv-total-amount", "opacity"],
] as const;

/**
 * Shows a drawing of a story, animated unless the skin or the project turns animations off. The style sheet reads their
 * times, such as "lineDuration", as variables of the drawing.
 */
export function showDrawing(group: Element, options: object, isAnimated = true) {
  const svg = group.closest<SVGElement>(".quorv-drawing");
  for (const [name, time] of Object.entries(options))
    if (/(Delay|Duration)$/.test(name)) svg?.style.setProperty(`--quorv-${name}`, `${time}ms`);
  svg?.classList.add("quorv-show", ...(isAnimated ? ["quorv-animate"] : []));
  for (const [selector, property] of hiddenAtFirst) {
    for (const part of group.querySelectorAll<SVGElement>(selector)) part.style[property] = "1";
  }
}
