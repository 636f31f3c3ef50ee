/** Which amounts are allowed, and how they are formatted. */
export interface AmountRules {
  min: number;
  max: number;
  format(amount: number): string;
}

/** An amount with decimals. With a third digit after it, the last mark would stand between thousands. */
const decimalAmount = /^(.*\d)[.,٫](\d{0,2})\D*$/;

const digitsOf = (text: string) => text.replace(/\D/g, "");

/** Arabic, Persian and Japanese keyboards write digits of their own: the last four bits of each are its value. */
const withPlainDigits = (text: string) =>
  text.replace(/[٠-٩۰-۹０-９]/g, (digit) => String(digit.charCodeAt(0) & 15));

/**
 * The amount of one category, made when its field first gets the focus. It is saved on leaving the field if the
 * customer has tapped, typed or pressed Enter there, but not if Tab or the phone's "next" has only passed through.
 */
export class AmountField {
  private readonly field: HTMLInputElement;
  private readonly placeholder: HTMLElement;
  private readonly message: HTMLElement;
  /** The saved or recommended amount. */
  private initialAmount: string;
  private isConfirmed = false;
  /** Has the customer written decimals? In "$1,23" the comma may also be left over from "$1,234". */
  private hasDecimals = false;

  constructor(
    row: HTMLElement,
    private readonly rules: AmountRules,
    signal: AbortSignal,
    private readonly save: (amount: number) => void,
  ) {
    const find = <Found extends HTMLElement>(selector: string) => row.querySelector(selector) as Found;
    this.field = find(".quorv-budget-amount");
    this.placeholder = find(".quorv-placeholder");
    this.message = find(".quov-budget-amount-validation");
    this.initialAmount = this.field.dataset.value ?? "";

    const { field } = this;
    field.addEventListener("focus", () => this.show(), { signal });
    field.addEventListener("input", (event) => this.type(event as InputEvent), { signal });
    field.addEventListener("blur", () => this.leave(), { signal });
    field.addEventListener("keydown", ({ key }) => key === "Enter" && this.finish(), { signal });
    // A mouse could drag the selected amount into the field of another category.
    field.addEventListener("dragstart", (event) => event.preventDefault(), { signal });
    this.show();
  }

  /** Replaces the placeholder by the amount, and selects it so that typing overwrites it. */
  private show() {
    if (!this.placeholder.isConnected) return;
    this.field.value = this.placeholder.querySelector(".quorv-placeholder-amount")?.textContent ?? "";
    this.placeholder.remove();
    this.field.select();
  }

  /** Called for a tap: the shown amount is saved when the customer leaves the field. */
  confirm() {
    this.isConfirmed = true;
  }

  private finish() {
    this.isConfirmed = true;
    this.field.blur();
  }

  /**
   * Formats the amount after every key. The caret stays behind the same digit. Budgets are whole amounts: decimals stay
   * in the field as they were written, and the amount is rounded.
   */
  private type({ data, inputType }: InputEvent) {
    const { field, rules } = this;
    const { selectionEnd } = field;
    const value = withPlainDigits(field.value);
    const written = data ?? (inputType?.startsWith("delete") ? "" : value);
    const parts = decimalAmount.exec(value);
    this.hasDecimals = parts !== null && (this.hasDecimals || /[.,٫]/.test(written));
    const [, whole = value, decimals = ""] = (this.hasDecimals && parts) || [];
    const amount = Math.round(Number(`0${digitsOf(whole)}.${decimals}`));
    const digitsAfter = digitsOf(value.slice(selectionEnd ?? value.length)).length;
    this.isConfirmed = true;
    field.dataset.value = String(amount);
    this.mark(amount > rules.max || amount < rules.min);
    if (this.hasDecimals) return;
    field.value = rules.format(amount);
    const caret = positionBefore(field.value, amount === 0 ? 0 : digitsAfter);
    field.setSelectionRange(caret, caret);
  }

  private mark(isInvalid: boolean) {
    this.field.setAttribute("aria-invalid", String(isInvalid));
    this.message.classList.toggle("quorv-show", isInvalid);
  }

  private leave() {
    const { field, rules, isConfirmed } = this;
    // The field keeps the focus while the customer looks at another window or app.
    if (document.activeElement === field) return;
    // A recommended amount may have decimals, which the field does not show.
    const amount = Math.round(Number(field.dataset.value));
    this.isConfirmed = false;
    if (isConfirmed && amount > 0 && amount >= rules.min && amount <= rules.max) {
      this.initialAmount = String(amount);
      const shown = this.placeholder.querySelector(".quorv-placeholder-amount") ?? this.placeholder;
      shown.textContent = rules.format(amount);
      this.restore();
      this.save(amount);
    } else if (field.ariaInvalid !== "true") this.restore();
  }

  private restore() {
    const { field, placeholder, initialAmount } = this;
    this.hasDecimals = false;
    field.dataset.value = initialAmount;
    field.value = "";
    field.after(placeholder);
  }
}

/**
 * The position in a text that has this many digits after it. If the text has fewer, the position before its first
 * digit.
 */
function positionBefore(text: string, digitsAfter: number) {
  const positions = [...text.matchAll(/\d/g)].map(({ index }) => index);
  const digit = positions[positions.length - digitsAfter - 1];
  return digit === undefined ? (positions[0] ?? text.length) : digit + 1;
}
