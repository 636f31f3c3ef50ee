import { Markup, markup } from "#core";

/**
 * A label as the markup of a drawing has it: every element is a span there, and all flow on one line. Of all formats
 * only weight matters at so small a size.
 */
export function drawnLabel(label: unknown) {
  const drawn = markup(label)
    .toString()
    .replace(/<w?br>/g, " ")
    .replace(/<(b|strong)\b/g, '<tspan font-weight="bold"')
    .replace(/<(\/?)\w+/g, "<$1tspan");
  return Markup.trusted(drawn);
}

/** How many characters of a label the customer sees. */
export const labelLength = (label = "") => label.replace(/<[^>]*>/g, "").length;
