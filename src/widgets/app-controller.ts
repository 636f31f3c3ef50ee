import {
  breakpoints,
  browserDetector,
  elementOf,
  PWidgetCtrl,
  quorvane,
  ResizeDetector,
  type StartConfig,
  setAssetsConfig,
  sizeClassOf,
  texts,
  type Widget,
  type WidgetHost,
  widgetFactory,
} from "#core";
import "./tokens.css";
import "./frame.css";

type WidgetMessage = Parameters<WidgetHost["sendMessage"]>[0];

/** What the styles tell apart by the device and by the width of the widgets. */
const deviceClasses = Object.keys(breakpoints);
const sizeClasses = [...new Set(Object.values(breakpoints).flatMap(Object.keys))];

/**
 * The widget behind every start: it lays the ground on which widgets stand, starts the first one and is the parent of
 * all that follow.
 */
export class PAppCtrlProduct extends PWidgetCtrl implements WidgetHost, Widget {
  private readonly widgets = new Map<string, Widget>();
  private resizeDetector?: ResizeDetector;
  readonly uxCtrl: unknown;
  /** The element that holds the element of each widget. */
  el = document.createElement("div");

  constructor(config: StartConfig) {
    super(config);
    Object.assign(config, { parentCtrl: this, widthMode: "" });
    this.uxCtrl = config.uxCtrl ?? quorvane.getSkinController();
    texts.setLanguage(config.lang);
  }

  start(place: Element) {
    const ground = this.layGround(place);
    const device = browserDetector.getBrowserData().deviceType;
    const setSize = () => {
      ground.classList.remove(...sizeClasses);
      const size = sizeClassOf(Math.round(ground.getBoundingClientRect().width), device);
      if (size) ground.classList.add(size);
    };
    ground.classList.remove(...deviceClasses);
    ground.classList.add(device);
    setAssetsConfig(quorvane.config);

    const { widgetType = "teaser-widget" } = this.config;
    const first = widgetFactory.createWidget(widgetType, this.config);
    this.widgets.set(widgetType, first);
    setSize();
    this.resizeDetector = new ResizeDetector(ground, setSize);
    first.start(this.getWidgetEl(widgetType));
  }

  stop() {
    this.resizeDetector?.stop();
    for (const widget of this.widgets.values()) widget.stop?.();
  }

  startWidget(widgetType: string, options: StartConfig) {
    options.parentCtrl ??= this;
    options.widthMode = "";
    const widget = widgetFactory.createWidget(widgetType, options);
    const place = elementOf(options.el);
    if (place) widget.start(place);
    this.widgets.set(widgetType, widget);
  }

  /** Calls an operation of the running widget of a type, if it has one of that name. */
  sendMessage({ targetWidget, message, arguments: values = [] }: WidgetMessage) {
    const widget = this.widgets.get(targetWidget) as unknown as Record<string, unknown> | undefined;
    const operation = widget?.[message];
    if (typeof operation === "function") return operation.apply(widget, values);
  }

  closeLoading() {
    this.sendMessage({ targetWidget: "loading-animation", message: "removeLoading" });
  }

  /** The responsive container stays from start to start; what stood in it and beside it goes. */
  private layGround(place: Element) {
    const present = [...place.children].find((child) => child.id === "quorv-responsive-container");
    const ground = present ?? document.createElement("div");
    ground.id = "quorv-responsive-container";
    ground.setAttribute("role", "application");
    this.el = document.createElement("div");
    this.el.className = "quorvane-widgets-wrapper";
    ground.replaceChildren(this.el);
    place.replaceChildren(ground);
    return ground;
  }

  /** The element of a widget type, made when it is first asked for. */
  getWidgetEl(widgetType: string) {
    const id = `quorvane-${widgetType}`;
    const present = [...this.el.children].find((child) => child.id === id);
    if (present) return present;
    const created = document.createElement("div");
    created.id = id;
    this.el.append(created);
    return created;
  }
}
