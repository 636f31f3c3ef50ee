/** The browser reports each 5 % of an element that comes into view. */
const threshold = Array.from({ length: 21 }, (_, step) => step / 20);

/**
 * Calls back once, when a share of an element is in view, whichever element scrolls. For an element higher than the
 * window or the story, half of that is enough.
 */
export function onceInView(element: Element, share: number, signal: AbortSignal, onView: () => void) {
  const observer = new IntersectionObserver(
    (entries) => {
      const storyHeight = element.closest(".pstory-frame")?.clientHeight ?? innerHeight;
      const isInView = entries.some(({ isIntersecting, intersectionRect, boundingClientRect }) => {
        const enough = Math.min(boundingClientRect.height * share, innerHeight / 2, storyHeight / 2);
        // One of the two heights is rounded.
        return isIntersecting && intersectionRect.height + 1 >= enough;
      });
      if (!isInView) return;
      observer.disconnect();
      onView();
    },
    { threshold },
  );
  observer.observe(element);
  signal.addEventListener("abort", () => observer.disconnect());
}
