import { Markup, markup } from "#core";

/** A drawing formats text by attributes alone. */
const formats: Readonly<Record<string, string | undefined>> = {
  b: ' font-weight="bold"',
  strong: ' font-weight="bold"',
  i: ' font-style="italic"',
  em: ' font-style="italic"',
  u: ' text-decoration="underline"',
};

/** A label as the markup of a drawing has it: every element is a span there, and all flow on one line. */
export function drawnLabel(label: unknown) {
  const harmless = markup(label)
    .toString()
    .replace(/<w?br>/g, " ");
  const drawn = harmless.replace(/<(\/?)(\w+)/g, (_start, end, name) => {
    return `<${end}tspan${end ? "" : (formats[name] ?? "")}`;
  });
  return Markup.trusted(drawn);
}
