/*
 * Draws a comparison as one row of texts per option, each followed by a wrapper with an empty bar.
 * The wrappers must stay in the order of the options: CompareBlock matches them by position with
 * seriesValues after rendering, and sets their widths then.
 */
import { html, markup, type Template } from "#core";
import { blockFrame } from "#story";
import type { CompareLayout } from "./processor";

const compare = ({ class: className, options }: CompareLayout) =>
  blockFrame(
    "compareBlock",
    className,
    html`
      <div class="pstory-block-content">
        <div class="quorv-compareBlock-wrapper" role="text">${options.map(
          ({ id, label1, label2 }) => html`
            <div class="quorv-compare" role="text">
              <div class="quorv-compare-text quorv-label">${markup(label1)}</div>
              <div class="quorv-compare-text quorv-value">${markup(label2)}</div>
            </div>
            <div id="${id}_wrapper" class="quorv-compare-bar-wrapper">
              <div id="${id}" class="quorv-compare-bar"></div>
            </div>`,
        )}</div>
      </div>`,
  );

export const compareTemplates: Record<string, Template> = { "pstory-block-compare-block": compare };
