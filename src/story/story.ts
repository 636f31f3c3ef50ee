import {
  abort,
  append,
  contentSize,
  createSkinController,
  deepMerge,
  isInEditor,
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
  type Transition,
  textClass,
} from "#processing";
import { alignLinks } from "./align-links";
import { Announcer } from "./announcer";
import { BlockSession } from "./block-session";
import { holds } from "./condition";
import type { StoryContext, StorySkin } from "./contracts";
import { StoryDialog } from "./dialog";
import type { DialogStep } from "./dialog-buttons";
import { keepPinned, rememberPosition } from "./keep-position";
import { quizClasses } from "./quiz-classes";
import { readPresets, type StoryConfig } from "./story-config";
import { fitBelowTitle, renderTitle } from "./story-title";
import { TemplateController } from "./template-controller";

/** Events that show that the customer uses this story, not another one on the page. */
const interactionEvents = ["pointerdown", "keydown", "keyup", "focusin", "click"];

const drawnElements = (dialogs: readonly StoryDialog[]) => dialogs.flatMap(({ el }) => el ?? []);

/** One pass through the dialogs: at the start, after a choice, or after the facts have changed. */
interface Run {
  /** The height of the story before a choice. */
  startHeight?: number;
  /** Called when the last dialog is drawn. */
  onFinish?: () => void;
  /** Of single dialogs, the previous one that can be shown is wanted. */
  isBack?: boolean;
}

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
  readonly dialogs = new Map<string, DialogDefinition>();
  session!: BlockSession;
  /** `parentEl` is the element in which the story was started, `frameEl` scrolls, and `el` contains the dialogs. */
  parentEl!: HTMLElement;
  frameEl!: HTMLElement;
  el!: HTMLElement;
  size = { width: 0, height: 0 };
  /** Set until the last dialog is drawn. */
  private run?: Run;
  private hasScrolled = false;
  private announcer!: Announcer;
  private readonly activity = new AbortController();

  /** Subclasses of hosts set these and `cfg`. Our own code reads `skin` and `config`. */
  uxCtrl: StorySkin;
  parent: StoryConfig["parent"];

  constructor(public cfg: StoryConfig) {
    super();
    const { config } = this;
    this.parent = config.parent;
    this.storyDef = readStoryDefinition(config.flowDef ?? config.storyDefinition ?? { dialogs: [] });
    this.texts = config.texts ?? config.storyText ?? {};
    this.expressions = config.expressions ?? {};
    this.insight = config.insight;
    this.defaultLang = config.defaultLang || "en";
    this.lang = config.lang || this.defaultLang;
    this.uxCtrl = config.uxCtrl ?? (createSkinController() as SkinController & StorySkin);
  }

  get config() {
    return this.cfg;
  }

  get skin() {
    return this.uxCtrl;
  }

  get reportIds() {
    return this.config.reportIds;
  }

  /** The configuration of the widget that opened the story. */
  get startConfig() {
    return this.parent?.config;
  }

  getId() {
    return this.storyDef.storyId;
  }

  get model() {
    return this.session.model;
  }

  /** The dialogs that are shown, or hidden by their condition. */
  get workflow() {
    return this.session.workflow;
  }

  start(parentEl: HTMLElement) {
    this.parentEl = parentEl;
    this.runSafely(() => {
      this.createSession();
      this.renderFrame();
      this.presetVariables();
      logUnsetVariables(this.storyDef, this.model);
      if (this.config.showTitle) this.renderTitle();
      fitBelowTitle(parentEl, this.frameEl);
      this.measureSize();
      this.renderDialogs();
      // An editor shows the rating in a quiz, but not below other stories.
      if (!this.storyHasTriviaDlg() && !isInEditor()) this.config.onRatingReady?.(this.frameEl);
      this.frameEl.addEventListener("scroll", () => {
        this.hasScrolled = true;
        this.session.handleEvent("scroll");
      });
    });
  }

  /** Closes the story: ends its blocks, and ignores late replies. */
  end() {
    abort(this.activity);
    this.session?.end();
  }

  /**
   * Makes the language and formats of this story the current ones, since other stories on the page may have changed
   * them.
   */
  private resume() {
    this.session?.processor.restoreSettings();
  }

  /** Runs a step. If it fails, the story widget shows its error screen. */
  private runSafely(step: () => void) {
    if (this.activity.signal.aborted) return;
    this.resume();
    try {
      step();
    } catch (error) {
      this.run = undefined;
      const message = error instanceof Error ? error.message : String(error);
      messenger.dispatch(messenger.MSG_SECURITY_ERROR, { message, widget: this.parent });
      // Last, because in an editor the logger throws.
      logger.error(`The story '${this.getId()}' can't be shown: ${message}`);
    }
  }

  /** Creates the processor of the story, and stores its dialogs by id. */
  private createSession() {
    this.skin.registerBlocks();
    const { config, storyDef: story, texts, expressions, insight } = this;
    storySettings.useProjectSettings();
    const facts = config.data ?? config.insightFacts ?? {};
    const options = {
      story,
      texts,
      externalParams: config.params,
      // Corrections of payments are written into the facts, but some apps keep the replies of the server frozen.
      facts: Object.isFrozen(facts) ? deepMerge({}, facts) : facts,
      expressions,
      customizationOptions: { lang: this.lang },
      insightId: insight?.id,
      lateDataListener: this,
    };
    this.session = new BlockSession(this, options);
    for (const dialog of story.dialogs) {
      if (this.dialogs.has(dialog.id)) logger.debug(`duplicate dlg found: ${dialog.id}`);
      else this.dialogs.set(dialog.id, dialog);
    }
  }

  private renderFrame() {
    const { class: className = "" } = this.storyDef;
    const content = this.getTemplate("#pstory-frame")({
      storyId: this.getId(),
      langClass: `pstory-lang-${this.lang}`,
      directionClass: `pstory-direction-${storySettings.isRtl() ? "rtl" : "ltr"}`,
      cssClass: this.config.cssClass,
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
    renderTitle(this.parentEl, this.el, { title, subtitle, iconType: this.config.iconType, markupInStory });
  }

  private measureSize() {
    const { clientWidth: width, clientHeight: height } =
      this.skin.getQuorvaneWrapper(this.el) ?? this.parentEl;
    this.size = { width, height };
  }

  /** Sets the variables for choices that were made before the story was opened. */
  private presetVariables() {
    const { presets = quorvane.config.teaserVariablesPayload } = this.config;
    for (const [name, value] of Object.entries(readPresets(presets))) {
      this.session.processor.setBlockVarValue({ var: name }, value);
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
    const Text = textClass();
    return new Text(String(txt), this, logFailure).process(this.model);
  }

  /** Shows the dialogs from the first one on. */
  protected renderDialogs() {
    const [first] = this.storyDef.dialogs;
    if (!first) throw new Error("The story has no dialogs");
    this.showAll(first);
  }

  /** Replaces the dialogs after a choice by those that follow now. */
  continueFrom(current: StoryDialog) {
    // Some blocks store a first choice while they are drawn. The next dialogs follow anyway.
    if (!current.hadTurn) return;
    this.runSafely(() => {
      const { el, frameEl, session } = this;
      const startHeight = contentSize(el).height;
      const { scrollTop } = frameEl;
      if (!this.isFeedback()) this.config.onStartHandleEvent?.(startHeight, el);
      const removed = session.removeDialogs(current);
      for (const block of removed.flatMap(({ config }) => config.blocks ?? [])) session.resetVariables(block);
      const onFinish = () => {
        const now = drawnElements(this.workflow.getDlgsAfter(current));
        keepPinned(el, frameEl, scrollTop, now[0]);
        this.announcer.announce(drawnElements(removed), now);
      };
      this.showAll(this.findNext(current), { startHeight, onFinish });
    });
  }

  /** Redraws the dialogs after the facts of the story have changed. Choices and scroll position are kept. */
  refresh() {
    if (this.activity.signal.aborted) return;
    const restorePosition = rememberPosition(this.el, this.isFeedback() ? this.el : this.frameEl);
    this.runSafely(() => {
      const shown = this.session.removeDialogs().filter((dialog) => dialog.shouldShow());
      this.model.forgetValues();
      const first = this.config.isSingleDialogMode ? shown.pop()?.config : this.storyDef.dialogs[0];
      this.showAll(first, { onFinish: restorePosition });
    });
  }

  /** Shows the dialogs from the given one on. */
  protected showAll(first: DialogDefinition | undefined, run: Run = {}) {
    this.run = run;
    this.showDialog(first);
  }

  /**
   * Shows a dialog, and then those that follow it. The skin decides when. Its calls are ignored if it calls twice, or
   * after a choice has replaced the dialog.
   */
  private showDialog(definition: DialogDefinition | undefined) {
    if (!definition) {
      this.finishRun();
      return;
    }
    const { skin, session, workflow } = this;
    const dialog = new StoryDialog(this, definition);
    workflow.pushDlg(dialog);
    const whileLast = (step: () => void) => () => {
      if (this.run && workflow.isLast(dialog)) this.runSafely(step);
    };
    const goOn = whileLast(() => this.showNext(dialog));
    const draw = whileLast(() => {
      if (dialog.hadTurn) return;
      dialog.render(this.el, workflow.getFirstDialogId() === definition.id);
      dialog.hadTurn = true;
      if (dialog.el) session.publishLayouts(dialog);
      if (!definition.next && this.storyHasTriviaDlg()) this.startQuizRating();
      skin.afterRender(dialog, goOn);
    });
    skin.beforeRender(dialog, draw);
  }

  /** Called when a dialog is drawn, or hidden by its condition. */
  protected showNext(dialog: StoryDialog) {
    if (dialog.el && this.config.isSingleDialogMode) this.showOnly(dialog);
    else this.showDialog(this.run?.isBack ? this.findPrevious(dialog) : this.findNext(dialog));
  }

  private showOnly(dialog: StoryDialog) {
    this.removeOthers(dialog);
    this.frameEl.scrollTop = 0;
    this.finishRun();
  }

  private removeOthers(dialog: StoryDialog) {
    for (const other of this.workflow.dialogs) if (other !== dialog) other.remove();
    this.workflow.dialogs = [dialog];
  }

  /** The next dialog, if there is one. No dialog is shown twice. */
  private findNext({ isWaiting, config }: StoryDialog) {
    if (isWaiting) return undefined;
    for (const { target, cond } of [config.next ?? []].flat()) {
      if (cond && !holds(cond, this.model)) continue;
      if (this.workflow.hasDlg(target)) return undefined;
      const definition = this.dialogs.get(target);
      if (definition) return definition;
      logger.error(`could not find dialog definition for target: ${target}`);
    }
    return undefined;
  }

  /** The first dialog that leads to this one. On one way back no dialog is reached twice. */
  private findPrevious(dialog: StoryDialog) {
    const leadsHere = ({ target }: Transition) => target === dialog.getShortId();
    const previous = this.storyDef.dialogs.find(({ next }) => [next ?? []].flat().some(leadsHere));
    return previous && !this.workflow.hasDlg(previous.id) ? previous : undefined;
  }

  private finishRun() {
    const { startHeight, onFinish } = this.run ?? {};
    this.run = undefined;
    if (this.session.isEmpty) throw new Error("No block of it is shown");
    // Without this fact, lists would be missing, and texts would show their expressions.
    const { unreadableFact } = this.model;
    if (unreadableFact) throw new Error(`Its fact '${unreadableFact}' can't be read`);
    alignLinks(this.el);
    const { resizeHandler, onEndHandleEvent } = this.config;
    if (startHeight !== undefined && resizeHandler) {
      const { height } = contentSize(this.el);
      if (height !== startHeight) resizeHandler(height, this.el);
    }
    if (!this.isFeedback()) onEndHandleEvent?.(this.el);
    onFinish?.();
    // Pin the blocks again that were scrolled out of view.
    if (this.hasScrolled) this.session.handleEvent("scroll");
  }

  private isFeedback() {
    return this.storyDef.class === "quorv-feedback";
  }

  /** Called for the buttons below a single dialog. */
  onButton(dialog: StoryDialog, step: DialogStep) {
    if (step === "close") {
      this.config.closeHandler?.();
      return;
    }
    // The skin may not have finished with the dialog before it, or has already begun with the next one.
    this.removeOthers(dialog);
    if (step === "continue") this.continueFrom(dialog);
    else this.runSafely(() => this.showAll(this.findPrevious(dialog), { isBack: true }));
  }

  storyHasTriviaDlg() {
    return [...this.dialogs.values()].some(({ triviaDialog }) => Boolean(triviaDialog));
  }

  /** The rating of a quiz is on the page with the score. Other stories have it at their end. */
  private startQuizRating() {
    const page = this.el.querySelector<HTMLElement>(`.${quizClasses.result}`);
    const { parent, insight, lang } = this;
    if (page) parent?.parentCtrl?.startWidget("ratings", { el: page, insight, lang });
  }

  handleQueryData(layout: BlockLayout, former: BlockLayout) {
    this.runSafely(() => {
      this.session.findSlot(former)?.redraw(layout);
      this.announcer.announceSoon();
    });
  }

  handleQueryFailure(former: BlockLayout, onRetry: () => void) {
    this.runSafely(() => {
      this.session.findSlot(former)?.showFailure(onRetry);
      this.announcer.announceSoon();
    });
  }

  addTouchScroll() {
    this.frameEl?.classList.add("pstory-scrolling-touch");
  }

  // For hosts

  get options() {
    return { ...storySettings.configMap, lang: this.lang };
  }

  get ctx() {
    return this.session?.workflow;
  }

  get blockSessionManager() {
    return this.session;
  }

  get dlgCfgMap() {
    return this.dialogs;
  }

  /** Tells each dialog whether it is in view, for the visible part of the container. */
  handleScroll(scrollTop: number, scrollBottom: number) {
    for (const dialog of this.session?.workflow.dialogs ?? []) {
      if (!dialog.el) continue;
      const { offsetTop, offsetHeight } = dialog.el;
      dialog.setVisible(offsetTop + offsetHeight > scrollTop && offsetTop < scrollBottom);
    }
  }
}
