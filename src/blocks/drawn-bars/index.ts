import { html, type Template } from "#core";
import { type BlockFamily, blockFrame, versionClasses } from "#story";
import { type ColumnChartLayout, ColumnChartProcessor } from "../columns/processor";
import { DrawnBars, type DrawnBarsVersion } from "./drawn-bars";

const versions = {
  SvgBarChartBlock: { template: "bar-chart" },
  SvgBarChartBlockProduct: { template: "bar-chart", hasButtons: true },
  SvgPinGraphChartBlock: { template: "pinGraph-chart" },
  SvgPinGraphChartBlockProduct: { template: "pinGraph-chart" },
} satisfies Record<string, DrawnBarsVersion>;

const template =
  (kind: string, ownClass: (layout: ColumnChartLayout) => string): Template =>
  (layout) =>
    blockFrame(
      kind,
      `${ownClass(layout)} ${layout.class ?? ""}`,
      html`<div class="pstory-block-content"><div class="pstory-${kind}"></div></div>`,
      "pstory-block-container",
    );

export const family: BlockFamily = {
  types: {
    "pin-chart": { processor: ColumnChartProcessor, drawnBy: "SvgPinGraphChartBlock" },
    "new-pin-chart": { processor: ColumnChartProcessor, drawnBy: undefined },
  },
  classes: versionClasses(DrawnBars, versions),
  templates: {
    "pstory-block-bar-chart": template("bar-chart", ({ direction }) => `quorv-${direction}`),
    "pstory-block-spline-chart": template("spline-chart", () => ""),
    "pstory-block-pinGraph-chart": template(
      "pinGraph-chart",
      ({ index }) => `pstory-block-pinGraph-chart_${index ?? ""}`,
    ),
  },
  emptyContext: { direction: "vertical" },
};
