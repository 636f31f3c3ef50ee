import {
  abort,
  append,
  endSession,
  firstChildFocusable,
  hostTheme,
  ignoreDoubleTaps,
  isInEditor,
  type MessageHandler,
  markupTemplate,
  messenger,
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
import { moveBetweenBlocks, Story, type StorySkin } from "#story";
import { focusForScreenReader } from "./screen-reader-focus";
import { loadStory, type StoryPayload } from "./story-source";
import "./title-bar";

/** How far an arrow key scrolls the story, in pixels. */
const scrollSteps: Readonly<Record<string, number | undefined>> = { ArrowDown: 50, ArrowUp: -50 };

/** Opens one insight as a story: title bar, waiting, the story with its rating, or an error that can be tried again. */
export class StoryWidget extends WidgetController implements Widget {
  protected el!: HTMLElement;
  /** The present try to show the story. When it ends, its listeners go and its late replies do nothing. */
  private attempt = new AbortController();
  private story?: Story;

  constructor(config: StartConfig) {
    super(config);
    reporter.setValue({ ...reportIds(config), userId: config.userId });
    messenger.listen(messenger.MSG_SECURITY_ERROR, this.onStoryFailure);
  }

  /** Another story on the page has a widget of its own. */
  private readonly onStoryFailure: MessageHandler = (_event, failure) => {
    if (failure && (readOwn(failure, "widget") ?? this) === this) this.onError();
  };

  start(element: Element) {
    const signal = this.startAttempt();
    this.el = element as HTMLElement;
    this.el.replaceChildren();
    this.el.dir = storySettings.direction;
    if (!isInEditor()) trackFocus(this.el);
    this.el.addEventListener("keydown", (event) => this.scrollByKey(event), { signal });
    if (settings.read("showTitle")) this.renderTitle();

    showLoading(this.storyContainer, this.config);
    loadStory(this.config, signal, (story) => {
      if (story) this.openStory(story);
      else this.onError();
    });
  }

  private startAttempt() {
    abort(this.attempt);
    this.story?.end();
    this.attempt = new AbortController();
    return this.attempt.signal;
  }

  /** Another start has taken this widget's place. */
  stop() {
    abort(this.attempt);
    this.story?.end();
    messenger.removeListener(messenger.MSG_SECURITY_ERROR, this.onStoryFailure);
  }

  /** Where waiting, story and error are shown: below the title bar, if there is one. */
  private get storyContainer() {
    return this.el.querySelector<HTMLElement>("#story-frame-container") ?? this.el;
  }

  private scrollByKey({ target, key }: KeyboardEvent) {
    const top = scrollSteps[key];
    if (top && target === this.el) this.el.querySelector(".pstory-frame")?.scrollBy({ top });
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
    closeButton?.addEventListener("click", () => this.close());
    const teasersButton = this.el.querySelector(".pstory-open-teasers-button");
    teasersButton?.addEventListener("click", () => this.openTeasers());
  }

  /** A host whose title bar has a button for it gets the list of insights beside the story. */
  private openTeasers() {
    const { parentCtrl } = this;
    if (!parentCtrl) return;
    parentCtrl.config.el = parentCtrl.getWidgetEl("teaser-widget");
    parentCtrl.startWidget("teaser-widget", parentCtrl.config);
  }

  private openStory(payload: StoryPayload) {
    const { signal } = this.attempt;
    this.storyContainer.replaceChildren();
    const { lang, params, insightId } = this.config;
    const container = this.storyContainer;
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
      // Keeps what follows in its place while the dialogs are drawn anew.
      onStartHandleEvent(height, container) {
        container.style.height = `${height}px`;
      },
      onEndHandleEvent(container) {
        container.style.height = "auto";
      },
    });
    const { story } = this;
    story.start(container);
    // It failed while it was drawn, and the error screen has replaced it.
    if (signal.aborted) return;

    const frame = container.querySelector<HTMLElement>(".pstory-frame");
    if (frame && !isInEditor()) {
      const title = this.el.querySelector<HTMLElement>(".pstory-title-text");
      const first = title ?? firstChildFocusable(frame);
      if (first) focusForScreenReader(first, signal);
      title?.addEventListener("keyup", ({ key }) => moveBetweenBlocks(this.el, title, key));
    }
    story.addTouchScroll();
  }

  private onError() {
    const signal = this.startAttempt();
    const container = this.storyContainer;
    // As high as the message needs, where the host leaves the height to the widgets.
    Object.assign(container.style, { height: "100%", flexBasis: "auto" });
    // What is left of the title bar is the button that closes the story.
    this.el.querySelector(".pstory-title-wrapper")?.classList.remove("pstory-fixed");
    this.el.querySelector(".pstory-title-close")?.classList.add("quorv-pstory-error");
    this.el.querySelector(".pstory-title-text")?.remove();
    // A story that the host has handed over would fail again, so another try asks the server.
    delete this.config.payload;
    showFailure(container, () => this.start(this.el), { templateId: "tmpl-quorv-widget-story-error" });
    const box = container.firstElementChild as HTMLElement | null;
    if (box && !isInEditor()) focusForScreenReader(box, signal);
  }

  /** Leaves the story: reports that, and gives the page back to the host. */
  readonly close = ignoreDoubleTaps(() => {
    if (quorvane.getJSBridge()?.sessionEnded) {
      // What the customer has just answered is reported before the story is left.
      this.story?.end();
      reporter.setValue({ ...reportIds(this.config), type: "ExitInsight", value: "1" });
      reporter.notifyEvent();
    }
    // The app removes the web view on `sessionEnded`, so all reports leave first; the customer leaves in any case.
    try {
      quorvane.eventBuffer?.sendEvents();
    } finally {
      endSession(this.parentCtrl?.config);
      // Many hosts take the story off the page at once.
      if (!this.el.isConnected) this.stop();
    }
  });
}
