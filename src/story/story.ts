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
import { keepPinned, keepPosition } from "./keep-position";
import { quizClasses } from "./quiz-classes";
import { readPresets, type StoryConfig } from "./story-config";
import { makeRoomForTitle, renderTitle } from "./story-title";
import { TemplateController } from "./template-controller";
import { Workflow } from "./workflow";

/** Does a block hold the story back until the customer has answered it? */
const needsAnswer = ({ type, buttonType, class: className }: BlockLayout) =>
  type === "trivia" || type === "quiz" || (buttonType === "button" && className === "quorv-radio-buttons");

/** A block that nobody has answered yet keeps nothing, or a record without a choice. */
const isAnswer = (value: unknown) => Boolean(value) && !(isPlainMap(value) && value.context === null);

/** By these the customer turns to a story. */
const signsOfUse = ["pointerdown", "keydown", "keyup", "focusin", "click"];

const findPrevious = (dialogs: readonly DialogDefinition[], dialogId: string) =>
  dialogs.find(({ next }) => [next ?? []].flat().some(({ target }) => target === dialogId));

const elementsOf = (dialogs: readonly StoryDialog[]) => dialogs.flatMap(({ el }) => el ?? []);

/**
 * An opened story: its dialogs in order, and the choices that decide which of them come next. When something goes wrong
 * on the way, at the first rendering or after a choice, the story widget shows its error screen.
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
  /** The element that the story was started in, its frame, which scrolls, and the container of the dialogs in it. */
  parentEl!: HTMLElement;
  frameEl!: HTMLElement;
  el!: HTMLElement;
  room = { width: 0, height: 0 };
  /** The present run through the dialogs, while the skin may still be drawing them. Only the latest goes on. */
  private flow?: symbol;
  private hasScrolled = false;
  private announcer!: Announcer;
  private readonly life = new AbortController();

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

  /** What the widget that opened the story was started with. */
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
    this.guard(() => {
      this.open();
      this.renderFrame();
      this.presetVariables();
      logUnsetVariables(this.storyDef, this.model);
      if (this.cfg.showTitle) this.renderTitle();
      makeRoomForTitle(parentEl, this.frameEl);
      this.readRoom();
      this.renderDialogs();
      // An editor shows the page of a quiz with its score as customers see it, but nothing below other stories.
      if (!this.storyHasTriviaDlg() && !isInEditor()) this.cfg.onRatingReady?.(this.frameEl);
      this.frameEl.addEventListener("scroll", () => {
        this.hasScrolled = true;
        this.blockSessionManager.handleEvent("scroll");
      });
    });
  }

  /** The story closes: its blocks end, and what comes late does nothing. */
  end() {
    abort(this.life);
    this.blockSessionManager?.end();
  }

  /** Another story on the page may speak another language: from now on this one's texts and formats count. */
  private resume() {
    this.blockSessionManager?.blockProcessorManager.restoreSettings();
  }

  /** Reports a failure to the story widget; what is on the page stays until the widget replaces it. */
  private guard(step: () => void) {
    if (this.life.signal.aborted) return;
    this.resume();
    try {
      step();
    } catch (error) {
      this.flow = undefined;
      const message = error instanceof Error ? error.message : String(error);
      messenger.dispatch(messenger.MSG_SECURITY_ERROR, { message, widget: this.cfg.parent });
      // Last, because in an editor the logger throws.
      logger.error(`The story '${this.getId()}' can't be shown: ${message}`);
    }
  }

  /** Hands the story to its processor, and notes where each dialog is defined. */
  private open() {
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
    this.announcer = new Announcer(this.frameEl, this.life.signal);
    for (const sign of signsOfUse)
      this.frameEl.addEventListener(sign, () => this.resume(), { capture: true });
  }

  private renderTitle() {
    const [title, subtitle] = [this.getTitle(), this.getSubtitle()];
    const inside = this.getTemplate("#tmpl-pstory-title-inside-story")({ title });
    renderTitle(this.parentEl, this.el, { title, subtitle, iconType: this.cfg.iconType, inside });
  }

  private readRoom() {
    const { clientWidth: width, clientHeight: height } =
      this.uxCtrl.getQuorvaneWrapper(this.el) ?? this.parentEl;
    this.room = { width, height };
  }

  /** An action that opened this story may bring choices that were made outside it. */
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
    // A year may come as a number.
    if (!txt || typeof txt === "object") return "";
    return new TextTemplate(String(txt), this, logFailure).process(this.model);
  }

  /** Shows the story from its first dialog on. */
  protected renderDialogs() {
    const [first] = this.storyDef.dialogs;
    if (!first) throw new Error("The story has no dialogs");
    this.showFrom(first);
  }

  /**
   * Goes on from a dialog in which the customer has chosen something: what followed it goes, and what follows it now
   * comes. A choice in a dialog that is just being shown needs nothing of this: the next dialogs are yet to come.
   */
  continueFrom(dlgId: string) {
    const current = this.ctx.getDlg(dlgId);
    if (!current || (this.flow && this.ctx.isLast(current))) return;
    const { onStartHandleEvent } = this.cfg;
    this.guard(() => {
      const startHeight = contentSize(this.el).height;
      const { scrollTop } = this.frameEl;
      if (!this.isFeedback()) onStartHandleEvent?.(startHeight, this.el);
      const former = this.ctx.removeDlgsAfter(current);
      for (const { el, config } of former) {
        el?.remove();
        this.blockSessionManager.endDialog(config);
      }
      this.blockSessionManager.reset();
      this.showFrom(this.findNext(current.config), startHeight, () => {
        const now = elementsOf(this.ctx.getDlgsAfter(current));
        keepPinned(this.el, this.frameEl, scrollTop, now[0]);
        this.announcer.announce(elementsOf(former), now);
      });
    });
  }

  /**
   * Draws the dialogs anew, after something was written into the facts of the story. What the customer chose stays
   * chosen, and the page where it was.
   */
  refresh() {
    if (this.life.signal.aborted) return;
    const returnToPosition = keepPosition(this.el, this.isFeedback() ? this.el : this.frameEl);
    this.guard(() => {
      const first = this.cfg.isSingleDialogMode ? this.ctx.dialogs[0]?.config : this.storyDef.dialogs[0];
      for (const { el, config } of this.ctx.removeDlgsAfter()) {
        el?.remove();
        this.blockSessionManager.stopDialog(config.id);
      }
      this.blockSessionManager.reset();
      this.blockSessionManager.blockProcessorManager.clearValues();
      this.showFrom(first, undefined, returnToPosition);
    });
  }

  private isFeedback() {
    return this.storyDef.class === "quorv-feedback";
  }

  private showFrom(first: DialogDefinition | undefined, startHeight?: number, afterwards?: () => void) {
    this.flow = Symbol("flow");
    const onEnd = () => this.finishFlow(startHeight, afterwards);
    if (this.cfg.isSingleDialogMode) this.showOnly(first, onEnd);
    else this.showAll(first, onEnd);
  }

  /** Shows a dialog and all that follow it. The skin says when each is drawn, and when the next may come. */
  private showAll(definition: DialogDefinition | undefined, onEnd: () => void) {
    if (definition) this.showDialog(definition, () => this.showAll(this.findNext(definition), onEnd));
    else onEnd();
  }

  /** Replaces the present dialog by the next one that is shown, which stays when there is none. */
  private showOnly(definition: DialogDefinition | undefined, onEnd: () => void) {
    if (!definition) {
      this.ctx.dialogs = this.ctx.dialogs.filter(({ el }) => el);
      onEnd();
      return;
    }
    this.showDialog(definition, (dialog) => {
      if (!dialog.el) {
        this.showOnly(this.findNext(definition), onEnd);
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

  private finishFlow(startHeight?: number, afterwards?: () => void) {
    this.flow = undefined;
    if (this.blockSessionManager.isEmpty) throw new Error("No block of it is shown");
    // Lists would be missing, and texts would show their expressions.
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
    // What the story has been scrolled past is pinned again, also when it has just been drawn anew.
    if (this.hasScrolled) this.blockSessionManager.handleEvent("scroll");
  }

  protected showDialog(definition: DialogDefinition, onShown: (dialog: StoryDialog) => void) {
    const { uxCtrl, flow } = this;
    const dialog = new StoryDialog(this, definition);
    this.ctx.pushDlg(dialog);
    const goOn = (step: () => void) => {
      if (this.flow === flow) this.guard(step);
    };
    const draw = () => {
      dialog.render(this.el, this.ctx.getFirstDialogId() === definition.id);
      if (!definition.next && this.storyHasTriviaDlg()) this.offerRating();
      uxCtrl.afterRender(dialog, () => goOn(() => onShown(dialog)));
    };
    uxCtrl.beforeRender(dialog, () => goOn(draw));
  }

  /** A button below a dialog that is shown alone. */
  takeStep(dlgId: string, step: DialogStep) {
    if (step === "continue") this.continueFrom(dlgId);
    else if (step === "close") this.cfg.closeHandler?.();
    else this.guard(() => this.showFrom(findPrevious(this.storyDef.dialogs, dlgId)));
  }

  /** The dialog that follows, if any: a quiz must be answered first, and no dialog is shown twice. */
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

  /** A quiz is rated on the page with its score, all other stories at their end. */
  private offerRating() {
    const page = this.el.querySelector<HTMLElement>(`.${quizClasses.result}`);
    if (page) this.cfg.onRatingReady?.(page);
  }

  handleQueryData(layout: BlockLayout, former: BlockLayout) {
    this.guard(() => {
      this.blockSessionManager.findSlot(former)?.redraw(layout);
      this.blockSessionManager.alignLinks();
    });
  }

  handleQueryFailure(former: BlockLayout, onRetry: () => void) {
    this.guard(() => this.blockSessionManager.findSlot(former)?.showFailure(onRetry));
  }

  addTouchScroll() {
    this.frameEl?.classList.add("pstory-scrolling-touch");
  }

  /** Passes on to each dialog whether it is in view, given the visible part of the container. */
  handleScroll(scrollTop: number, scrollBottom: number) {
    for (const dialog of this.ctx.dialogs) {
      if (!dialog.el) continue;
      const { offsetTop, offsetHeight } = dialog.el;
      dialog.setVisible(offsetTop + offsetHeight > scrollTop && offsetTop < scrollBottom);
    }
  }
}
