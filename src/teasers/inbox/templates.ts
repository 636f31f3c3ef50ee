/*
 * Builds the markup around lists of cards, as templates looked up by name. InsightList draws
 * "inbox-template" and then finds the tab wrapper and the card container by class, so those class
 * names must stay in step with it. The wrapper is drawn only if the filter is exactly true;
 * without it InsightList creates no tabs and shows all insights. The small helpers build the
 * repeated pieces, and a missing list of tabs leaves its place empty.
 */
import { html, type Template, when } from "#core";

interface Tab {
  id: string;
  text: string;
  /** The text as it is read aloud. */
  accText: string;
  count: number;
}

/**
 * A count of zero is shown too: "Unread" with 0 gives "Unread (0)".
 */
export const tabLabel = ({ text, count }: Pick<Tab, "text" | "count">) => `${text} (${count})`;

/**
 * Each tab starts unselected, so the choice has to be marked after drawing. The aria-label takes
 * the place of the visible text for screen readers, so the count is heard only if accText contains
 * it.
 */
const filterTab = (tab: Tab) => html`
  <li role="tab" class="quorv-teaser-filter-tab" data-id="${tab.id}" aria-selected="false" aria-label="${tab.accText}" tabindex="0">${tabLabel(tab)}</li>`;

interface ListTab {
  id: string;
  text: string;
  selected?: boolean;
}

/**
 * The space before the second class name is needed, else both names would run together into one.
 */
const listTab = ({ id, text, selected }: ListTab) => html`
  <input type="button" class="quorv-teaser-filter-tab${when(selected, () => " quorv-selected-tab")}" data-id="${id}" value="${text}">`;

const box = (className: string) => html`<div class="${className}"></div>`;

/** The frames of the lists of cards. */
export const inboxTemplates: Record<string, Template> = {
  "inbox-template": ({ filter }: { filter?: unknown }) => html`
    <div class="quorv-multi-teaser-wrapper">
      ${when(filter === true, () => box("quorv-teaser-filter-wrapper"))}
      ${box("quorv-multi-teaser-template")}
    </div>`,

  "filter-inbox-template": ({ tabs }: { tabs?: Tab[] }) => html`
    <div class="quorv-teaser-filter">
      <ul role="tablist">${tabs?.map(filterTab)}</ul>
      <div class="quorv-filter-selected-tab"></div>
    </div>`,

  // InboxBesideStory looks up the inbox and story elements by these ids. The story element starts
  // empty, because its observer takes a pane without child elements for a closed story. It hides
  // the whole inner container, so the bar with the inbox button disappears along with the story.
  inboxContainer: ({ insightsInboxTitle }: { insightsInboxTitle?: string }) => html`
    <div id="quorvane-inbox-container"></div>
    <div id="quorvane-story-inner-container">
      <div class="quorv-story-inner-top">
        <div class="quorv-story-top-title"></div>
        <div class="quorv-story-top-buttons-wrapper">
          <div class="quorv-story-top-button quorv-story-top-button-inbox">
            <input type="button" id="story-button-inbox" class="quorv-story-top-button-circle">
            <div class="quorv-story-top-button-circle-img"></div>
            <div class="quorv-story-top-button-text">${insightsInboxTitle}</div>
          </div>
        </div>
      </div>
      <div class="quorv-story-inner"><div id="quorvane-story"></div></div>
    </div>`,

  /** A list with a title bar and tabs, for hosts that fill it themselves. */
  "tmpl-quorv-widget-teaser": ({
    texts,
    tabs,
  }: {
    texts?: { insightsTitle?: string };
    tabs?: ListTab[];
  }) => html`
    <div class="quorv-teaser-widget-container">
      <div class="quorv-teaser-header-wrapper">
        <div class="quorv-teaser-header-top"></div>
        <div class="quorv-teaser-header">
          <div class="quorv-teaser-header-close"></div>
          <div class="quorv-teaser-header-title" role="heading" aria-level="1">${texts?.insightsTitle}</div>
        </div>
        <div class="quorv-teaser-filter-tabs">
          ${tabs?.map(listTab)}
          <div class="pstory-tab-animated-border-bottom"></div>
        </div>
      </div>
      <div class="quorv-insights-container">
        <div class="quorv-loading-wrapper"><div class="quorv-loading"></div></div>
      </div>
    </div>`,
};
