import type { BubbleOptions, LineChartOptions } from "#charts";
import type { VersionRow } from "#story";

/** The amount and the month of the marked point, in their order. */
type TooltipPart = "amount" | "month";

/** What differs between the versions of a line. */
export interface LineVersion extends VersionRow {
  /** Its template, without "pstory-block-" */
  template: string;
  /** Classes of the frame besides the one that all blocks have */
  frame: string;
  /** What is shown above the line. If absent, it is in a bubble at the point. */
  tooltip?: readonly TooltipPart[];
  /** Screen readers read only the drawing, not what is above it too. */
  isTooltipSilent?: true;
  /** The chart itself gets the focus, not its frame. */
  isFocusable?: true;
  /** Where it differs from the skin's options */
  options?: Partial<LineChartOptions> & { skinCtrlConfig?: BubbleOptions };
}

const dot = (size: number, circle: string) => {
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}">${circle}</svg>`;
  return {
    showDotAsImg: true,
    imgSrc: `data:image/svg+xml,${encodeURIComponent(drawing)}`,
    dotImgWidth: size,
    dotImgHeight: size,
  };
};

/** Its light edge sets it off from a dark page. */
const navyDot = dot(
  15,
  '<circle cx="7.5" cy="7.5" r="6.2" fill="#2C375F" stroke="white" stroke-width="1.4"/>',
);

const shade = {
  area_display: true,
  displayAsGradient: true,
  gradientDirection: "vertical",
  gradientColorPalette: ["var(--quorv-line)", "var(--quorv-surface)"],
};

const wide = {
  svgHeight: 212,
  marginTop: 23,
  line_left: 26,
  line_top: 55,
  line_width: 238,
  line_height: 55,
  xAxis_line_y: 17,
  xAxis_text_y: 153,
};

/** Every version of the line, by the name of its class in the catalog. */
export const lineVersions: Record<string, LineVersion> = {
  DotsLineChartBlock: {
    template: "line-chart",
    frame: "pstory-block-line-chart",
    tooltip: ["amount", "month"],
  },
  DotsLineChartBlockLC1: {
    code: "LC-1",
    template: "line-chart-lc1",
    frame: "pstory-block-line-chart pstory-block-line-chart-lc1",
    tooltip: ["amount", "month"],
  },
  DotsLineChartBlockLC2: {
    code: "LC-2",
    template: "line-chart-lc2",
    frame: "pstory-block-line-chart pstory-block-line-chart-lc2",
    tooltip: ["amount", "month"],
    isTooltipSilent: true,
    options: { ...wide, ...shade, ...navyDot },
  },
  DotsLineChartBlockLC3: {
    code: "LC-3",
    template: "line-chart-lc3",
    frame: "pstory-block-line-chart-lc3",
    tooltip: ["month", "amount"],
    isTooltipSilent: true,
    isFocusable: true,
    options: {
      svgHeight: 184,
      marginTop: 4,
      line_left: 37,
      line_top: 61,
      line_width: 215,
      line_height: 53,
      xAxis_text_y: 154,
      area_display: true,
      LineGraphThemeColor: true,
      ...dot(13, '<circle cx="6.5" cy="6.5" r="4.4" fill="white" stroke="#2C375F" stroke-width="3"/>'),
    },
  },
  DotsLineChartBlockLCWT2: {
    code: "LC-WT-2",
    template: "line-chart-lc-wt2",
    frame: "pstory-block-line-chart pstory-block-line-chart-lc-wt2",
    options: {
      ...wide,
      ...shade,
      ...navyDot,
      bubbleTooltipMode: true,
      skinCtrlConfig: {
        dotRect: { height: 38, yOffset: 58, dot_label_radius: 4, maxWidth: 240 },
        dotText: { yOffset: 41, lineHeight: 14, paddingLeft: 9, paddingRight: 9 },
        dotPolygon: { yOffset: 31, points: "9,0 20,20 33,0", paddingLeft: 20 },
      },
    },
  },
};
