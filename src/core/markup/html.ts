/**
 * Markup that is safe to put on the page. Only `html` and `markup()` create it, so a text from a server can never
 * become markup by accident.
 */
export class Markup {
  private constructor(private readonly text: string) {}

  toString() {
    return this.text;
  }

  /** The caller must have escaped or cleaned the text. */
  static trusted(text: string) {
    return new Markup(text);
  }
}

export type MarkupValue = Markup | string | number | boolean | null | undefined | readonly MarkupValue[];

export const nothing = Markup.trusted("");

const entities: Record<string, string> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#x27;",
  "`": "&#x60;",
  "=": "&#x3D;",
};
const special = /[&<>"'`=]/;
const everySpecial = /[&<>"'`=]/g;

/** Escapes a text for content and for quoted attributes. */
export function escapeText(text: string) {
  return special.test(text) ? text.replace(everySpecial, (character) => entities[character] ?? "") : text;
}

function write(value: MarkupValue): string {
  if (value == null) return "";
  if (typeof value === "string") return escapeText(value);
  if (value instanceof Markup) return value.toString();
  // The server may send a map instead of a text.
  if (typeof value === "object") return Array.isArray(value) ? value.map(write).join("") : "";
  return String(value);
}

const quotedValues = new WeakMap<TemplateStringsArray, boolean[]>();

/** For each value of a template: is it inside a quoted attribute? */
function findQuotedValues(strings: TemplateStringsArray) {
  let inTag = false;
  let quote = "";
  return strings.map((part) => {
    for (const character of part) {
      if (quote) quote = character === quote ? "" : quote;
      else if (inTag && (character === '"' || character === "'")) quote = character;
      else if (character === "<") inTag = true;
      else if (character === ">") inTag = false;
    }
    return quote !== "";
  });
}

/**
 * Writes markup. Every value is escaped, except other markup. Null and absent values print nothing, but `false` prints
 * "false": use `when` for conditions.
 */
export function html(strings: TemplateStringsArray, ...values: MarkupValue[]) {
  let quoted = quotedValues.get(strings);
  if (!quoted) {
    quoted = findQuotedValues(strings);
    quotedValues.set(strings, quoted);
  }
  let text = strings[0] ?? "";
  for (let i = 0; i < values.length; i++) {
    const written = write(values[i]);
    // Formatted texts may contain quotes, which would end the attribute.
    text += (quoted[i] ? written.replaceAll('"', "&quot;") : written) + strings[i + 1];
  }
  return Markup.trusted(text);
}

/** Is a value true in a condition of markup? 0, an empty text and an empty list are not. */
export const isShown = (value: unknown) => (Array.isArray(value) ? value.length > 0 : Boolean(value));

/** Writes markup only if a condition is true. `then` gets the value of the condition. */
export function when<T>(
  condition: T,
  then: (value: NonNullable<T>) => MarkupValue,
  otherwise: () => MarkupValue = () => nothing,
): MarkupValue {
  return isShown(condition) ? then(condition as NonNullable<T>) : otherwise();
}
