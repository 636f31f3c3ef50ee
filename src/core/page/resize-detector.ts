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
