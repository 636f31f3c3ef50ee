import { html, type Template, when } from "#core";
import type { ShownPie } from "./pie-block";
import { type RingVersion, ringVersions } from "./versions";

const template =
  ({ scope, icon }: RingVersion): Template =>
  ({ isRTLMode }: ShownPie) => {
    const kind = when(scope, (name) => `${name}${isRTLMode ? ` ${name}-rtl` : ""}`);
    const info = html`<div class="pstory-pie-info quorv-accessibility-wrapper"></div>`;
    return html`
      <div class="pstory-block-frame pstory-block-pie-chart ${kind}">
        <div class="pstory-block-container">
          <div class="pstory-block-content">
            <div class="pstory-pie-chart"></div>
            <div class="pstory-pie-data">
              <input type="button" class="pstory-arrow pstory-next-arrow">
              ${icon === "info" ? html`<div class="pstory-pie-info-container">${info}</div>` : info}
              <input type="button" class="pstory-arrow pstory-previous-arrow">
            </div>
          </div>
        </div>
      </div>`;
  };

export const ringTemplates: Record<string, Template> = Object.fromEntries(
  Object.values(ringVersions).map((version) => [`pstory-block-${version.template}`, template(version)]),
);
