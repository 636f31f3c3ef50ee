import { fill, markup } from "#core";

/** The methods that labels need of a selection in the chart library of a host. */
interface Texts {
  each(step: (this: Element, ...args: unknown[]) => void): this;
  filter(keeps: (datum: unknown, index: number, nodes: ArrayLike<Element>) => boolean): this;
  node(): Element | null;
}

/** The mark before the items of a list, by the list's second class. */
const bullets = new Map([
  ["disc", "\u25CF"],
  ["square", "\u25A0"],
  ["circle", "\u25CB"],
  ["check-mark", "\u2713"],
  ["arrow-right", "\u27AE"],
]);

const bold = ["style", "font-weight: bold"] as const;
const italicStyle = ["font-style", "italic"] as const;

/** SVG has only spans, so the meaning of other elements becomes an attribute. */
const formats = new Map<string, readonly [attribute: string, value: string]>([
  ["u", ["text-decoration", "underline"]],
  ["b", bold],
  ["strong", bold],
  ["i", italicStyle],
  ["em", italicStyle],
  ["li", ["li", "true"]],
]);

function appendSpan(parent: Element, text: string | null) {
  const span = document.createElementNS("http://www.w3.org/2000/svg", "tspan");
  span.textContent = text;
  return parent.appendChild(span);
}

function appendElement(container: Element, source: Element) {
  let parent = container;
  if (source.localName === "li") {
    parent = appendSpan(container, "");
    appendSpan(parent, bullets.get(source.parentElement?.classList[1] ?? "") ?? " ");
  }
  // All spans are on one line, where a line break becomes a space.
  const span = appendSpan(parent, source.localName === "br" ? " " : source.textContent);
  for (const { name, value } of source.attributes) span.setAttribute(name, value);
  const format = formats.get(source.localName);
  if (format) {
    const [attribute, value] = format;
    span.setAttribute(attribute, [value, source.getAttribute(attribute)].filter(Boolean).join("; "));
  }
  if (source.childElementCount === 0) return;
  span.textContent = "";
  for (const node of source.childNodes) {
    if (node instanceof Element) appendElement(span, node);
    else appendSpan(span, node.nodeValue);
  }
}

function readLabel(label: unknown) {
  const source = document.createElement("span");
  fill(source, markup(label));
  return source;
}

/** Calls back with each node and its label, which may be given by a function of the node's datum. */
function eachLabel(texts: Texts, label: unknown, write: (node: Element, label: unknown) => void) {
  return texts.each(function (...args) {
    write(this, typeof label === "function" ? label.apply(this, args) : label);
  });
}

/**
 * Extensions for selections in the chart library of a host. Amounts are HTML, which SVG can't contain: `html` writes
 * them as nested spans.
 */
export const svgTextExtensions = {
  html(this: Texts, label: unknown) {
    return eachLabel(this, label, (node, text) => {
      node.textContent = "";
      appendElement(node, readLabel(text));
    });
  },

  last(this: Texts) {
    return this.filter((_datum, index, nodes) => index === nodes.length - 1);
  },

  text(this: Texts, ...args: unknown[]) {
    if (args.length === 0) return this.node()?.textContent ?? "";
    return eachLabel(this, args[0], (node, text) => {
      node.textContent = String(text ?? "");
    });
  },
};
