/** Tells when the size of an element has changed, until it is stopped. */
export class ResizeDetector {
  private readonly observer: ResizeObserver;

  constructor(element: Element, onResize: () => void) {
    const measure = () => {
      const { width, height } = element.getBoundingClientRect();
      return `${width} ${height}`;
    };
    let known = measure();
    this.observer = new ResizeObserver(() => {
      // The first notice comes without any change.
      const size = measure();
      if (size === known) return;
      known = size;
      onResize();
    });
    this.observer.observe(element);
  }

  stop() {
    this.observer.disconnect();
  }
}
