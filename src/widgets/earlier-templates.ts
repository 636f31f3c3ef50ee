import { html, type Markup, registerTemplates } from "#core";

/** Templates of an earlier feed. The library no longer uses them, but hosts may. */

interface Feed {
  feedByText?: string;
  closeText?: string;
  class?: string;
}

interface Post {
  id: string;
  teaser: { title?: string };
}

const feedContent = (header: Markup, closeText?: string) => html`
  <div class="quorv-header">${header}</div>
  <div class="quorv-main">
    <div class="nano quorv-container"><div class="nano-content quorv-scroll"></div></div>
  </div>
  <div class="quorv-footer"><div class="quorv-footer-button">${closeText}</div></div>`;

registerTemplates({
  "tmpl-quorv-teasers": ({ posts = [] }: { posts?: readonly Post[] }) =>
    html`${posts.map(({ id, teaser }) => html`<div class="quorv-teaser" id="${id}">${teaser.title}</div>`)}`,

  "tmpl-pfeed": ({ feedByText, closeText }: Feed) =>
    html`<div>${feedContent(html`${feedByText} `, closeText)}</div>`,

  "tmpl-pslide": ({ feedByText, closeText, class: className }: Feed) => html`
    <div class="${className}">
      ${feedContent(html`<sup><sup>${feedByText} </sup></sup>`, closeText)}
    </div>`,

  "tmpl-quorv-post": () => html`<div class="quorv-post-frame"><div class="quorv-post-container"></div></div>`,

  "flow-selector-tmpl": (flows: Readonly<Record<string, { name?: string }>>) => html`
    <select id="flow-selector">
      ${Object.entries(flows).map(([id, { name }]) => html`<option value="${id}">${name}</option>`)}
    </select>`,
});
