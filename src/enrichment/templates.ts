import { html, type MarkupValue, markup, pictureAddress, type Template } from "#core";

interface Pictures {
  baseUrl?: string;
  defaultAssetDirectory: string;
  defaultAssetExtension: string;
}

export interface CategoryOption {
  category: string;
  icon?: string;
  text: string;
}

/** What a block of the editor can hold; which has what is up to its template. */
export interface EditorBlock {
  blockId?: string;
  text?: string;
  url?: string;
  options?: ({ id: string; text: string } & Partial<CategoryOption>)[];
  selectedCategory?: { icon?: unknown; categoryDescription?: unknown };
  remoteAssetsConfig: Pictures;
}

const picture = (
  className: string,
  name: unknown,
  { baseUrl, defaultAssetDirectory: folder, defaultAssetExtension }: Pictures,
) => {
  const address = pictureAddress(`${baseUrl}/${folder}`, String(name ?? ""), defaultAssetExtension);
  return html`<img class="${className}quorv-image quorv-asset-loading" src="${address}" alt="">`;
};

/** The frame that most blocks have. */
const shell = (root: string, content: MarkupValue) => html`
  <div class="${root}"><div class="pstory-block-container">${content}</div></div>`;

const content = (inside: MarkupValue) => html`<div class="pstory-block-content">${inside}</div>`;

/** A text that the keys stop at. */
const readText = (name: string) => (block: EditorBlock) =>
  shell(
    `pstory-block-${name}`,
    html`<div class="pstory-block-content ${name} accessibility-read" tabindex="0" role="text">${markup(block.text)}</div>`,
  );

const title = (name: string) => (block: EditorBlock) =>
  shell(
    `pstory-block-${name}`,
    html`<div class="pstory-block-content" role="text">${markup(block.text)}</div>`,
  );

const checkbox = (kind: "category" | "tag", text: string | undefined, state = "") => html`
  <div type="checkbox" class="quorv-checkbox pstory-apply-all-${kind}-checkbox accessibility-read${state}" tabindex="0" role="button" value="${text}"></div>
  <div class="pstory-apply-all-${kind}-text${state}" aria-hidden="true">${markup(text)}</div>`;

const tagInput = ({ text }: EditorBlock) =>
  shell(
    "pstory-block-tag-user-input",
    content(html`
      <div class="quorv-col quorv-input-col">
        <input class="quorv-tag-user-input accessibility-read" tabindex="0" type="text" placeholder="${text}">
      </div>
      <div class="quorv-col quorv-button-col"><div class="quorv-tag-edit-button" tabindex="0" role="button"></div></div>`),
  );

const categories = ({ selectedCategory = {}, options = [], remoteAssetsConfig }: EditorBlock) =>
  shell(
    "pstory-block-categories-list",
    content(html`
      <div class="pstory-categories-list-wrapper">
        <div class="pstory-categories-list-container">
          <div class="quorv-categories-select-button-container accessibility-read" tabindex="0" role="button" data-id="${String(selectedCategory.icon ?? "")}">
            <div class="quorv-col">
              ${picture("quorv-drop-down-category-icon ", selectedCategory.icon, remoteAssetsConfig)}
              <div class="quorv-drop-down-category-name">${markup(selectedCategory.categoryDescription)}</div>
            </div>
            <div class="quorv-col quorv-button-col"><div class="quorv-drop-down-button"></div></div>
          </div>
          <div class="pstory-categories-list">
            <div class="pstory-categories-container">
              ${options.map(
                ({ category, icon, text }) => html`
                  <div id="${category}" class="quorv-category-container quorv-${category}" role="text" value="${text}" aria-hidden="true">
                    ${picture("quorv-category-icon ", icon, remoteAssetsConfig)}
                    <div class="quorv-category-name" aria-hidden="true">${markup(text)}</div>
                  </div>`,
              )}
            </div>
          </div>
        </div>
      </div>`),
  );

const buttons = (kind: "main" | "warning", root: string) => (block: EditorBlock) =>
  shell(
    root,
    content(
      block.options?.map(
        ({ id, text }) => html`
          <a class="quorv-modal-button quorv-${kind}-button accessibility-read quorv-${id}" tabindex="0" data-id="${id}" role="button">${markup(text)}</a>`,
      ),
    ),
  );

const section = (kind: string, state = "") => html`
  <div class="pstory-${kind}-block-container${state}">
    <div class="pstory-block-top-container"></div>
    <div class="pstory-block-middle-container"></div>
    <div class="pstory-block-bottom-container"></div>
  </div>`;

const confirmation = ({ text }: EditorBlock) => html`
  <div class="pstory-block-confirmation-msg-container">
    <div class="pstory-block-confirmation-msg-txt">${markup(text)}</div>
    <div class="pstory-block-confirmation-msg-close"></div>
  </div>`;

/** The markup of the editor and of its blocks, by id. Which blocks it has, and where, comes with the story. */
export const editorTemplates: Record<string, Template> = {
  "pstory-block-modal": () => html`<div class="pstory-block-modal"></div>`,
  "pstory-block-transaction-modal": () => html`
    <div class="pstory-block-transaction-modal">${section("main", " quorv-sub-modal-show")}${section("warning")}</div>`,

  ...Object.fromEntries(
    [
      "category-update-text",
      "close-page-text",
      "close-page-title-text",
      "tag-update-text",
      "transaction-name",
    ].map((name) => [`pstory-block-${name}`, readText(name)]),
  ),
  "pstory-block-categorization-title": title("categorization-title"),
  "pstory-block-modal-title": title("modal-title"),
  "pstory-block-approval-text-future": () => shell("pstory-block-approval-text-future", ""),
  "pstory-block-approval-text-updated": () => shell("pstory-block-approval-text-updated", ""),
  "pstory-block-text-validation": ({ text }: EditorBlock) =>
    shell(
      "pstory-block-text-validation",
      // It is read aloud when it comes into view.
      html`<div class="pstory-block-content" aria-live="polite"><div class="quorv-text-validation" role="text">${markup(text)}</div></div>`,
    ),

  "pstory-block-transaction-icon": ({ url }: EditorBlock) =>
    shell(
      "pstory-block-transaction-icon",
      html`<img class="pstory-block-content quorv-transaction-image" src="${url}" alt="">`,
    ),
  "pstory-block-close-page-icon": ({ url, remoteAssetsConfig }: EditorBlock) =>
    shell("pstory-block-close-page-icon", picture("pstory-block-content ", url, remoteAssetsConfig)),

  "pstory-block-categories-list": categories,
  "pstory-block-apply-all-category-checkbox": ({ text }: EditorBlock) =>
    shell("pstory-block-apply-all-category-checkbox quorv-hide", content(checkbox("category", text))),
  "pstory-block-tag-user-input": tagInput,
  "pstory-block-apply-all-tag-checkbox": ({ text }: EditorBlock) =>
    shell(
      "pstory-block-apply-all-tag-checkbox",
      content(html`
        <div class="quorv-col">${checkbox("tag", text, " quorv-hide")}</div>
        <div class="quorv-col quorv-counter-col">
          <div class="quorv-tag-character-counter accessibility-read" tabindex="0" role="textbox"></div>
        </div>`),
    ),

  "pstory-block-modal-buttons": buttons("main", "pstory-block-transaction-modal-buttons"),
  "pstory-block-close-page-buttons": buttons("warning", "pstory-block-warning-modal-buttons"),
  "pstory-block-confirmation-text": confirmation,
};
