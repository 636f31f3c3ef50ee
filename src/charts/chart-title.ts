import { html } from "#core";

/** What a chart is called aloud, wherever on it a finger lies. */
export const chartTitle = (text: string) =>
  html`<span class="quorv-accessibility-read quorv-chart-title" role="text">${text}</span>`;
