import { baseSettings, flowColors, hostTheme, readOwn } from "#core";
import type { RingOptions } from "./versions";

/** Money that came in, that went out, or neither. */
export type Flow = "in" | "out" | "basic";

/** Tabs and stories have different names for a flow. Any name other than "out" and "basic" counts as money in. */
export function readFlow(name: unknown): Flow {
  const flow = String(name || "basic").toLowerCase();
  return flow === "out" || flow === "basic" ? flow : "in";
}

/** The default colours as variables of the style sheet, which has others for dark pages. */
const styleSheetColors: Readonly<Record<string, string>> = {
  [flowColors.out]: "var(--quorv-outflow)",
  [flowColors.in]: "var(--quorv-inflow)",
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
  return colors.map((color) => readOwn(styleSheetColors, color) ?? color);
}

/**
 * A host's colours for the slices that are not chosen, which use them in turn. Empty if the host has none, or has copied
 * the default ones with the other settings: then the colour of the style sheet is used.
 */
export function restingColorsOf({ grayColorsPalette = [] }: RingOptions): readonly string[] {
  const isDefault = String(grayColorsPalette) === String(baseSettings.pieChartConfigs.grayColorsPalette);
  return isDefault ? [] : grayColorsPalette;
}
