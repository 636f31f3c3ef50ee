import {
  abort,
  append,
  endSession,
  firstChildFocusable,
  hostTheme,
  ignoreDoubleTaps,
  ignoreSecondTap,
  isInEditor,
  type MessageHandler,
  markupTemplate,
  messenger,
  onceDisplayed,
  quorvane,
  readOwn,
  reporter,
  reportIds,
  type StartConfig,
  settings,
  showFailure,
  showLoading,
  storySettings,
  texts,
  trackFocus,
  type Widget,
  WidgetController,
} from "#core";
import { moveFocusToBlock, Story, type StorySkin } from "#story";
import { focusForScreenReader } from "./screen-reader-focus";
import { type StoryPayload, storyLoader } from "./story-source";
import "./title-bar";

/** How far a key scrolls the story, in pixels. After a page, its last lines are still in view. */
function findScrollStep({ key, shiftKey }: KeyboardEvent, { clientHeight, scrollHeight }: Element) {
  const page = 0.9 * clientHeight;
  const steps: Readonly<Record<string, number | undefined>> = {
    ArrowDown: 50,
    ArrowUp: -50,
    PageDown: page,
    PageUp: -page,
    " ": shiftKey ? -page : page,
    End: scrollHeight,
    Home: -scrollHeight,
  };
  return steps[key];
}

/**
 * Shows an insight as a story: title bar, loading animation, the story with its rating, or an error with a button to
 * try again.
 */
export class StoryWidget extends WidgetController implements Widget {
  protected el!: HTMLElement;
  /** The current attempt to show the story. Aborting it removes its listeners and ignores its late replies. */
  private attempt = new AbortController();
  private story?: Story;
  /** Has the customer pressed the Tab key since the story began to load? */
  private hasPressedTab = false;
  private readonly loader = storyLoader(this.config);

  constructor(config: StartConfig) {
    super(config);
    reporter.setValue({ ...reportIds(config), userId: config.userId });
    messenger.listen(messenger.MSG_SECURITY_ERROR, this.onStoryFailure);
  }

  /** Failures of other stories on the page have another `widget`. */
  private readonly onStoryFailure: MessageHandler = (_event, failure) => {
    if (failure && (readOwn(failure, "widget") ?? this) === this) this.onError(readOwn(failure, "message"));
  };

  start(element: Element) {
    const signal = this.startAttempt();
    this.el = element as HTMLElement;
    this.el.replaceChildren();
    this.el.dir = storySettings.direction;
    if (!isInEditor()) trackFocus(this.el);
    this.el.addEventListener("keydown", (event) => this.scrollByKey(event), { signal });
    this.hasPressedTab = false;
    addEventListener("keydown", ({ key }) => (this.hasPressedTab ||= key === "Tab"), { signal });
    if (settings.read("showTitle")) this.renderTitle();

    showLoading(this.storyContainer, this.config);
    this.loader.load(signal, (story) => {
      // While it is hidden, charts and buttons would get no width.
      if (story) onceDisplayed(this.el, signal, () => this.openStory(story));
      else this.onError("The story can't be loaded");
    });
  }

  private startAttempt() {
    abort(this.attempt);
    this.story?.end();
    this.attempt = new AbortController();
    return this.attempt.signal;
  }

  /** Called when another start replaces this widget. */
  stop() {
    abort(this.attempt);
    this.story?.end();
    messenger.removeListener(messenger.MSG_SECURITY_ERROR, this.onStoryFailure);
  }

  /** The element for the loading animation, the story and the error: below the title bar, if there is one. */
  private get storyContainer() {
    return this.el.querySelector<HTMLElement>("#story-frame-container") ?? this.el;
  }

  /** The title has the focus when a story opens. It is above what scrolls, so the browser does nothing there. */
  private scrollByKey(event: KeyboardEvent) {
    const frame = this.el.querySelector(".pstory-frame");
    const isAbove = event.target === this.el || (event.target as Element).matches(".pstory-title-text");
    // Alt+Home opens the browser's start page.
    const top = frame && isAbove && !event.altKey && findScrollStep(event, frame);
    if (!top) return;
    const { scrollTop } = frame;
    // At once, also if the host's styles say `scroll-behavior: smooth`: the next line compares the positions.
    frame.scrollBy({ top, behavior: "instant" });
    // Else the page around it scrolls too.
    if (frame.scrollTop !== scrollTop) event.preventDefault();
  }

  private renderTitle() {
    const titleBar = markupTemplate("tmpl-pstory-title")({
      showBackButton: settings.read("showBackButton"),
      backButtonText: texts.getText("accessibilityStoryBackButtonText"),
      useExternalBrandColor: Boolean(hostTheme().brandColor),
    });
    append(this.el, titleBar);
    const closeButton = this.el.querySelector<HTMLElement>(".pstory-title-close");
    if (closeButton && isInEditor()) closeButton.style.display = "none";
    closeButton?.addEventListener("click", () => {
      ignoreSecondTap();
      this.closeHandler();
    });
    const insightsButton = this.el.querySelector(".pstory-open-teasers-button");
    insightsButton?.addEventListener("click", () => this.showInsights());
  }

  /** Shows the list of insights beside the story. Only hosts have the button for it, in a title bar of their own. */
  private showInsights() {
    const { parentCtrl } = this;
    if (!parentCtrl) return;
    // What the host has passed is the story, not the list.
    const { payload: _story, ...config } = parentCtrl.config;
    parentCtrl.startWidget("teaser-widget", { ...config, el: parentCtrl.getWidgetEl("teaser-widget") });
  }

  private openStory(payload: StoryPayload) {
    const { signal } = this.attempt;
    const container = this.storyContainer;
    container.replaceChildren();
    this.startStory(payload, container);
    // The story has failed while it was drawn, and the error screen has replaced it.
    if (signal.aborted) return;

    const frame = container.querySelector<HTMLElement>(".pstory-frame");
    if (frame && !isInEditor()) {
      const title = this.el.querySelector<HTMLElement>(".pstory-title-text");
      const first = title ?? firstChildFocusable(frame);
      if (first && !this.isInUseElsewhere()) focusForScreenReader(first, signal);
      title?.addEventListener("keyup", ({ key }) => moveFocusToBlock(this.el, title, key));
    }
    this.story?.addTouchScroll();
    this.bindEvents();
  }

  /**
   * A customer who chooses a tab of the inbox with a key goes on from there. So does one who has pressed the Tab key while
   * the story was loading.
   */
  private isInUseElsewhere() {
    const focused = document.activeElement;
    if (!focused || focused === document.body || this.el.contains(focused)) return false;
    return this.hasPressedTab || focused.matches(".quorv-teaser-filter-tab:not(.quorvane-mouse-focus)");
  }

  /** Hosts add listeners here, after the story or the error was drawn. */
  bindEvents() {}

  /** Creates the story and draws it. Hosts may create it with other options. */
  startStory(payload: StoryPayload, container: HTMLElement) {
    const { lang, params, insightId } = this.config;
    this.story = new Story({
      parent: this,
      lang,
      texts: payload.text,
      flowDef: payload.story,
      params,
      expressions: payload.expressions,
      insight: { id: insightId },
      presets: this.config.teaserVariablesPayload ?? {},
      reportIds: reportIds(this.config),
      data: payload.facts,
      uxCtrl: this.parentCtrl?.uxCtrl as StorySkin,
      onRatingReady: (el) =>
        this.parentCtrl?.startWidget("ratings", { el, insight: { id: insightId }, lang }),
      showTitle: settings.read("showTitle"),
      // Keeps the height while the dialogs are redrawn, so that nothing below them moves.
      onStartHandleEvent(height, container) {
        container.style.height = `${height}px`;
      },
      onEndHandleEvent(container) {
        container.style.height = "auto";
      },
    });
    this.story.start(container);
  }

  /** Called with the reason, also by hosts. */
  onError(_message?: unknown) {
    const signal = this.startAttempt();
    const container = this.storyContainer;
    // The height of the message, if the host's element has none.
    Object.assign(container.style, { height: "100%", flexBasis: "auto" });
    // Of the title bar, only the button that closes the story is left.
    this.el.querySelector(".pstory-title-wrapper")?.classList.remove("pstory-fixed");
    this.el.querySelector(".pstory-title-close")?.classList.add("quorv-pstory-error");
    this.el.querySelector(".pstory-title-text")?.remove();
    // A story that the host has passed would fail again, so the next attempt asks the server.
    this.loader.dropPayload();
    showFailure(container, () => this.start(this.el), { templateId: "tmpl-quorv-widget-story-error" });
    const box = container.firstElementChild as HTMLElement | null;
    if (box && !isInEditor() && !this.isInUseElsewhere()) focusForScreenReader(box, signal);
    this.bindEvents();
  }

  /** Called by the cross, by Back on the web page, and by hosts, who may also override it. */
  closeHandler() {
    this.closeOnce();
  }

  /** Closes the story: reports it, and tells the host, which shows the next page. */
  private readonly closeOnce = ignoreDoubleTaps(() => {
    if (quorvane.getJSBridge()?.sessionEnded) {
      // The latest answers must be reported before the end of the story.
      this.story?.end();
      reporter.setValue({ ...reportIds(this.config), type: "ExitInsight", value: "1" });
      reporter.notifyEvent();
    }
    // The app removes the web view on `sessionEnded`, so all reports are sent first. If that fails, the story is closed
    // anyway.
    try {
      quorvane.eventBuffer?.sendEvents();
    } finally {
      endSession(this.parentCtrl?.config);
      // Many hosts remove the story from the page at once.
      if (!this.el.isConnected) this.stop();
    }
  });
}
