import { html } from "#core";

/** What a chart is called aloud, wherever on it a finger lies. */
export const chartTitle = (text: string) => html`
  <div class="quorv-accessibility-wrapper quorv-chart-title"><span class="quorv-accessibility-read" role="text">${text}</span></div>`;
