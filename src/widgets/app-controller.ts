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
  widgetFactory,
} from "#core";

type WidgetMessage = Parameters<WidgetHost["sendMessage"]>[0];

/** What the controller itself needs of the skin; widgets and stories ask it for more. */
interface Skin {
  setQuorvaneWrapper(root: Element): void;
  getAccessibilityFontSizes(): { medium_text_size: number; large_text_size: number };
}

/** Classes for the device, the width of the widgets and the text size of the phone. */
const deviceClasses = Object.keys(breakpoints);
const sizeClasses = [...new Set(Object.values(breakpoints).flatMap(Object.keys))];
const fontClasses = ["quorv-font-small", "quorv-font-medium", "quorv-font-large"];

/**
 * The widget behind every start: it prepares the element around all widgets, starts the first one and is the parent of
 * all that follow.
 */
export class AppController extends WidgetController implements WidgetHost, Widget {
  /** The last widget of each type: the one that messages reach. */
  private readonly widgets = new Map<string, Widget>();
  private readonly started: Widget[] = [];
  private resizeDetector?: ResizeDetector;
  protected readonly defaultWidgetType: string = "teaser-widget";
  readonly uxCtrl: Skin;
  /** The element that holds the element of each widget. */
  el = document.createElement("div");

  constructor(config: StartConfig) {
    super(config);
    // The first widget gets this very map, and finds its controller in it.
    Object.assign(config, { parentCtrl: this, widthMode: "" });
    this.uxCtrl = (config.uxCtrl ?? createSkinController()) as Skin;
    startTheme(config, quorvane.config);
  }

  start(container: Element) {
    const root = this.prepareRoot(container);
    // Screen readers choose their voice by it.
    root.setAttribute("lang", storySettings.getConfig("lang"));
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
    this.startFirst(this.config.widgetType || this.defaultWidgetType);
    keepAlertInView();
  }

  /** A type that no widget has leaves the customer an error to read, not an empty page. */
  private startFirst(widgetType: string) {
    let first: Widget;
    try {
      first = widgetFactory.createWidget(widgetType, this.config);
    } catch (failure) {
      logger.error(String(failure));
      showFailure(this.el, () => this.startFirst(widgetType));
      return;
    }
    this.el.replaceChildren();
    this.keep(widgetType, first);
    first.start(this.getWidgetEl(widgetType));
  }

  /** Ends everything that this start has brought: another start has taken its place. */
  stop() {
    this.resizeDetector?.stop();
    this.closeLoading();
    for (const widget of this.started) widget.stop?.();
  }

  startWidget(widgetType: string, options: StartConfig) {
    options.parentCtrl ??= this;
    options.widthMode = "";
    const widget = widgetFactory.createWidget(widgetType, options);
    widget.start(elementOf(options.el) ?? this.getWidgetEl("story-widget"));
    this.keep(widgetType, widget);
  }

  private keep(widgetType: string, widget: Widget) {
    this.widgets.set(widgetType, widget);
    this.started.push(widget);
  }

  findWidget(widgetType: string) {
    return this.widgets.get(widgetType);
  }

  /** Calls an operation of the running widget of a type, if it has one of that name. */
  sendMessage({ targetWidget, message, arguments: values = [] }: WidgetMessage) {
    const widget = this.widgets.get(targetWidget);
    const operation = widget && Reflect.get(widget, message);
    if (typeof operation === "function") return operation.apply(widget, values);
    logger.debug(`No widget of type '${targetWidget}' takes the message '${message}'`);
  }

  /** Removes the waiting screen, once. */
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

  /** The responsive container stays from start to start; its content and everything beside it is removed. */
  private prepareRoot(container: Element) {
    const present = [...container.children].find((child) => child.id === "quorv-responsive-container");
    const root = present ?? document.createElement("div");
    root.id = "quorv-responsive-container";
    root.setAttribute("role", "application");
    this.el = document.createElement("div");
    this.el.className = "quorvane-widgets-wrapper";
    // Safari shows a button pressed only if an element around it listens to touches.
    this.el.addEventListener("touchstart", () => {}, { passive: true });
    root.replaceChildren(this.el);
    container.replaceChildren(root);
    return root;
  }

  /** The text size that the customer has set on the phone, read from a hidden word in the system's own style. */
  private findFontClass() {
    const probe =
      document.querySelector("#quorv-font-detector") ??
      append(document.body, html`<div><span id="quorv-font-detector">Quorvane</span></div>`)
        ?.firstElementChild;
    const size = probe ? Number.parseFloat(getComputedStyle(probe).fontSize) : 0;
    const { medium_text_size, large_text_size } = this.uxCtrl.getAccessibilityFontSizes();
    if (size >= large_text_size) return "quorv-font-large";
    return size >= medium_text_size ? "quorv-font-medium" : "quorv-font-small";
  }
}

/** The controller of an earlier edition, which began with another widget. */
export class EarlierAppController extends AppController {
  protected override readonly defaultWidgetType = "insights";
}
