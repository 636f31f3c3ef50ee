import { fill, html, markup, when } from "#core";
import { fitNames, middleOf } from "./axis-names";
import { type BubbleOptions, drawBubble } from "./line-bubble";
import { arrangeLine, type LineData, type LinePoint } from "./line-data";
import { layOutLine } from "./line-geometry";
import { drawSvg } from "./svg-chart";
import { findTextStyle, findWidth } from "./text-style";
import { drawValueAxis, layOutValueAxis, type ValueAxisOptions } from "./value-axis";

/** The settings of a skin, a version or a project for a line, under the names that hosts know. */
export interface LineChartOptions extends Partial<BubbleOptions>, ValueAxisOptions {
  svgWidth: number;
  svgHeight: number;
  /** The margins of the drawing, and of the line inside them. */
  line_left: number;
  marginTop: number;
  line_top: number;
  line_width: number;
  lineStyle_interpolate?: string;
  lineStyle_thickness: number;
  xAxis_display?: boolean;
  /** Added up, they give the height at which the lines from the months to the curve begin. */
  xAxis_line_y?: number;
  xAxis_line_height?: number;
  xAxis_text_y?: number;
  /** Amounts beside the line. Without a position of their own they are at the height of the line. */
  yAxis_display?: boolean;
  yAxis_x?: number;
  yAxis_y?: number;
  /** A horizontal line across the chart. It is as wide as the line of the amounts, unless a length is given. */
  horizonalLine_display?: boolean;
  horizonalLine_x?: number;
  horizonalLine_y?: number;
  horizonalLine_length?: number;
  area_display?: boolean;
  displayAsGradient?: boolean;
  gradientDirection?: string;
  gradientColorPalette?: readonly string[];
  dots_radius: number;
  showDotAsImg?: boolean;
  imgSrc?: string;
  dotImgWidth?: number;
  dotImgHeight?: number;
  /** "max", "min", "first" or "last": the point that is marked if the story names no month. */
  highlightBy?: string;
  doAnimations?: boolean;
  /** The amount is in a bubble at its point, not above the line. */
  bubbleTooltipMode?: boolean;
  /** The line takes the brand colour of a host's theme. */
  LineGraphThemeColor?: boolean;
}

let gradients = 0;

const translate = (x: number, y: number) => html`transform="translate(${x},${y})"`;

/**
 * A line with names below it is drawn in the width of its element. Without names the style sheet scales the drawing.
 */
function fitLine(container: Element, options: LineChartOptions): LineChartOptions {
  const { svgWidth, line_left, line_width } = options;
  const share = Math.min(1, findWidth(container) / findTextStyle(container).growth / svgWidth);
  return share === 1
    ? options
    : {
        ...options,
        svgWidth: share * svgWidth,
        line_left: share * line_left,
        line_width: share * line_width,
      };
}

/** Makes the line narrower if the amounts beside it need more space than its margin. */
function makeRoom(options: LineChartOptions, width: number, isMirrored: boolean): LineChartOptions {
  const { svgWidth, line_left, line_width, yAxis_x = 0 } = options;
  const margin = yAxis_x + (isMirrored ? svgWidth - line_left - line_width : line_left);
  const missing = Math.min(Math.max(0, width - margin), line_width / 2);
  return {
    ...options,
    line_left: line_left + (isMirrored ? 0 : missing),
    line_width: line_width - missing,
  };
}

/** Draws a line into its element, and writes the amount and month of the marked point if there are elements for them. */
export function drawLine(container: Element, data: LineData, given: LineChartOptions, isMirrored = false) {
  const fitted = given.xAxis_display ? fitLine(container, given) : given;
  const { points, ticks, marked } = arrangeLine(data, given.highlightBy);
  const valueAxis = given.yAxis_display
    ? layOutValueAxis(points, given, findTextStyle(container))
    : undefined;
  const options = valueAxis ? makeRoom(fitted, valueAxis.width, isMirrored) : fitted;
  const { line_top: top, xAxis_line_y = 0, xAxis_line_height = 0 } = options;
  const bottom = xAxis_line_y + xAxis_line_height;
  const shape = layOutLine(
    points,
    ticks.map(({ value }) => value),
    {
      width: options.line_width,
      height: options.line_height,
      bottom: bottom - top,
      curve: options.lineStyle_interpolate,
      isMirrored,
    },
  );
  const dot = shape.positions[marked];
  const drawMonths = () => {
    const { drawnSize, measure } = findTextStyle(container);
    const axis = {
      positions: shape.ticks.map(({ x }) => options.line_left + x),
      width: options.svgWidth,
      chosen: shape.ticks.findIndex(({ x }) => x === dot?.[0]),
      measure: (text: string) => drawnSize * measure(text),
    };
    const names = fitNames(
      ticks.map(({ label }) => String(label ?? "")),
      axis,
    );
    return shape.ticks.map(({ x }, i) => {
      const kind = x === dot?.[0] ? "quorv-highlighted-text" : "tick";
      return when(names[i], (name) => {
        const middle = Math.round(middleOf(name, i, axis) - options.line_left);
        return html`<text class="${kind}" x="${middle}" dy="0.71em">${name}</text>`;
      });
    });
  };
  const lines = shape.ticks.map((tick) => `M${tick.x},${top + tick.top}V${bottom}`).join("");
  const drawing = html`
    <g ${translate(options.line_left, options.marginTop)}>
      ${when(options.area_display, () => drawArea(shape.area, top, options))}
      ${when(
        options.xAxis_display,
        () => html`
          <g class="quorv-line-x axis tick" text-anchor="middle">
            <path class="quorv-tick-lines" d="${lines}"/><g ${translate(0, options.xAxis_text_y ?? 0)}>${drawMonths()}</g>
          </g>`,
      )}
      ${when(valueAxis, (axis) => {
        const { yAxis_x = 0, yAxis_y, line_width } = options;
        return drawValueAxis(axis, isMirrored ? line_width - yAxis_x : yAxis_x, yAxis_y || top, isMirrored);
      })}
      ${when(options.horizonalLine_display, () => drawHorizontalLine(options))}
      <g ${translate(0, top)}>
        <path class="quorv-line" pathLength="1" stroke-width="${Math.min(4, options.lineStyle_thickness)}" d="${shape.line}"/>
        ${when(dot, (at) => [
          drawDot(at, options),
          when(options.bubbleTooltipMode, () =>
            drawBubble(
              at,
              points[marked],
              options as LineChartOptions & BubbleOptions,
              findTextStyle(container).measure,
            ),
          ),
        ])}
      </g>
    </g>`;
  if (!options.bubbleTooltipMode) showAmount(container, points[marked]);
  return drawSvg(container, { width: options.svgWidth, height: options.svgHeight }, drawing);
}

function drawArea(outline: string, top: number, options: LineChartOptions) {
  const { gradientColorPalette: colors = [], gradientDirection } = options;
  if (!options.displayAsGradient)
    return html`<path class="quorv-line-area" ${translate(0, top)} d="${outline}"/>`;
  const id = `quorv-area-${++gradients}`;
  const [x, y] = gradientDirection === "horizontal" ? [1, 0] : [0, 1];
  return html`
    <linearGradient id="${id}" x2="${x}" y2="${y}">${colors.map(
      (color, i) => html`<stop offset="${i / Math.max(1, colors.length - 1)}" stop-color="${color}"/>`,
    )}</linearGradient>
    <path class="quorv-line-area quorv-gradient-area" fill="url(#${id})" ${translate(0, top)} d="${outline}"/>`;
}

function drawHorizontalLine(options: LineChartOptions) {
  const {
    horizonalLine_x: x = 0,
    horizonalLine_y: y = 0,
    horizonalLine_length = options.line_width,
  } = options;
  return html`<line class="quorv-horizonal-line" x1="${x}" x2="${x + horizonalLine_length}" y1="${y}" y2="${y}"/>`;
}

function drawDot([x, y]: [number, number], options: LineChartOptions) {
  const { dotImgWidth: width = 0, dotImgHeight: height = 0 } = options;
  if (!options.showDotAsImg)
    return html`<circle class="quorv-dot" cx="${x}" cy="${y}" r="${options.dots_radius}"/>`;
  return html`
    <image class="quorv-dot" x="${x - width / 2}" y="${y - height / 2}" width="${width}" height="${height}"
      href="${options.imgSrc}"/>`;
}

/** Shows the texts of the marked point above the line, if it has both. */
function showAmount(container: Element, { label, label2 }: Partial<LinePoint> = {}) {
  const amount = container.querySelector(".quorv-line-chart-amount");
  const month = container.querySelector(".quorv-line-chart-month");
  if (!amount || !month || !label || !label2) return;
  fill(amount, markup(label));
  fill(month, markup(label2));
}
