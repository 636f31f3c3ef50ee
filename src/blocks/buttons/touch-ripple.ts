import { html, prepend } from "#core";

/** How long a spot takes to fade after the finger is lifted, in milliseconds. */
const fadingTime = 800;

/** Shows a round spot that grows from under the finger. The style sheet sets its shape and speed. */
export function showTouches(button: HTMLElement) {
  button.addEventListener(
    "touchstart",
    ({ touches: [touch] }) => {
      const spot = prepend(button, html`<span class="ink"></span>`);
      if (!spot || !touch) return;
      const { left, top, width, height } = button.getBoundingClientRect();
      const size = Math.max(width, height);
      Object.assign(spot.style, {
        width: `${size}px`,
        height: `${size}px`,
        left: `${touch.clientX - left - size / 2}px`,
        top: `${touch.clientY - top - size / 2}px`,
        backgroundColor: getComputedStyle(button).color,
        transform: "scale(1.8)",
      });
    },
    { passive: true },
  );
  const fade = () => {
    for (const spot of button.querySelectorAll<HTMLElement>(".ink")) {
      spot.style.opacity = "0";
      setTimeout(() => spot.remove(), fadingTime);
    }
  };
  button.addEventListener("touchend", fade);
  button.addEventListener("touchcancel", fade);
}
