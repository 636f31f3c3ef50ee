import { html } from "#core";

/** The name that screen readers read wherever the customer touches the chart. */
export const chartTitle = (text: string) =>
  html`<span class="quorv-accessibility-read quorv-chart-title" role="text">${text}</span>`;
