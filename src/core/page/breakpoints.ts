/**
 * The size classes of the widgets' container by device class, each with its greatest width in CSS pixels. The last one
 * also applies to all wider containers.
 */
export const breakpoints: Readonly<Record<string, Readonly<Record<string, number>>>> = {
  "quorv-desktop": { "quorv-small": 399, "quorv-large": 400 },
  "quorv-tablet": { "quorv-small": 347, "quorv-large": 999, "quorv-xl": 1000 },
  "quorv-mobile": { "quorv-small": 347, "quorv-medium": 395, "quorv-large": 396 },
};

/** The size class of a container of this width. Device classes that only a host knows have none. */
export function sizeClassOf(width: number, deviceClass: string) {
  const sizes = Object.entries(breakpoints[deviceClass] ?? {});
  return (sizes.find(([, widest]) => width <= widest) ?? sizes[sizes.length - 1])?.[0];
}
