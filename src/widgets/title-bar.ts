/*
 * Draws the head of a story, with an optional close button and the title, above the empty element
 * that holds the story, and registers it as a template when the module is loaded.
 */
import { html, markup, registerTemplates, texts, when } from "#core";

interface TitleBar {
  showBackButton: boolean;
  backButtonText: string;
  useExternalBrandColor: boolean;
  title?: string;
}

/**
 * The button shows no text of its own, so a screen reader depends on this label.
 */
const closeButton = (label: string) =>
  html`<input type="button" class="pstory-title-close" aria-label="${label}">`;

/** The title bar, and the element for the story. The story writes its title into the bar. */
const titleBar = ({ showBackButton, backButtonText, useExternalBrandColor, title }: TitleBar) => html`
  <div class="pstory-title-outer-wrapper">
    <div class="pstory-title-wrapper pstory-fixed">
      <div class="pstory-title">
        ${when(showBackButton, () => closeButton(backButtonText))}
        <div role="text" aria-label="${title}, ${texts.getText("accessibilityHeading")}" class="pstory-title-text${when(
          !showBackButton,
          () => " quorv-no-back-button",
        )}${when(useExternalBrandColor, () => " quorv-theme-brandColor-color")}">${markup(title)}</div>
      </div>
    </div>
  </div>
  <div id="story-frame-container"></div>`;

registerTemplates({ "tmpl-pstory-title": titleBar });
