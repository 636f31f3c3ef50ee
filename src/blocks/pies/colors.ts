import { hostTheme, readOwn } from "#core";
import type { RingOptions } from "./versions";

/** Money that came in, that went out, or neither. */
export type Flow = "in" | "out" | "basic";

/** Tabs and stories have different names for a flow. Any name other than "out" and "basic" counts as money in. */
export function readFlow(name: unknown): Flow {
  const flow = String(name || "basic").toLowerCase();
  return flow === "out" || flow === "basic" ? flow : "in";
}

/** The usual colours as the style sheet has them, where a bank's dark page changes them. */
const tokens: Readonly<Record<string, string>> = {
  "#0059b1": "var(--quorv-outflow)",
  "#39c5ff": "var(--quorv-inflow)",
};

/** The colours of a flow: those of the host's theme, of the project, or of the skin. Slices use them in turn. */
export function colorsOf(flow: Flow, options: RingOptions): readonly string[] {
  const { inflowColor, outflowColor, brandColor } = hostTheme();
  const { arcs } = options;
  const choices = {
    in: [inflowColor, options.inflowColorPalette, arcs.selectedInflowPrimaryColor],
    out: [outflowColor, options.outflowColorPalette, arcs.selectedOutflowPrimaryColor],
    basic: [brandColor, options.basicColorPalette, arcs.selctedPrimaryColor],
  };
  const colors = choices[flow].map((choice) => [choice ?? []].flat()).find(({ length }) => length > 0) ?? [];
  return colors.map((color) => readOwn(tokens, color) ?? color);
}

/** The first of the usual greys, instead of which the style sheet has a colour. */
const usualGrey = "#e1e0e0";

/** The colours of the slices that are not chosen, where a host has its own. They use them in turn. */
export function restingColorsOf({ grayColorsPalette = [] }: RingOptions): readonly string[] {
  return grayColorsPalette[0] === usualGrey ? [] : grayColorsPalette;
}
