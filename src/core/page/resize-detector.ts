/** Calls back when the size of an element has changed, until it is stopped or its signal is aborted. */
export class ResizeDetector {
  private readonly observer: ResizeObserver;

  constructor(element: Element, onResize: () => void, signal?: AbortSignal) {
    const measure = () => {
      const { width, height } = element.getBoundingClientRect();
      return `${width} ${height}`;
    };
    let lastSize = measure();
    this.observer = new ResizeObserver(() => {
      // The browser calls this once at the start, without any change.
      const size = measure();
      if (size === lastSize) return;
      lastSize = size;
      onResize();
    });
    this.observer.observe(element);
    signal?.addEventListener("abort", () => this.stop());
  }

  stop() {
    this.observer.disconnect();
  }
}

/** Calls back when an element is displayed: at once, or when the hidden tab, frame or web view around it is shown. */
export function onceDisplayed(element: Element, signal: AbortSignal, onDisplay: () => void) {
  const isDisplayed = () => innerWidth > 0 && element.getClientRects().length > 0;
  if (isDisplayed()) {
    onDisplay();
    return;
  }
  const showOnce = () => {
    if (!isDisplayed()) return;
    detector.stop();
    onDisplay();
  };
  const detector = new ResizeDetector(element, showOnce, signal);
}
