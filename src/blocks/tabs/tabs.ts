/*
 * Keeps the drawn tabs in step with the choice. Rendering and selecting both end in showChoice,
 * which reads the choice back from the "quorv-selected" class; on selecting, the inherited handler
 * therefore runs first.
 */
import { clickWithKeys, storySettings } from "#core";
import { OptionsBlock, type PreparedLayout } from "#story";
import type { TabsLayout } from "./processor";

/** A row of tabs with a line under the chosen one. */
export class TabsBlock extends OptionsBlock<TabsLayout & PreparedLayout, { template: string }> {
  override afterRender() {
    this.showChoice();
    this.setThemeClasses();
  }

  protected setThemeClasses() {
    this.addThemeClass("brandColor", "", "tabs-coloring");
  }

  override bindEvents() {
    super.bindEvents();
    if (this.frameEl) clickWithKeys(this.frameEl, ".pstory-tab");
  }

  protected override get arrowStops() {
    return this.optionElements;
  }

  override onInputSelect(event: Event) {
    super.onInputSelect(event);
    this.showChoice();
  }

  private showChoice() {
    const { optionElements: tabs } = this;
    const index = tabs.findIndex(({ classList }) => classList.contains("quorv-selected"));
    for (const [i, tab] of tabs.entries()) tab.ariaSelected = String(i === index);
    const row = tabs[0]?.closest<HTMLElement>(".quorv-header-container");
    row?.style.setProperty("--quorv-count", String(tabs.length));
    // With the second of three tabs chosen, the count is 3 and the index 1, or -1 in right-to-left
    // stories.
    row?.style.setProperty("--quorv-index", String(storySettings.isRtl() ? -index : index));
    // findIndex gives -1 if no tab is chosen, which is no place for the line.
    for (const line of this.find(".pstory-tab-animated-border-bottom")) line.hidden = index < 0;
  }

  override getReportValue(tab: HTMLElement) {
    // Only a missing attribute falls back to the trimmed text; an empty value is reported as it
    // is.
    return `Tab ${tab.getAttribute("value") ?? tab.textContent?.trim()}`;
  }
}
