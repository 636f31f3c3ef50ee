import { animationTime, append, html } from "#core";

/** A ring is drawn in a square, whose size the style sheet defines. */
export interface SpendingRingOptions {
  className: string;
  centre: number;
  radius: number;
  /** The fill is shown from the start, without animation. */
  isStatic?: boolean;
}

/** How long the fill takes to grow, in milliseconds. */
const growthTime = 1000;

/** Spending of more than this share is shown as an alert, in stories and on cards, unless the project says otherwise. */
export const defaultAlertThreshold = 0.5;

/** A part of the spending as a share from 0 to 1, also if it is written as "75%". Anything else counts as 0. */
export function readShare(value: unknown) {
  const [, percent] = /^\s*([\d.]+)\s*%\s*$/.exec(String(value)) ?? [];
  return Math.min(1, Math.max(0, (percent ? Number(percent) / 100 : Number(value)) || 0));
}

/** A ring around a picture that is filled by the share that was spent. The fill stays empty until `animate`. */
export class SpendingRing {
  private readonly growth?: Animation;

  constructor(
    container: Element,
    share: number,
    { className, centre, radius, isStatic }: SpendingRingOptions,
  ) {
    const length = 2 * Math.PI * radius;
    const left = length * (1 - share);
    const circle = html`cx="${centre}" cy="${centre}" r="${radius}"`;
    const ring = append(
      container,
      html`
        <svg class="quorv-drawing ${className}" viewBox="0 0 ${2 * centre} ${2 * centre}" aria-hidden="true">
          <circle class="quorv-main-circle" ${circle}/>
          <circle class="quorv-partial-circle" ${circle} stroke-dasharray="${length}" stroke-dashoffset="${left}"/>
        </svg>`,
    );
    const duration = isStatic ? 0 : animationTime(growthTime);
    if (!duration) return;
    const strokeDashoffset = [`${length}px`, `${left}px`];
    this.growth = ring?.lastElementChild?.animate({ strokeDashoffset }, duration);
    this.growth?.pause();
  }

  /** Starts the animation of the fill, once. */
  animate() {
    if (this.growth?.playState === "paused") this.growth.play();
  }
}
