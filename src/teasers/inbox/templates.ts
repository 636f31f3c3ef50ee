import { html, type Template, when } from "#core";

interface Tab {
  id: string;
  text: string;
  /** The text as it is read aloud. */
  accText: string;
  count: number;
}

export const tabLabel = ({ text, count }: Pick<Tab, "text" | "count">) => `${text} (${count})`;

const filterTab = (tab: Tab) => html`
  <li role="tab" class="quorv-teaser-filter-tab" data-id="${tab.id}" aria-selected="false" aria-label="${tab.accText}" tabindex="0">${tabLabel(tab)}</li>`;

const place = (className: string) => html`<div class="${className}"></div>`;

/** The frames of the lists in which insights stand as cards. */
export const inboxTemplates: Record<string, Template> = {
  "inbox-template": ({ filter }: { filter?: unknown }) => html`
    <div class="quorv-multi-teaser-wrapper">
      ${when(filter === true, () => place("quorv-teaser-filter-wrapper"))}
      ${place("quorv-multi-teaser-template")}
    </div>`,

  "filter-inbox-template": ({ tabs }: { tabs?: Tab[] }) => html`
    <div class="quorv-teaser-filter">
      <ul role="tablist">${tabs?.map(filterTab)}</ul>
      <div class="quorv-filter-selected-tab"></div>
    </div>`,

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
};
