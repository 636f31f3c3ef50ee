/*
 * Draws the transaction editor as plain markup without any behaviour. The outer box comes first,
 * then two pages with three positions each, and finally the single blocks, which `drawEditor`
 * appends to those positions. Each block gets a frame whose class derives from its id. Other
 * modules find inputs, buttons and pages by these class names and `data-id` values, so a renamed
 * class here silently disconnects its behaviour: `findPart` would then return a detached element.
 */
import { html, type MarkupValue, markup, pictureAddress, type Template } from "#core";

interface Pictures {
  baseUrl?: string;
  defaultAssetDirectory: string;
  defaultAssetExtension: string;
}

/** The data of a block in the editor. Each template uses some of these fields. */
export interface EditorBlock {
  blockId?: string;
  text?: string;
  /**
   * The transaction icon uses this as a complete address, but the icon of the closing page treats
   * it as a picture name to be resolved in the asset folder.
   */
  url?: string;
  /** Buttons, or categories with their pictures. */
  options?: { id: string; text: string; category?: string; icon?: string }[];
  selectedCategory?: { icon?: unknown; categoryDescription?: unknown };
  remoteAssetsConfig: Pictures;
}

/**
 * `className` must end with a space, because `quorv-image` follows directly. That class is also
 * how `drawEditor` finds the pictures to watch.
 */
const picture = (
  className: string,
  name: unknown,
  { baseUrl, defaultAssetDirectory: assetDirectory, defaultAssetExtension: assetExtension }: Pictures,
) => {
  // A missing name becomes an empty string, so that the address never contains "undefined" or
  // "null".
  const address = pictureAddress({ baseUrl, assetDirectory, assetExtension }, String(name ?? ""));
  return html`<img class="${className}quorv-image quorv-asset-loading" src="${address}" alt="">`;
};

const content = (inside: MarkupValue) => html`<div class="pstory-block-content">${inside}</div>`;

/**
 * Unlike the focusable texts, this can't take the focus. The text of `modal-title` also becomes
 * the label of the tag input.
 */
const title = ({ text }: EditorBlock) =>
  html`<div class="pstory-block-content" role="text">${markup(text)}</div>`;

/** A text that can be reached with the keyboard. */
const focusableText = (name: string) => (block: EditorBlock) =>
  html`<div class="pstory-block-content ${name} accessibility-read" tabindex="0" role="text">${markup(block.text)}</div>`;

/**
 * This is a `div`, so its state lives in the class `quorv-checked`, and `value` is a mere
 * attribute from which the spoken label is built. The visible text is hidden from screen readers
 * to avoid reading it twice. `state` goes on both elements and needs a leading space. The tag's
 * checkbox is hidden this way because its block also holds the character counter, which must stay
 * visible. For categories the whole frame is hidden instead.
 */
const checkbox = (kind: "category" | "tag", text: string | undefined, state = "") => html`
  <div type="checkbox" class="quorv-checkbox pstory-apply-all-${kind}-checkbox accessibility-read${state}" tabindex="0" role="button" value="${text}"></div>
  <div class="pstory-apply-all-${kind}-text${state}" aria-hidden="true">${markup(text)}</div>`;

/**
 * The element id of an entry is its `category`, not its `id`: `prepareEntries` compares it with
 * the transaction's category and saves it as the new value. Without a selected category the button
 * is still drawn, with an empty `data-id` and no name.
 */
const categories = ({ selectedCategory = {}, options = [], remoteAssetsConfig }: EditorBlock) => html`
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
              <div id="${category}" class="quorv-category-container quorv-${category}" role="button" value="${text}" aria-hidden="true">
                ${picture("quorv-category-icon ", icon, remoteAssetsConfig)}
                <div class="quorv-category-name" aria-hidden="true">${markup(text)}</div>
              </div>`,
          )}
        </div>
      </div>
    </div>
  </div>`;

/**
 * `kind` equals the name of the page, since `drawEditor` looks for `.quorv-main-button` and
 * `.quorv-warning-button` to number the buttons for screen readers. The id is used twice:
 * `updateButton` gives the class `quorv-updateButton`, by which the button is disabled, and the
 * `data-id` that decides what a press does.
 */
const buttons =
  (kind: "main" | "warning") =>
  ({ options = [] }: EditorBlock) =>
    content(
      options.map(
        ({ id, text }) => html`
          <a class="quorv-modal-button quorv-${kind}-button accessibility-read quorv-${id}" tabindex="0" data-id="${id}" role="button">${markup(text)}</a>`,
      ),
    );

/** The content of the blocks, by their ids. All of them have the same frame. */
const blocks: Record<string, (block: EditorBlock) => MarkupValue> = {
  "categorization-title": title,
  "modal-title": title,
  ...Object.fromEntries(
    [
      "category-update-text",
      "close-page-text",
      "close-page-title-text",
      "tag-update-text",
      "transaction-name",
    ].map((name) => [name, focusableText(name)]),
  ),
  "approval-text-future": () => "",
  "approval-text-updated": () => "",
  // It is read aloud when it comes into view.
  "text-validation": ({ text }) =>
    html`<div class="pstory-block-content" aria-live="polite"><div class="quorv-text-validation" role="text">${markup(text)}</div></div>`,

  "transaction-icon": ({ url }) =>
    html`<img class="pstory-block-content quorv-transaction-image" src="${url}" alt="">`,
  "close-page-icon": ({ url, remoteAssetsConfig }) =>
    picture("pstory-block-content ", url, remoteAssetsConfig),

  "categories-list": (block) => content(categories(block)),
  "apply-all-category-checkbox": ({ text }) => content(checkbox("category", text)),
  "tag-user-input": ({ text }) =>
    content(html`
      <div class="quorv-col quorv-input-col">
        <input class="quorv-tag-user-input accessibility-read" tabindex="0" type="text" placeholder="${text}">
      </div>
      <div class="quorv-col quorv-button-col"><div class="quorv-tag-edit-button" tabindex="0" role="button"></div></div>`),
  "apply-all-tag-checkbox": ({ text }) =>
    content(html`
      <div class="quorv-col">${checkbox("tag", text, " quorv-hide")}</div>
      <div class="quorv-col quorv-counter-col">
        <div class="quorv-tag-character-counter accessibility-read" tabindex="0" role="textbox"></div>
      </div>`),

  "modal-buttons": buttons("main"),
  "close-page-buttons": buttons("warning"),
};

/** The classes of frames, if they differ from the id of the template. */
const frameClasses: Readonly<Record<string, string | undefined>> = {
  "apply-all-category-checkbox": "apply-all-category-checkbox quorv-hide",
  "modal-buttons": "transaction-modal-buttons",
  "close-page-buttons": "warning-modal-buttons",
};

/**
 * Blocks are placed with a child selector such as `.pstory-main-block-container >
 * .pstory-block-middle-container`, so the positions must stay direct children of the page. `state`
 * marks the page shown first, and `showPage` later moves that class to the other one.
 */
const section = (kind: string, state = "") => html`
  <div class="pstory-${kind}-block-container${state}">
    ${["top", "middle", "bottom"].map((position) => html`<div class="pstory-block-${position}-container"></div>`)}
  </div>`;

/**
 * The markup of the editor and of its blocks, by id. The story defines the blocks of the editor and their positions.
 */
export const editorTemplates: Record<string, Template> = {
  "pstory-block-modal": () => html`<div class="pstory-block-modal"></div>`,
  "pstory-block-transaction-modal": () => html`
    <div class="pstory-block-transaction-modal">${section("main", " quorv-sub-modal-show")}${section("warning")}</div>`,
  ...Object.fromEntries(
    Object.entries(blocks).map(([id, draw]) => [
      `pstory-block-${id}`,
      (block: EditorBlock) => html`
        <div class="pstory-block-${frameClasses[id] ?? id}"><div class="pstory-block-container">${draw(block)}</div></div>`,
    ]),
  ),
};
