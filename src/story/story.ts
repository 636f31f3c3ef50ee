import {
  append,
  contentSize,
  createSkinController,
  isPlainMap,
  logger,
  messenger,
  type PlainMap,
  quorvane,
  type SkinController,
  settings,
  storySettings,
  texts as uiTexts,
  type WidgetHost,
} from "#core";
import {
  type BlockDefinition,
  type BlockLayout,
  type DialogDefinition,
  type LateDataListener,
  logFailure,
  type StoryDefinition,
  type StoryTexts,
  TextTemplate,
} from "#processing";
import { BlockSession } from "./block-session";
import { holds } from "./condition";
import type { StoryContext, StorySkin } from "./contracts";
import { StoryDialog } from "./dialog";
import { showOneDialog } from "./single-dialog";
import { makeRoomForTitle, renderTitle } from "./story-title";
import { TemplateController } from "./template-controller";
import { Workflow } from "./workflow";

export interface StoryConfig {
  /** The widget that opened the story. */
  parent?: { parentCtrl?: Pick<WidgetHost, "startWidget"> };
  flowDef?: StoryDefinition;
  storyDefinition?: StoryDefinition;
  texts?: StoryTexts;
  storyText?: StoryTexts;
  data?: PlainMap;
  insightFacts?: PlainMap;
  params?: PlainMap;
  expressions?: Record<string, string>;
  insight?: { id?: string };
  lang?: string;
  defaultLang?: string;
  /** The skin of the widget that opened the story; without one the story gets its own. */
  uxCtrl?: StorySkin;
  showTitle?: unknown;
  iconType?: string;
  cssClass?: string;
  /** Shows one dialog at a time, with buttons that lead on and back. */
  isSingleDialogMode?: boolean;
  /** What the last of those buttons does. */
  closeHandler?: () => void;
  dlgClickHandler?: (content: HTMLElement) => void;
  resizeHandler?: (height: number, container: HTMLElement) => void;
  onStartHandleEvent?: (height: number, container: HTMLElement) => void;
  onEndHandleEvent?: (container: HTMLElement) => void;
}

const processingSettings = [
  "useProjectDefaultCurrency",
  "supportHtmlTagInProcessor",
  "amountFormat",
  "dateFormat",
  "currencySymbol",
  "supportCollapse",
];

/** Does a block hold the story back until the customer has answered it? */
const isGate = ({ type, buttonType, class: className }: BlockDefinition) =>
  type === "trivia" || type === "quiz" || (buttonType === "button" && className === "quorv-radio-buttons");

/** A block that nobody has answered yet keeps nothing, or a record without a choice. */
const isAnswer = (value: unknown) => Boolean(value) && !(isPlainMap(value) && value.context === null);

/**
 * An opened story: its dialogs in order, and the choices that decide which of them come next. Whatever goes wrong on
 * the way, at the first rendering or after a choice, the story widget hears of it and shows its error screen.
 */
export class Story extends TemplateController implements StoryContext, LateDataListener {
  readonly storyDef: StoryDefinition;
  readonly texts: StoryTexts;
  readonly expressions: Record<string, string>;
  readonly insight?: { id?: string };
  readonly lang: string;
  readonly defaultLang: string;
  readonly uxCtrl: StorySkin;
  readonly ctx = new Workflow();
  readonly dlgCfgMap = new Map<string, DialogDefinition>();
  blockSessionManager!: BlockSession;
  /** The element that the story was started in, its frame, which scrolls, and the container of the dialogs in it. */
  parentEl!: HTMLElement;
  frameEl!: HTMLElement;
  el!: HTMLElement;
  private isFlowing = false;

  constructor(readonly cfg: StoryConfig) {
    super();
    this.storyDef = cfg.flowDef ?? cfg.storyDefinition ?? { dialogs: [] };
    this.texts = cfg.texts ?? cfg.storyText ?? {};
    this.expressions = cfg.expressions ?? {};
    this.insight = cfg.insight;
    this.defaultLang = cfg.defaultLang || "en";
    this.lang = cfg.lang || this.defaultLang;
    this.uxCtrl = cfg.uxCtrl ?? (createSkinController() as SkinController & StorySkin);
  }

  getId() {
    return this.storyDef.storyId;
  }

  get model() {
    return this.blockSessionManager.model;
  }

  start(parentEl: HTMLElement) {
    this.parentEl = parentEl;
    uiTexts.setLanguage(this.lang);
    this.guard(() => {
      this.open();
      this.renderFrame();
      this.presetVariables();
      if (this.cfg.showTitle) renderTitle(this);
      makeRoomForTitle(this);
      this.renderDialogs();
      this.frameEl.addEventListener("scroll", () => this.blockSessionManager.handleEvent("scroll"));
    });
  }

  /** Tells the story widget of a failure; what is on the page stays until the widget replaces it. */
  private guard(step: () => void) {
    try {
      step();
    } catch (error) {
      const message = error instanceof Error ? error.message : String(error);
      logger.debug(`The story '${this.getId()}' failed: ${message}`);
      messenger.dispatch(messenger.MSG_SECURITY_ERROR, { message });
    }
  }

  /** Hands the story to the processing, which from now on computes with its texts and facts. */
  private open() {
    this.uxCtrl.registerBlocks();
    const options: PlainMap = { lang: this.lang };
    for (const key of processingSettings) options[key] = settings.getConfig(key);
    this.blockSessionManager = new BlockSession(this, options);
    for (const dialog of this.storyDef.dialogs) {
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
  }

  /** An action that opened this story may bring choices that were made outside it. */
  private presetVariables() {
    for (const [name, value] of Object.entries(readPresets(quorvane.config.teaserVariablesPayload))) {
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
    return heading?.txt ? new TextTemplate(heading.txt, this, logFailure).process(this.model) : "";
  }

  /** Shows the story from its first dialog on. */
  protected renderDialogs() {
    const [first] = this.storyDef.dialogs;
    if (!first) throw new Error("The story has no dialogs");
    this.showFrom(first);
  }

  /**
   * Goes on from a dialog in which the customer has chosen something: what followed it goes, and what follows it now
   * comes. While dialogs are being shown a choice needs nothing of this: the next dialogs are yet to come.
   */
  continueFrom(dlgId: string) {
    const current = this.ctx.getDlg(dlgId);
    if (!current || this.isFlowing) return;
    const { onStartHandleEvent } = this.cfg;
    this.guard(() => {
      const startHeight = contentSize(this.el).height;
      if (!this.isFeedback()) onStartHandleEvent?.(startHeight, this.el);
      for (const { el, config } of this.ctx.removeDlgsAfter(current)) {
        el?.remove();
        this.blockSessionManager.endDialog(config);
      }
      this.blockSessionManager.reset();
      this.showFrom(this.findNext(current.config), startHeight);
    });
  }

  /** Shows the story from another dialog on. */
  goTo(dialog?: DialogDefinition) {
    this.guard(() => this.showFrom(dialog));
  }

  private isFeedback() {
    return this.storyDef.class === "quorv-feedback";
  }

  private showFrom(first: DialogDefinition | undefined, startHeight?: number) {
    this.isFlowing = true;
    try {
      if (this.cfg.isSingleDialogMode) showOneDialog(this, first);
      else for (let next = first; next; next = this.findNext(next)) this.showDialog(next);
    } finally {
      this.isFlowing = false;
    }
    this.blockSessionManager.alignLinks();
    const { resizeHandler, onEndHandleEvent } = this.cfg;
    if (startHeight !== undefined && resizeHandler) {
      const { height } = contentSize(this.el);
      if (height !== startHeight) resizeHandler(height, this.el);
    }
    if (!this.isFeedback()) onEndHandleEvent?.(this.el);
  }

  showDialog(definition: DialogDefinition) {
    const dialog = new StoryDialog(this, definition);
    this.ctx.pushDlg(dialog);
    dialog.render(this.el, this.ctx.getFirstDialogId() === definition.id);
    if (!definition.next && this.storyHasTriviaDlg()) this.startRatings();
    return dialog;
  }

  /** The dialog that follows, if any: a quiz must be answered first, and no dialog is shown twice. */
  findNext({ next, blocks = [] }: DialogDefinition) {
    const gate = blocks.find(isGate);
    if (!next || (gate && !isAnswer(this.model.getVarValue(gate.var ?? "")))) return undefined;
    for (const { target, cond } of Array.isArray(next) ? next : [next]) {
      if (cond && !holds(cond, this.model)) continue;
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

  /** A quiz is rated on its result page; other stories below their last dialog, by the story widget. */
  private startRatings() {
    const el = this.el.querySelector<HTMLElement>(".quorv-result-page-frame");
    if (el)
      this.cfg.parent?.parentCtrl?.startWidget("ratings", { el, insight: this.insight, lang: this.lang });
  }

  handleQueryData(layout: BlockLayout, { dlgId, index }: { dlgId: string; index?: number }) {
    this.guard(() => this.blockSessionManager.redrawBlock(dlgId, index, layout));
  }

  addTouchScroll() {
    this.frameEl?.classList.add("pstory-scrolling-touch");
  }

  /** Tells each dialog whether it is in view, given the part of the container that is. */
  handleScroll(scrollTop: number, scrollBottom: number) {
    for (const dialog of this.ctx.dialogs) {
      if (!dialog.el) continue;
      const { offsetTop, offsetHeight } = dialog.el;
      dialog.setVisible(offsetTop + offsetHeight > scrollTop && offsetTop < scrollBottom);
    }
  }
}

function readPresets(payload: unknown): PlainMap {
  if (typeof payload !== "string") return isPlainMap(payload) ? payload : {};
  try {
    return readPresets(JSON.parse(payload || "{}"));
  } catch {
    logger.debug("The choices that came with the story are not JSON");
    return {};
  }
}
