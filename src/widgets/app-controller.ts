import {
  append,
  breakpoints,
  browserDetector,
  createSkinController,
  elementOf,
  html,
  isInEditor,
  keepAlertInView,
  logger,
  quorvane,
  ResizeDetector,
  type StartConfig,
  setAssetsConfig,
  showFailure,
  sizeClassOf,
  startTheme,
  storySettings,
  theming,
  type Widget,
  WidgetController,
  type WidgetHost,
  watchInput,
  widgetFactory,
} from "#core";

type WidgetMessage = Parameters<WidgetHost["sendMessage"]>[0];

/** The part of the skin that the controller itself uses. */
interface Skin {
  setQuorvaneWrapper(root: Element): void;
  getAccessibilityFontSizes(): { medium_text_size: number; large_text_size: number };
}

/** Classes of the root element, for the device, the width of the widgets, and the text size of the phone. */
const deviceClasses = Object.keys(breakpoints);
const sizeClasses = [...new Set(Object.values(breakpoints).flatMap(Object.keys))];
const fontClasses = ["quorv-font-small", "quorv-font-medium", "quorv-font-large"];

/**
 * The controller of each start. It prepares the root element, starts the first widget, and is the parent of all further
 * ones.
 */
export class AppController extends WidgetController implements WidgetHost, Widget {
  /** The latest widget of each type, which gets the messages. */
  private readonly widgets = new Map<string, Widget>();
  private readonly started: Widget[] = [];
  private resizeDetector?: ResizeDetector;
  protected readonly defaultWidgetType: string = "teaser-widget";
  readonly uxCtrl: Skin;
  /** Contains one element for each widget. */
  el = document.createElement("div");

  constructor(config: StartConfig) {
    super({ ...config, widthMode: "" });
    // The first widget shares this map, and finds its controller in it.
    this.config.parentCtrl = this;
    this.uxCtrl = (config.uxCtrl ?? createSkinController()) as Skin;
    startTheme(config, quorvane.config);
  }

  start(container: Element) {
    watchInput();
    const root = this.prepareRoot(container);
    // Screen readers choose their voice by this attribute.
    root.setAttribute("lang", storySettings.locale);
    this.uxCtrl.setQuorvaneWrapper(root);
    theming.setColorVariables(root);
    setAssetsConfig(quorvane.config);
    const device = browserDetector.getBrowserData().deviceType;
    root.classList.remove(...deviceClasses, ...sizeClasses, ...fontClasses, "quorv-disable-copy");
    root.classList.add(isInEditor() ? "quorv-mobile" : device);

    const setSize = () => {
      const width = Math.round(root.getBoundingClientRect().width);
      const size = isInEditor() ? "quorv-small" : sizeClassOf(width, device);
      root.classList.remove(...sizeClasses);
      if (size) root.classList.add(size);
    };
    setSize();
    this.resizeDetector = new ResizeDetector(root, setSize);
    if (device === "quorv-mobile") root.classList.add("quorv-disable-copy", this.findFontClass());
    this.startFirstWidget(this.config.widgetType || this.defaultWidgetType);
    keepAlertInView();
  }

  /** Starts the first widget. For an unknown type, the customer sees an error instead of an empty page. */
  private startFirstWidget(widgetType: string) {
    let first: Widget;
    try {
      first = widgetFactory.createWidget(widgetType, this.config);
    } catch (failure) {
      logger.error(String(failure));
      showFailure(this.el, () => this.startFirstWidget(widgetType));
      return;
    }
    this.el.replaceChildren();
    this.addWidget(widgetType, first);
    first.start(this.getWidgetEl(widgetType));
  }

  /** Called when another start replaces this one. Stops all its widgets. */
  stop() {
    this.resizeDetector?.stop();
    this.closeLoading();
    for (const widget of this.started) widget.stop?.();
  }

  startWidget(widgetType: string, options: StartConfig) {
    const { parentCtrl = this } = options;
    const widget = widgetFactory.createWidget(widgetType, { ...options, parentCtrl, widthMode: "" });
    widget.start(elementOf(options.el) ?? this.getWidgetEl("story-widget"));
    this.addWidget(widgetType, widget);
  }

  private addWidget(widgetType: string, widget: Widget) {
    this.widgets.set(widgetType, widget);
    this.started.push(widget);
  }

  findWidget(widgetType: string) {
    return this.widgets.get(widgetType);
  }

  /** Calls a method of the running widget of a type, if it has one with this name. */
  sendMessage({ targetWidget, message, arguments: values = [] }: WidgetMessage) {
    const widget = this.widgets.get(targetWidget);
    const operation = widget && Reflect.get(widget, message);
    if (typeof operation === "function") return operation.apply(widget, values);
    logger.debug(`No widget of type '${targetWidget}' takes the message '${message}'`);
  }

  /** Removes the loading screen. */
  closeLoading() {
    const targetWidget = "loading-animation";
    if (!this.widgets.has(targetWidget)) return;
    this.sendMessage({ targetWidget, message: "removeLoading" });
    this.widgets.delete(targetWidget);
  }

  getWidgetEl(widgetType: string) {
    const id = `quorvane-${widgetType}`;
    const present = [...this.el.children].find((child) => child.id === id);
    if (present) return present as HTMLElement;
    const created = document.createElement("div");
    created.id = id;
    this.el.append(created);
    return created;
  }

  /** All starts in one element share their root element. Its content, and everything beside it, is removed. */
  private prepareRoot(container: Element) {
    const present = [...container.children].find((child) => child.id === "quorv-responsive-container");
    const root = present ?? document.createElement("div");
    root.id = "quorv-responsive-container";
    root.setAttribute("role", "application");
    this.el = document.createElement("div");
    this.el.className = "quorvane-widgets-wrapper";
    // Safari shows the pressed state of buttons only if an element around them listens to touches.
    this.el.addEventListener("touchstart", () => {}, { passive: true });
    root.replaceChildren(this.el);
    container.replaceChildren(root);
    return root;
  }

  /** The class for the text size of the phone, which is read from a hidden word in the system's own style. */
  private findFontClass() {
    const sample =
      document.querySelector("#quorv-font-detector") ??
      append(document.body, html`<div><span id="quorv-font-detector">Quorvane</span></div>`)
        ?.firstElementChild;
    const size = sample ? Number.parseFloat(getComputedStyle(sample).fontSize) : 0;
    const { medium_text_size, large_text_size } = this.uxCtrl.getAccessibilityFontSizes();
    if (size >= large_text_size) return "quorv-font-large";
    return size >= medium_text_size ? "quorv-font-medium" : "quorv-font-small";
  }
}

/** The controller of an earlier version, which started another widget by default. */
export class EarlierAppController extends AppController {
  protected override readonly defaultWidgetType = "insights";
}
