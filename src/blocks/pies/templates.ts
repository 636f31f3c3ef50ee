import { html, settings, storySettings, type Template, when } from "#core";
import { type RingVersion, ringVersions } from "./versions";

const template =
  ({ scope, icon }: RingVersion): Template =>
  () => {
    const isMirrored = storySettings.isRtl() && settings.readOr("enablePieRTL", true);
    const kind = when(scope, (name) => `${name}${isMirrored ? ` ${name}-rtl` : ""}`);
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
