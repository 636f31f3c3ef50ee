/*
 * Turns the data of stories and dialogs into HTML shells and registers them by id when the module
 * loads. The shells for frames and dialogs leave their innermost content element empty, while the
 * title template draws its text at once. Dialogs have two ids, one without buttons and one with a
 * row of them; both give the element the same `pdlg-` id prefix and the same content slot.
 */
import { html, markup, registerTemplates, when } from "#core";

interface FrameContext {
  storyId?: string;
  langClass: string;
  directionClass: string;
  cssClass?: string;
  class: string;
}

interface DialogContext {
  id: string;
  class?: string;
  backgroundImage?: string;
}

interface DialogButton {
  diaogBtn: string;
  actionBtn: "continue" | "close" | "prev";
  showBtn: boolean;
}

const frame = (story: FrameContext) => html`
  <div class="pstory-frame story-${story.class} ${story.langClass} quorv-${story.directionClass} ${story.cssClass}"
    data-id="pstory-frame_${story.storyId}"><div class="pstory-container ${story.class}"></div></div>`;

const dialog = (dialog: DialogContext) => html`
  <div class="pstory-dialog-frame ${dialog.class} ${dialog.backgroundImage}" id="pdlg-${dialog.id}">
    <div class="pstory-dialog-container"><div class="pstory-dialog-content"></div></div>
  </div>`;

/**
 * `btn` must be an array, since its length and entries are read without a check.
 * `data-numOfDialogBtn` counts hidden buttons too: three entries, one with `showBtn` false, give 3
 * although two are drawn.
 */
const dialogWithButtons = (dialog: DialogContext & { btn: DialogButton[] }) => html`
  <div class="pstory-dialog-frame quorv-dialog-actions-btn ${dialog.class} ${dialog.backgroundImage}" id="pdlg-${dialog.id}">
    <div class="pstory-dialog-container">
      <div class="pstory-dialog-content"></div>
      <div class="pstory-dialog-buttons" data-numOfDialogBtn="${dialog.btn.length}">
        ${dialog.btn.map((button) =>
          when(
            button.showBtn,
            () =>
              html`<div class="pstory-dialog-btn" role="button" tabindex="0" data-action="${button.actionBtn}">${button.diaogBtn}</div>`,
          ),
        )}
      </div>
    </div>
  </div>`;

/**
 * The title passes through `markup` first, unlike the values of the other templates here, which go
 * straight to `html`.
 */
const titleInsideStory = ({ title }: { title: string }) => html`
  <div class="pstory-title-outer-wrapper">
    <div class="pstory-fixed pstory-title-wrapper">
      <div class="pstory-title"><div class="pstory-title-text pstory-title-inside-story">${markup(title)}</div></div>
    </div>
  </div>`;

const templates = {
  "pstory-frame": frame,
  "tmpl-pstory-dialog": dialog,
  "tmpl-pstory-dialog-continue-btn": dialogWithButtons,
  "tmpl-pstory-title-inside-story": titleInsideStory,
};

registerTemplates(templates, { btn: [] });
