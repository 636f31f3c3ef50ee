import { append, readOwn } from "#core";
import type { DialogDefinition, StoryTexts } from "#processing";
import type { BlockSession } from "./block-session";
import { isTrue } from "./condition";
import type { StoryContext } from "./contracts";
import { bindDialogButtons, type DialogStep, getDialogButtons } from "./dialog-buttons";

/** What a dialog needs of its story. */
interface DialogStory extends StoryContext {
  readonly texts: StoryTexts;
  readonly defaultLang: string;
  readonly blockSessionManager: BlockSession;
  readonly cfg: { isSingleDialogMode?: boolean; dlgClickHandler?: (content: HTMLElement) => void };
  getId(): string | undefined;
  /** Called with the button that the customer has pressed below a dialog that is shown alone. */
  takeStep(dlgId: string, step: DialogStep): void;
}

/** One dialog of a story on the page: a frame that holds its blocks. Its blocks start with it, before it is shown. */
export class StoryDialog {
  readonly id: string;
  el?: HTMLElement;
  isFirstDialog = false;
  private visible = false;
  private isShown?: boolean;

  constructor(
    readonly story: DialogStory,
    readonly config: DialogDefinition,
  ) {
    this.id = `${story.getId()}_${config.id}`;
    story.blockSessionManager.startDialog(config);
  }

  getId() {
    return this.id;
  }

  getShortId() {
    return this.config.id;
  }

  /** A text of the dialog in the story's language, else in its default language, else as the dialog itself has it. */
  getText(textId: string) {
    const { texts, lang, defaultLang } = this.story;
    const byLanguage = readOwn(texts, this.config.id);
    const [own, usual] = [lang, defaultLang].map((code) => readOwn(readOwn(byLanguage, code), textId));
    return own || usual || readOwn(this.config.txt, textId);
  }

  /** Decided once: a dialog that is shown stays, whatever the customer chooses in it. */
  shouldShow() {
    const { showIf } = this.config;
    this.isShown ??= typeof showIf !== "string" || !showIf || isTrue(showIf, this.story.model);
    return this.isShown;
  }

  render(container: HTMLElement, isFirstDialog: boolean) {
    this.isFirstDialog = isFirstDialog;
    if (!this.shouldShow()) return;
    const { story, id } = this;
    const { id: shortId, class: className, backgroundImage, next } = this.config;
    const { isSingleDialogMode, dlgClickHandler } = story.cfg;
    const btn = isSingleDialogMode ? getDialogButtons(Boolean(next), isFirstDialog) : undefined;
    const frame = story.getTemplate(btn ? "#tmpl-pstory-dialog-continue-btn" : "#tmpl-pstory-dialog");
    this.el = append(container, frame({ id, class: className, backgroundImage, btn })) ?? undefined;
    const content = this.el?.querySelector<HTMLElement>(".pstory-dialog-content");
    if (!this.el || !content) return;
    story.blockSessionManager.renderBlocks(shortId, content, isFirstDialog);
    if (dlgClickHandler) content.addEventListener("click", () => dlgClickHandler(content));
    if (btn) bindDialogButtons(this.el, (step) => story.takeStep(shortId, step));
  }

  /** Passes on to the blocks whether the dialog is in view. */
  setVisible(visible: boolean) {
    if (visible === this.visible) return;
    this.visible = visible;
    this.story.blockSessionManager.setVisible(this.config.id, visible);
  }
}
