/**
 * For each device class the size classes of the widgets' container, each with the greatest width in CSS pixels that
 * still takes it. The last one of a device class also serves all wider containers.
 */
export const breakpoints: Readonly<Record<string, Readonly<Record<string, number>>>> = {
  "quorv-desktop": { "quorv-small": 399, "quorv-large": 400 },
  "quorv-tablet": { "quorv-small": 347, "quorv-large": 999, "quorv-xl": 1000 },
  "quorv-mobile": { "quorv-small": 347, "quorv-medium": 395, "quorv-large": 396 },
};

/** The size class of a container of this width; none on a device class that a host made up. */
export function sizeClassOf(width: number, deviceClass: string) {
  const sizes = Object.entries(breakpoints[deviceClass] ?? {});
  return (sizes.find(([, widest]) => width <= widest) ?? sizes[sizes.length - 1])?.[0];
}
