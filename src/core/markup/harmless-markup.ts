import createPurifier, { type Config, type DOMPurify } from "dompurify";
import { storySettings } from "../settings/story-settings";
import { parseInert } from "../tools/inert-page";
import { isPlainMap } from "../tools/own-entries";
import { escapeText, Markup, nothing } from "./html";

const allowedTags = "b,big,br,bdi,bdo,div,em,i,li,mark,ol,p,s,small,span,strong,sub,sup,u,ul,wbr".split(",");
const allowedAttributes = ["class", "role", "lang", "dir", "title"];

const purifierOptions: Config = {
  ALLOWED_TAGS: allowedTags,
  ALLOWED_ATTR: [...allowedAttributes, "style"],
  ALLOW_ARIA_ATTR: true,
  ALLOW_DATA_ATTR: false,
};

const textStyles = /^(color|font-weight|font-style|text-decoration(-(color|line|style))?)$/;
/** Names, colours and weights, but no lengths: a thick underline could cover the page. */
const harmlessValue = /^(?!.*url)(?!.*(^|\s)[\d.]+[a-z%])[\w\s#%.,()-]+$/i;

/** Keeps colour, weight, style and decoration of text. Other properties could move or cover parts of the page. */
function cleanStyle(style: string) {
  return style
    .split(";")
    .map((declaration) => declaration.split(":").map((part) => part.trim()))
    .filter(([name = "", value = "", ...rest]) => {
      return textStyles.test(name.toLowerCase()) && harmlessValue.test(value) && rest.length === 0;
    })
    .map((declaration) => declaration.join(": "))
    .join("; ");
}

const withSpans = (content: string) =>
  `[^<]*(?:<span(?: (?:class|role|aria-[a-z]+)='[^'<]*')*>${content}</span>[^<]*)*`;
/**
 * Texts as our own formatters write them: spans, and spans in those. Stories are full of them, so they skip the slow
 * check.
 */
const ownMarkup = new RegExp(`^${withSpans(withSpans("[^<]*"))}$`);

let purifier: DOMPurify | undefined;

function preparePurifier() {
  const created = createPurifier(window);
  created.addHook("uponSanitizeAttribute", (_element, attribute) => {
    if (attribute.attrName !== "style") return;
    attribute.attrValue = cleanStyle(attribute.attrValue);
    attribute.keepAttr = attribute.attrValue !== "";
  });
  return created;
}

const isHarmless = (element: Element) =>
  allowedTags.includes(element.localName) &&
  element.getAttributeNames().every((name) => allowedAttributes.includes(name) || name.startsWith("aria-"));

/** Most texts contain only allowed elements. This check takes a tenth of the time of the purifier. */
function keepIfHarmless(text: string) {
  if (/<[!?]/.test(text)) return undefined;
  const read = parseInert(text);
  return [...read.querySelectorAll("*")].every(isHarmless) ? read.innerHTML : undefined;
}

/** A minus at the start of a text or after a space. Elsewhere it may be a hyphen, as in "3%-5%" or "(03)-1234567". */
const negativeNumber = /(^|\s)((?:<[^<>]*>)*\p{Sc}?[-−](?:<[^<>]*>)*\p{Sc}?\d)(?![^<]*>)/gu;

/**
 * In Hebrew the minus of "-5%" would move behind the digits. An invisible mark keeps it in front. It is only for the
 * page: conditions of stories, apps and the server get texts without it.
 */
export const keepMinusesInFront = <Value>(text: Value) =>
  typeof text === "string" && storySettings.isRtl() ? text.replace(negativeNumber, "$1\u200e$2") : text;

/**
 * Turns a formatted text into markup: formatting elements with harmless attributes stay, everything else is removed.
 * Labels of charts contain `tspan`, which becomes `span`.
 */
export function markup(value: unknown): Markup {
  if (value == null || isPlainMap(value)) return nothing;
  if (value instanceof Markup) return value;
  const written = keepMinusesInFront(String(value));
  if (!written.includes("<")) return Markup.trusted(written);
  const text = written.replace(/<(\/?)tspan\b/gi, "<$1span");
  if (ownMarkup.test(text)) return Markup.trusted(text);
  if (typeof document === "undefined") return Markup.trusted(escapeText(text));
  const harmless = keepIfHarmless(text);
  if (harmless !== undefined) return Markup.trusted(harmless);
  purifier ??= preparePurifier();
  return Markup.trusted(purifier.sanitize(text, purifierOptions));
}
