import {
  append,
  contentSize,
  fill,
  isPlainMap,
  isXssScriptDetected,
  logger,
  type Markup,
  markup,
  markupTemplate,
  messenger,
  type PlainMap,
  quorvane,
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
  PTextTemplate,
  type StoryDefinition,
  type StoryTexts,
} from "#processing";
import { BlockSession } from "./block-session";
import { holds } from "./condition";
import type { StoryContext, StorySkin } from "./contracts";
import { StoryDialog } from "./dialog";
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
  uxCtrl: StorySkin;
  showTitle?: unknown;
  iconType?: string;
  cssClass?: string;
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
export class PStory implements StoryContext, LateDataListener {
  readonly storyDef: StoryDefinition;
  readonly texts: StoryTexts;
  readonly expressions: Record<string, string>;
  readonly insight?: { id?: string };
  readonly lang: string;
  readonly defaultLang: string;
  readonly uxCtrl: StorySkin;
  readonly widthMode = "";
  readonly ctx = new Workflow();
  readonly dlgCfgMap = new Map<string, DialogDefinition>();
  blockSessionManager!: BlockSession;
  /** The element that the story was started in, its frame, which scrolls, and the container of the dialogs in it. */
  parentEl!: HTMLElement;
  frameEl!: HTMLElement;
  el!: HTMLElement;
  private isFlowing = false;

  constructor(readonly cfg: StoryConfig) {
    this.storyDef = cfg.flowDef ?? cfg.storyDefinition ?? { dialogs: [] };
    this.texts = cfg.texts ?? cfg.storyText ?? {};
    this.expressions = cfg.expressions ?? {};
    this.insight = cfg.insight;
    this.defaultLang = cfg.defaultLang || "en";
    this.lang = cfg.lang || this.defaultLang;
    this.uxCtrl = cfg.uxCtrl;
  }

  getId() {
    return this.storyDef.storyId;
  }

  get model() {
    return this.blockSessionManager.model;
  }

  getTemplate(id: string) {
    return markupTemplate(id);
  }

  start(parentEl: HTMLElement) {
    this.parentEl = parentEl;
    uiTexts.setLanguage(this.lang);
    this.guard(() => {
      this.open();
      this.renderFrame();
      this.presetVariables();
      if (this.cfg.showTitle) this.renderTitle();
      this.fitFrame();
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
    const frame = this.getTemplate("#pstory-frame")({
      storyId: this.getId(),
      langClass: `pstory-lang-${this.lang}`,
      directionClass: `pstory-direction-${storySettings.isRtl() ? "rtl" : "ltr"}`,
      cssClass: this.cfg.cssClass,
      class: className === "undefined" ? "" : className,
    });
    this.frameEl = appendElement(this.parentEl, frame);
    this.el = this.frameEl.firstElementChild as HTMLElement;
  }

  /** An action that opened this story may bring choices that were made outside it. */
  private presetVariables() {
    for (const [name, value] of Object.entries(readPresets(quorvane.getConfig().teaserVariablesPayload))) {
      this.blockSessionManager.blockProcessorManager.setBlockVarValue({ var: name }, value);
    }
  }

  private renderTitle() {
    const title = this.getTitle();
    const subtitle = this.getSubtitle();
    if ([title, subtitle].some((text) => isXssScriptDetected(JSON.stringify(text)))) {
      throw new Error("XSS script was detected");
    }
    if (!this.findInTitleBar(".pstory-title-text")) {
      append(this.el, this.getTemplate("#tmpl-pstory-title-inside-story")({ title }));
    }
    const place = this.findInTitleBar(".pstory-title-text") ?? this.el.querySelector(".pstory-title-text");
    const subtitlePlace = this.findInTitleBar(".pstory-subtitle-text");
    if (subtitlePlace) fill(subtitlePlace, markup(subtitle));
    if (this.cfg.iconType) {
      this.findInTitleBar(".pstory-title .quorv-teaser-image")?.classList.add(`quorv-${this.cfg.iconType}`);
    }
    if (!place) return;
    fill(place, markup(title));
    place.setAttribute("role", "text");
    place.setAttribute("aria-label", `${place.textContent}, heading level 1`);
  }

  /** Finds something in the title bar that the story widget has put beside the story's element. */
  private findInTitleBar(selector: string) {
    for (const sibling of this.parentEl.parentElement?.children ?? []) {
      const found = sibling === this.parentEl ? null : sibling.querySelector<HTMLElement>(selector);
      if (found) return found;
    }
    return undefined;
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
    return heading?.txt ? new PTextTemplate(heading.txt, this).process(this.model) : "";
  }

  /** Gives the story the height that the title bar leaves. */
  private fitFrame() {
    const bar =
      this.findInTitleBar(".pstory-title-wrapper") ?? this.el.querySelector(".pstory-title-wrapper");
    const target = this.el.closest<HTMLElement>("#story-frame-container") ?? this.frameEl;
    if (!bar) return;
    const taken = contentSize(bar).height;
    let space: HTMLElement | null = this.el.closest<HTMLElement>(".quorvane-widgets-wrapper");
    if (!space?.offsetHeight) space = this.frameEl;
    while (space && !space.offsetHeight) space = space.parentElement;
    if (space) target.style.height = `${space.clientHeight - taken}px`;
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
      for (const dialog of this.ctx.removeDlgsAfter(current)) {
        dialog.el?.remove();
        for (const block of dialog.config.blocks ?? []) this.blockSessionManager.resetVariables(block);
      }
      this.blockSessionManager.reset();
      this.showFrom(this.findNext(current.config), startHeight);
    });
  }

  private isFeedback() {
    return this.storyDef.class === "quorv-feedback";
  }

  private showFrom(first: DialogDefinition | undefined, startHeight?: number) {
    this.isFlowing = true;
    try {
      for (let next = first; next; next = this.findNext(next)) this.showDialog(next);
    } finally {
      this.isFlowing = false;
    }
    const { resizeHandler, onEndHandleEvent } = this.cfg;
    if (startHeight !== undefined && resizeHandler) {
      const { height } = contentSize(this.el);
      if (height !== startHeight) resizeHandler(height, this.el);
    }
    if (!this.isFeedback()) onEndHandleEvent?.(this.el);
  }

  protected showDialog(definition: DialogDefinition) {
    const dialog = new StoryDialog(this, definition);
    this.ctx.pushDlg(dialog);
    dialog.render(this.el, this.ctx.getFirstDialogId() === definition.id);
    if (!definition.next && this.storyHasTriviaDlg()) this.startRatings();
    return dialog;
  }

  /** The dialog that follows, if any: a quiz must be answered first, and no dialog is shown twice. */
  private findNext({ next, blocks = [] }: DialogDefinition) {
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

function appendElement(parent: HTMLElement, content: Markup) {
  const element = append(parent, content);
  if (!element) throw new Error("The template is empty");
  return element;
}
