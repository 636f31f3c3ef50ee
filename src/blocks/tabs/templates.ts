/*
 * Builds the row of tabs, one list item per option, with the animated line before the list in the
 * same container. TabsBlock finds the container, the line, the tabs and the chosen one by these
 * class names, so a renamed class has to change there too.
 */
import { html, markup, type Template, when } from "#core";
import type { PreparedLayout } from "#story";
import type { TabsLayout } from "./processor";

type Tabs = TabsLayout & PreparedLayout;

/**
 * The outer call fixes the class of a version and returns the template, so both entries below
 * share one markup.
 */
const tabs =
  (version = ""): Template =>
  ({ id, class: className, options }: Tabs) =>
    html`
    <div id="pstory-block-tabs_${id}" class="pstory-block-frame pstory-block-tabs ${version} ${className}">
      <div class="pstory-block-container">
        <div class="pstory-block-content" tabindex="-1">
          <div class="quorv-header-container">
            <div class="pstory-tab-animated-border-bottom"></div>
            <ul class="quorv-tablist" role="tablist">${options.map(
              ({ id, selected, text }) => html`
                <li class="pstory-tab pstory-button pstory-header-button${when(selected, () => " quorv-selected")}"
                  aria-selected="${Boolean(selected)}" role="tab" tabindex="0" pstory-id="${id}">${markup(text)}</li>`,
            )}</ul>
          </div>
        </div>
      </div>
    </div>`;

export const tabsTemplates = {
  "pstory-block-tabs": tabs(),
  "pstory-block-tb1": tabs("quorv-tb1"),
} satisfies Record<string, Template>;
