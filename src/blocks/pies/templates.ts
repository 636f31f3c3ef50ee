/*
 * Builds the still empty markup of a ring, whose parts PieBlock finds by their classes and fills.
 */
import { html, when } from "#core";
import { contentFrame, versionTemplates } from "#story";
import type { ShownPie } from "./pie-block";
import { type RingVersion, ringVersions } from "./versions";

function ring({ isRTLMode }: ShownPie, { scope, icon }: RingVersion) {
  // PC-3 read from right to left gets "quorv-pie-chart-pc3 quorv-pie-chart-pc3-rtl".
  const kind = when(scope, (name) => `${name}${isRTLMode ? ` ${name}-rtl` : ""}`);
  const info = html`<div class="pstory-pie-info quorv-accessibility-wrapper"></div>`;
  // The next arrow must stay first: PieBlock tells the arrows apart by position, and index 0 steps
  // forward.
  const content = html`
    <div class="pstory-pie-chart"></div>
    <div class="pstory-pie-data">
      <input type="button" class="pstory-arrow pstory-next-arrow">
      ${icon === "info" ? html`<div class="pstory-pie-info-container">${info}</div>` : info}
      <input type="button" class="pstory-arrow pstory-previous-arrow">
    </div>`;
  return contentFrame("pie-chart", kind, content);
}

export const ringTemplates = versionTemplates(ringVersions, ring);
