/*
 * Turns a row of the version table into the markup around a line chart, with an empty chart
 * element or one that holds only the tooltip's spans.
 */
import { html, when } from "#core";
import { versionTemplates } from "#story";
import type { LineChartLayout } from "./processor";
import { type LineVersion, lineVersions } from "./versions";

function lineChart({ class: className }: LineChartLayout, version: LineVersion) {
  const { frame, tooltip, isTooltipSilent, isFocusable } = version;
  // LC-3 makes the chart itself a tab stop; in the others the content around it takes focus only
  // from a script.
  const [around, chart] = isFocusable ? ["", "0"] : ["-1", ""];
  const tabIndex = (index: string) => when(index, () => html` tabindex="${index}"`);
  const silent = when(isTooltipSilent, () => html` aria-hidden="true"`);
  // The spans keep the version's order, so LC-3 has the month first. Without a tooltip, as in
  // LC-WT-2, this stays undefined.
  const texts = tooltip?.map(
    (part) => html`<span class="quorv-tooltip-text quorv-line-chart-${part}"></span>`,
  );
  return html`
    <div class="pstory-block-frame ${frame} ${className}">
      <div class="pstory-block-container">
        <div class="pstory-block-content"${tabIndex(around)}>
          <div class="pstory-line-chart"${tabIndex(chart)}>
            ${when(texts, () => html`<div class="quorv-fixed-tooltip"${silent}>${texts}</div>`)}
          </div>
        </div>
      </div>
    </div>`;
}

export const lineTemplates = versionTemplates(lineVersions, lineChart);
