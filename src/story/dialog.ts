import { append, isPlainMap, type PlainMap, readOwn } from "#core";
import type { BlockLayout, DialogDefinition, StoryProcessor, StoryTexts } from "#processing";
import type { BlockHost } from "./block";
import { BlockList } from "./block-list";
import { holds } from "./condition";
import type { StoryContext } from "./contracts";
import { bindDialogButtons, type DialogStep, getDialogButtons } from "./dialog-buttons";

/** The part of a story that dialogs use. */
interface DialogStory extends StoryContext {
  readonly texts: StoryTexts;
  readonly defaultLang: string;
  readonly session: BlockHost & { readonly processor: StoryProcessor };
  readonly config: { isSingleDialogMode?: boolean; dlgClickHandler?: (content: HTMLElement) => void };
  getId(): string | undefined;
  /** Called when the customer presses a button below a single dialog. */
  onButton(dialog: StoryDialog, step: DialogStep): void;
}

/** Must the customer answer this block before the story goes on? */
const needsAnswer = ({ type, buttonType, class: className }: BlockLayout) =>
  type === "trivia" || type === "quiz" || (buttonType === "button" && className === "quorv-radio-buttons");

/** Before the answer, the variable of a block is empty, or a map without a choice. */
const isAnswer = (value: unknown) => Boolean(value) && !(isPlainMap(value) && value.context === null);

/** One dialog of a story: a frame with its blocks. The constructor creates the blocks, before the dialog is drawn. */
export class StoryDialog {
  readonly id: string;
  readonly list: BlockList;
  el?: HTMLElement;
  isFirstDialog = false;
  /** Has it been drawn, or hidden by its condition? */
  hadTurn = false;
  private isInView = false;
  private meetsCondition?: boolean;
  /** What was chosen before the blocks of this dialog were made. */
  private readonly earlierChoices: PlainMap;

  constructor(
    readonly story: DialogStory,
    readonly config: DialogDefinition,
  ) {
    this.id = `${story.getId()}_${config.id}`;
    this.list = new BlockList(story.session, story);
    const { processor } = story.session;
    this.earlierChoices = { ...processor.getModel().varValues };
    for (const layout of processor.processBlocks(config)) this.list.add(layout);
  }

  getId() {
    return this.id;
  }

  getShortId() {
    return this.config.id;
  }

  /**
   * A text of the dialog in the language of the story, else in its default language, else from the definition of the
   * dialog.
   */
  getText(textId: string) {
    const { texts, lang, defaultLang } = this.story;
    const byLanguage = readOwn(texts, this.config.id);
    const [own, fallback] = [lang, defaultLang].map((code) => readOwn(readOwn(byLanguage, code), textId));
    return own || fallback || readOwn(this.config.txt, textId);
  }

  /** The condition is evaluated only once: a shown dialog stays, whatever the customer chooses in it. */
  shouldShow() {
    const { showIf } = this.config;
    this.meetsCondition ??= typeof showIf !== "string" || !showIf || holds(showIf, this.story.model);
    return this.meetsCondition;
  }

  /** Has the first question on the page still no answer? */
  get isWaiting() {
    const question = this.el && this.list.sources.find(needsAnswer);
    return question !== undefined && !isAnswer(this.story.session.processor.getBlockVarValue(question));
  }

  render(container: HTMLElement, isFirstDialog: boolean) {
    this.isFirstDialog = isFirstDialog;
    const { story, id } = this;
    if (!this.shouldShow()) {
      this.restoreChoices();
      return;
    }
    const { class: className, backgroundImage, next } = this.config;
    const { isSingleDialogMode, dlgClickHandler } = story.config;
    const btn = isSingleDialogMode ? getDialogButtons(Boolean(next), isFirstDialog) : undefined;
    const frame = story.getTemplate(btn ? "#tmpl-pstory-dialog-continue-btn" : "#tmpl-pstory-dialog");
    this.el = append(container, frame({ id, class: className, backgroundImage, btn })) ?? undefined;
    const content = this.el?.querySelector<HTMLElement>(".pstory-dialog-content");
    if (!this.el || !content) return;
    this.renderBlocks(content, isFirstDialog);
    if (dlgClickHandler) content.addEventListener("click", () => dlgClickHandler(content));
    if (btn) bindDialogButtons(this.el, (step) => story.onButton(this, step));
  }

  /**
   * A chart that isn't shown must not replace an earlier choice by what it would mark. Options only bring the amounts of
   * the chosen one up to date.
   */
  private restoreChoices() {
    const { processor } = this.story.session;
    for (const [name, value] of Object.entries(this.earlierChoices)) {
      const isOption = isPlainMap(processor.getBlockVarValue({ var: name }));
      if (value && !isOption) processor.setBlockVarValue({ var: name }, value);
    }
  }

  renderBlocks(el: HTMLElement, isFirstDialog: boolean) {
    const { blocks } = this.list;
    if (isFirstDialog) blocks[0]?.setIsFirstBlock(true);
    // The first group of buttons in a dialog is the main one.
    const [, ...secondary] = blocks.filter((block) => block.layoutInstructions.type === "buttons");
    for (const { layoutInstructions } of secondary) {
      layoutInstructions.class = [layoutInstructions.class, "quorv-secondary"].filter(Boolean).join(" ");
    }
    const isRow = el.closest(".quorv-horizontal");
    if (isRow) el.style.setProperty("--quorv-block-count", String(blocks.length));
    this.list.draw(el);
    if (isRow) el.style.setProperty("--quorv-block-count", String(el.childElementCount));
  }

  /** Tells the blocks whether the dialog is in view. */
  setVisible(isInView: boolean) {
    if (isInView === this.isInView) return;
    this.isInView = isInView;
    this.list.setVisible(isInView);
  }

  /** Takes the dialog off the page. */
  remove() {
    this.el?.remove();
    this.list.end();
  }
}
