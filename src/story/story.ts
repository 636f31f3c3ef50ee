import {
  abort,
  append,
  contentSize,
  createSkinController,
  isInEditor,
  isPlainMap,
  logger,
  messenger,
  quorvane,
  type SkinController,
  storySettings,
} from "#core";
import {
  type BlockLayout,
  type DialogDefinition,
  type LateDataListener,
  logFailure,
  logUnsetVariables,
  readStoryDefinition,
  type StoryDefinition,
  type StoryTexts,
  TextTemplate,
} from "#processing";
import { Announcer } from "./announcer";
import { BlockSession } from "./block-session";
import { isTrue } from "./condition";
import type { StoryContext, StorySkin } from "./contracts";
import { StoryDialog } from "./dialog";
import type { DialogStep } from "./dialog-buttons";
import { keepPinned, rememberPosition } from "./keep-position";
import { quizClasses } from "./quiz-classes";
import { readPresets, type StoryConfig } from "./story-config";
import { fitBelowTitle, renderTitle } from "./story-title";
import { TemplateController } from "./template-controller";
import { Workflow } from "./workflow";

/** Does the story wait until the customer has answered this block? */
const needsAnswer = ({ type, buttonType, class: className }: BlockLayout) =>
  type === "trivia" || type === "quiz" || (buttonType === "button" && className === "quorv-radio-buttons");

/** Before the answer, the variable of a block is empty, or a map without a choice. */
const isAnswer = (value: unknown) => Boolean(value) && !(isPlainMap(value) && value.context === null);

/** Events that show that the customer uses this story, not another one on the page. */
const interactionEvents = ["pointerdown", "keydown", "keyup", "focusin", "click"];

const findPrevious = (dialogs: readonly DialogDefinition[], dialogId: string) =>
  dialogs.find(({ next }) => [next ?? []].flat().some(({ target }) => target === dialogId));

const elementsOf = (dialogs: readonly StoryDialog[]) => dialogs.flatMap(({ el }) => el ?? []);

/**
 * An opened story: its dialogs, and the choices that decide which dialogs follow. If drawing fails, at the start or
 * after a choice, the story widget shows its error screen.
 */
export class Story extends TemplateController implements StoryContext, LateDataListener {
  readonly storyDef: StoryDefinition;
  readonly texts: StoryTexts;
  readonly expressions: Record<string, string>;
  readonly insight?: { id?: string };
  readonly lang: string;
  readonly defaultLang: string;
  readonly uxCtrl: StorySkin;
  readonly ctx = new Workflow<StoryDialog>();
  readonly dlgCfgMap = new Map<string, DialogDefinition>();
  blockSessionManager!: BlockSession;
  /** `parentEl` is the element in which the story was started, `frameEl` scrolls, and `el` contains the dialogs. */
  parentEl!: HTMLElement;
  frameEl!: HTMLElement;
  el!: HTMLElement;
  size = { width: 0, height: 0 };
  /** Identifies the current run through the dialogs. The skin may draw them later, so an outdated run must stop. */
  private currentRun?: symbol;
  private hasScrolled = false;
  private announcer!: Announcer;
  private readonly activity = new AbortController();

  constructor(readonly cfg: StoryConfig) {
    super();
    this.storyDef = readStoryDefinition(cfg.flowDef ?? cfg.storyDefinition ?? { dialogs: [] });
    this.texts = cfg.texts ?? cfg.storyText ?? {};
    this.expressions = cfg.expressions ?? {};
    this.insight = cfg.insight;
    this.defaultLang = cfg.defaultLang || "en";
    this.lang = cfg.lang || this.defaultLang;
    this.uxCtrl = cfg.uxCtrl ?? (createSkinController() as SkinController & StorySkin);
  }

  get reportIds() {
    return this.cfg.reportIds;
  }

  // Blocks of hosts read the next two.

  get parent() {
    return this.cfg.parent;
  }

  get options() {
    return { ...storySettings.configMap, lang: this.lang };
  }

  /** The configuration of the widget that opened the story. */
  get startConfig() {
    return this.cfg.parent?.config;
  }

  getId() {
    return this.storyDef.storyId;
  }

  get model() {
    return this.blockSessionManager.model;
  }

  start(parentEl: HTMLElement) {
    this.parentEl = parentEl;
    this.runSafely(() => {
      this.createSession();
      this.renderFrame();
      this.presetVariables();
      logUnsetVariables(this.storyDef, this.model);
      if (this.cfg.showTitle) this.renderTitle();
      fitBelowTitle(parentEl, this.frameEl);
      this.measureSize();
      this.renderDialogs();
      // An editor shows the rating in a quiz, but not below other stories.
      if (!this.storyHasTriviaDlg() && !isInEditor()) this.cfg.onRatingReady?.(this.frameEl);
      this.frameEl.addEventListener("scroll", () => {
        this.hasScrolled = true;
        this.blockSessionManager.handleEvent("scroll");
      });
    });
  }

  /** Closes the story: ends its blocks, and ignores late replies. */
  end() {
    abort(this.activity);
    this.blockSessionManager?.end();
  }

  /**
   * Makes the language and formats of this story the current ones, since other stories on the page may have changed
   * them.
   */
  private resume() {
    this.blockSessionManager?.blockProcessorManager.restoreSettings();
  }

  /** Runs a step. If it fails, the story widget shows its error screen. */
  private runSafely(step: () => void) {
    if (this.activity.signal.aborted) return;
    this.resume();
    try {
      step();
    } catch (error) {
      this.currentRun = undefined;
      const message = error instanceof Error ? error.message : String(error);
      messenger.dispatch(messenger.MSG_SECURITY_ERROR, { message, widget: this.cfg.parent });
      // Last, because in an editor the logger throws.
      logger.error(`The story '${this.getId()}' can't be shown: ${message}`);
    }
  }

  /** Creates the processor of the story, and stores its dialogs by id. */
  private createSession() {
    this.uxCtrl.registerBlocks();
    const { cfg, storyDef: story, texts, expressions, insight } = this;
    storySettings.useProjectSettings();
    const options = {
      story,
      texts,
      externalParams: cfg.params,
      facts: cfg.data ?? cfg.insightFacts,
      expressions,
      customizationOptions: { lang: this.lang },
      insightId: insight?.id,
      lateDataListener: this,
    };
    this.blockSessionManager = new BlockSession(this, options, (dlgId) => this.continueFrom(dlgId));
    for (const dialog of story.dialogs) {
      if (this.dlgCfgMap.has(dialog.id)) logger.debug(`duplicate dlg found: ${dialog.id}`);
      else this.dlgCfgMap.set(dialog.id, dialog);
    }
  }

  private renderFrame() {
    const { class: className = "" } = this.storyDef;
    const content = this.getTemplate("#pstory-frame")({
      storyId: this.getId(),
      langClass: `pstory-lang-${this.lang}`,
      directionClass: `pstory-direction-${storySettings.isRtl() ? "rtl" : "ltr"}`,
      cssClass: this.cfg.cssClass,
      class: className === "undefined" ? "" : className,
    });
    this.frameEl = append(this.parentEl, content) as HTMLElement;
    this.el = this.frameEl.firstElementChild as HTMLElement;
    this.announcer = new Announcer(this.frameEl, this.activity.signal);
    for (const sign of interactionEvents)
      this.frameEl.addEventListener(sign, () => this.resume(), { capture: true });
  }

  private renderTitle() {
    const [title, subtitle] = [this.getTitle(), this.getSubtitle()];
    const markupInStory = this.getTemplate("#tmpl-pstory-title-inside-story")({ title });
    renderTitle(this.parentEl, this.el, { title, subtitle, iconType: this.cfg.iconType, markupInStory });
  }

  private measureSize() {
    const { clientWidth: width, clientHeight: height } =
      this.uxCtrl.getQuorvaneWrapper(this.el) ?? this.parentEl;
    this.size = { width, height };
  }

  /** Sets the variables for choices that were made before the story was opened. */
  private presetVariables() {
    const { presets = quorvane.config.teaserVariablesPayload } = this.cfg;
    for (const [name, value] of Object.entries(readPresets(presets))) {
      this.blockSessionManager.blockProcessorManager.setBlockVarValue({ var: name }, value);
    }
  }

  getTitle() {
    return this.getHeading("title");
  }

  getSubtitle() {
    return this.getHeading("subtitle");
  }

  private getHeading(kind: "title" | "subtitle") {
    const byLanguage = this.texts[kind] as Record<string, { txt?: string } | undefined> | undefined;
    const heading = byLanguage?.[this.lang] ?? byLanguage?.[this.defaultLang] ?? this.storyDef[kind];
    const txt: unknown = heading?.txt;
    // A title may be a number, such as a year.
    if (!txt || typeof txt === "object") return "";
    return new TextTemplate(String(txt), this, logFailure).process(this.model);
  }

  /** Shows the dialogs from the first one on. */
  protected renderDialogs() {
    const [first] = this.storyDef.dialogs;
    if (!first) throw new Error("The story has no dialogs");
    this.showFrom(first);
  }

  /**
   * Replaces the dialogs after a choice by those that follow now. If the dialog of the choice is still the last one of
   * the current run, there is nothing to do: the next dialogs are not drawn yet.
   */
  continueFrom(dlgId: string) {
    const current = this.ctx.getDlg(dlgId);
    if (!current || (this.currentRun && this.ctx.isLast(current))) return;
    const { onStartHandleEvent } = this.cfg;
    this.runSafely(() => {
      const startHeight = contentSize(this.el).height;
      const { scrollTop } = this.frameEl;
      if (!this.isFeedback()) onStartHandleEvent?.(startHeight, this.el);
      const removed = this.ctx.removeDlgsAfter(current);
      for (const { el, config } of removed) {
        el?.remove();
        this.blockSessionManager.endDialog(config);
      }
      this.blockSessionManager.reset();
      this.showFrom(this.findNext(current.config), startHeight, () => {
        const now = elementsOf(this.ctx.getDlgsAfter(current));
        keepPinned(this.el, this.frameEl, scrollTop, now[0]);
        this.announcer.announce(elementsOf(removed), now);
      });
    });
  }

  /** Redraws the dialogs after the facts of the story have changed. Choices and scroll position are kept. */
  refresh() {
    if (this.activity.signal.aborted) return;
    const restorePosition = rememberPosition(this.el, this.isFeedback() ? this.el : this.frameEl);
    this.runSafely(() => {
      const first = this.cfg.isSingleDialogMode ? this.ctx.dialogs[0]?.config : this.storyDef.dialogs[0];
      for (const { el, config } of this.ctx.removeDlgsAfter()) {
        el?.remove();
        this.blockSessionManager.stopDialog(config.id);
      }
      this.blockSessionManager.reset();
      this.blockSessionManager.blockProcessorManager.clearValues();
      this.showFrom(first, undefined, restorePosition);
    });
  }

  private isFeedback() {
    return this.storyDef.class === "quorv-feedback";
  }

  private showFrom(first: DialogDefinition | undefined, startHeight?: number, onFinish?: () => void) {
    this.currentRun = Symbol("run");
    const onEnd = () => this.finishRun(startHeight, onFinish);
    if (this.cfg.isSingleDialogMode) this.showSingle(first, onEnd);
    else this.showAll(first, onEnd);
  }

  /** Shows a dialog and all that follow it. The skin decides when each is drawn. */
  private showAll(definition: DialogDefinition | undefined, onEnd: () => void) {
    if (definition) this.showDialog(definition, () => this.showAll(this.findNext(definition), onEnd));
    else onEnd();
  }

  /** Replaces the current dialog by the next one that is shown. If there is none, the current one stays. */
  private showSingle(definition: DialogDefinition | undefined, onEnd: () => void) {
    if (!definition) {
      this.ctx.dialogs = this.ctx.dialogs.filter(({ el }) => el);
      onEnd();
      return;
    }
    this.showDialog(definition, (dialog) => {
      if (!dialog.el) {
        this.showSingle(this.findNext(definition), onEnd);
        return;
      }
      for (const { el, config } of this.ctx.dialogs.filter((other) => other !== dialog)) {
        el?.remove();
        if (config.id !== definition.id) this.blockSessionManager.stopDialog(config.id);
      }
      this.ctx.dialogs = [dialog];
      this.frameEl.scrollTop = 0;
      onEnd();
    });
  }

  private finishRun(startHeight?: number, afterwards?: () => void) {
    this.currentRun = undefined;
    if (this.blockSessionManager.isEmpty) throw new Error("No block of it is shown");
    // Without this fact, lists would be missing, and texts would show their expressions.
    const { unreadableFact } = this.model;
    if (unreadableFact) throw new Error(`Its fact '${unreadableFact}' can't be read`);
    this.blockSessionManager.alignLinks();
    const { resizeHandler, onEndHandleEvent } = this.cfg;
    if (startHeight !== undefined && resizeHandler) {
      const { height } = contentSize(this.el);
      if (height !== startHeight) resizeHandler(height, this.el);
    }
    if (!this.isFeedback()) onEndHandleEvent?.(this.el);
    afterwards?.();
    // Pin the blocks again that were scrolled out of view.
    if (this.hasScrolled) this.blockSessionManager.handleEvent("scroll");
  }

  protected showDialog(definition: DialogDefinition, onShown: (dialog: StoryDialog) => void) {
    const { uxCtrl, currentRun } = this;
    const dialog = new StoryDialog(this, definition);
    this.ctx.pushDlg(dialog);
    const continueRun = (step: () => void) => {
      if (this.currentRun === currentRun) this.runSafely(step);
    };
    const draw = () => {
      dialog.render(this.el, this.ctx.getFirstDialogId() === definition.id);
      if (!definition.next && this.storyHasTriviaDlg()) this.startQuizRating();
      uxCtrl.afterRender(dialog, () => continueRun(() => onShown(dialog)));
    };
    uxCtrl.beforeRender(dialog, () => continueRun(draw));
  }

  /** Called for the buttons below a single dialog. */
  onButton(dlgId: string, step: DialogStep) {
    if (step === "continue") this.continueFrom(dlgId);
    else if (step === "close") this.cfg.closeHandler?.();
    else this.runSafely(() => this.showFrom(findPrevious(this.storyDef.dialogs, dlgId)));
  }

  /** The next dialog, if there is one. A quiz must be answered first, and no dialog is shown twice. */
  findNext({ id, next }: DialogDefinition) {
    const unanswered = this.ctx.getDlg(id)?.el && this.blockSessionManager.findLayout(id, needsAnswer);
    if (!next || (unanswered && !isAnswer(this.model.getVarValue(unanswered.var ?? "")))) return undefined;
    for (const { target, cond } of Array.isArray(next) ? next : [next]) {
      if (cond && !isTrue(cond, this.model)) continue;
      if (this.ctx.hasDlg(target)) return undefined;
      const definition = this.dlgCfgMap.get(target);
      if (definition) return definition;
      logger.error(`could not find dialog definition for target: ${target}`);
    }
    return undefined;
  }

  storyHasTriviaDlg() {
    return [...this.dlgCfgMap.values()].some(({ triviaDialog }) => Boolean(triviaDialog));
  }

  /** The rating of a quiz is on the page with the score. Other stories have it at their end. */
  private startQuizRating() {
    const page = this.el.querySelector<HTMLElement>(`.${quizClasses.result}`);
    const { parent, insight, lang } = this;
    if (page) parent?.parentCtrl?.startWidget("ratings", { el: page, insight, lang });
  }

  handleQueryData(layout: BlockLayout, former: BlockLayout) {
    this.runSafely(() => {
      this.blockSessionManager.findSlot(former)?.redraw(layout);
      this.blockSessionManager.alignLinks();
      this.announcer.announceSoon();
    });
  }

  handleQueryFailure(former: BlockLayout, onRetry: () => void) {
    this.runSafely(() => {
      this.blockSessionManager.findSlot(former)?.showFailure(onRetry);
      this.announcer.announceSoon();
    });
  }

  addTouchScroll() {
    this.frameEl?.classList.add("pstory-scrolling-touch");
  }

  /** Tells each dialog whether it is in view, for the visible part of the container. */
  handleScroll(scrollTop: number, scrollBottom: number) {
    for (const dialog of this.ctx.dialogs) {
      if (!dialog.el) continue;
      const { offsetTop, offsetHeight } = dialog.el;
      dialog.setVisible(offsetTop + offsetHeight > scrollTop && offsetTop < scrollBottom);
    }
  }
}
