/*
 * Builds the empty frames for charts; the inner element has the class pstory- plus the kind, by
 * which SvgBars finds the place to draw in.
 */
import { html, type Template } from "#core";
import { contentFrame } from "#story";
import type { ColumnChartLayout } from "../columns/processor";

const template =
  (kind: string, ownClass: (layout: ColumnChartLayout) => string): Template =>
  (layout) =>
    contentFrame(kind, `${ownClass(layout)} ${layout.class ?? ""}`, html`<div class="pstory-${kind}"></div>`);

/**
 * A pin chart without an index gets a class that ends in the underscore.
 */
export const svgBarsTemplates = {
  "pstory-block-bar-chart": template("bar-chart", ({ direction }) => `quorv-${direction}`),
  "pstory-block-spline-chart": template("spline-chart", () => ""),
  "pstory-block-pinGraph-chart": template(
    "pinGraph-chart",
    ({ index }) => `pstory-block-pinGraph-chart_${index ?? ""}`,
  ),
} satisfies Record<string, Template>;
