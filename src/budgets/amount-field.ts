import { focusWithoutRing, isOnDesktop, settings } from "#core";
import { formatWholeAmount } from "./format-budgets";
import { decimalAmount, digitsOf, readWrittenAmount, withPlainDigits } from "./written-amount";

/** The highest budget that is accepted. */
export const highestAmount = 100_000;

const isAllowed = (amount: number) =>
  amount >= Number(settings.read("minBudgetAmount")) && amount <= highestAmount;

/**
 * The amount of one category, made when its field first gets the focus. It is saved on leaving the field if the
 * customer has tapped, typed or pressed Enter there, but not if Tab or the phone's "next" has only passed through.
 */
export class AmountField {
  private readonly field: HTMLInputElement;
  private readonly placeholder: HTMLElement;
  private readonly message: HTMLElement;
  /** The saved or recommended amount, which returns if nothing is entered. */
  private initialAmount?: string;
  private isConfirmed = false;
  /** The mark that the customer has written before decimals. In "$1,23" the comma may be left over from "$1,234". */
  private decimalMark?: string;

  constructor(
    private readonly row: HTMLElement,
    signal: AbortSignal,
    private readonly save: (amount: number) => void,
  ) {
    const find = <Found extends HTMLElement>(selector: string) => row.querySelector(selector) as Found;
    this.field = find(".quorv-budget-amount");
    this.placeholder = find(".quorv-placeholder");
    this.message = find(".quov-budget-amount-validation");

    const { field } = this;
    field.addEventListener("focus", () => this.show(), { signal });
    for (const type of ["input", "compositionend"])
      field.addEventListener(type, (event) => this.type(event as InputEvent), { signal });
    field.addEventListener("mousedown", ({ button }) => button === 0 && this.releaseSelection(), { signal });
    // On computers, browsers would select only "$" beside the digits, or "250" of "1 250 €".
    field.addEventListener("dblclick", () => isOnDesktop() && field.select(), { signal });
    // The field keeps the focus while the customer looks at another window or app.
    field.addEventListener("blur", () => document.activeElement !== field && this.leave(), { signal });
    field.addEventListener("keydown", (event) => this.skipMarks(event), { signal });
    field.addEventListener("keydown", ({ key }) => key === "Enter" && this.finish(), { signal });
    // A mouse could drag the selected amount into the field of another category.
    field.addEventListener("dragstart", (event) => event.preventDefault(), { signal });
    this.show();
  }

  /** Replaces the placeholder by the amount, and selects it so that typing overwrites it. */
  private show() {
    const { field, placeholder } = this;
    if (!placeholder.isConnected) return;
    this.initialAmount = field.dataset.value;
    this.showInitialAmount();
    this.removePlaceholder();
    field.select();
    // Safari doesn't scroll to a field whose text is already selected. Under a pressed mouse, nothing may move.
    setTimeout(() => field.matches(":active") || field.scrollIntoView({ block: "nearest" }));
  }

  private showInitialAmount() {
    const amount = Number(this.initialAmount);
    // Digits would join the zero of "$0".
    this.field.value = amount > 0 ? formatWholeAmount(amount) : "";
  }

  /** From now on, an empty field shows "$0" by itself. */
  private removePlaceholder() {
    this.placeholder.remove();
    this.field.placeholder = formatWholeAmount(0);
  }

  /** If Tab or the phone's "next" has led here, a tap places the caret, as a second tap does. */
  private releaseSelection() {
    if (this.isConfirmed || this.placeholder.isConnected) return;
    this.isConfirmed = true;
    // On Android, a tap on a text that a script has selected doesn't place the caret.
    this.field.setSelectionRange(0, 0);
  }

  /** Called for a tap: the shown amount is saved when the customer leaves the field. */
  confirm() {
    // If the customer has left the page and come back, the field still has the focus, but not its amount.
    this.show();
    const { field, isConfirmed } = this;
    this.isConfirmed = true;
    // Browsers may place the caret only after the tap. By then, select() does nothing on iPhones.
    const correctCaret = () => {
      clearTimeout(timer);
      field.removeEventListener("keydown", correctCaret);
      // On Android, the next tap would not place the caret if a script had selected the text again.
      if (field.selectionStart !== field.selectionEnd) return;
      const end = field.value.length;
      // In Hebrew, 0 is to the right of the amount, where customers add a digit.
      const isAtRight = field.selectionEnd === 0 && getComputedStyle(field).direction === "rtl";
      if (!isConfirmed) field.setSelectionRange(0, end);
      else if (isAtRight) field.setSelectionRange(end, end);
      this.skipMarks();
    };
    const timer = setTimeout(correctCaret);
    // On a busy phone, the first key may come before the timer.
    field.addEventListener("keydown", correctCaret);
  }

  /**
   * Keys are meant for the digits, so the caret first leaves the marks. Behind "400 €", Backspace deletes a zero, and ",50"
   * belongs to the amount. In front of "$400", the Delete key deletes the 4.
   */
  private skipMarks({ key = "", isComposing }: Partial<KeyboardEvent> = {}) {
    const { field } = this;
    const caret = field.selectionEnd ?? 0;
    // Arrows must get past a mark, and a Japanese keyboard must find the text that it composes.
    if (field.selectionStart !== caret || /^(Arrow|Shift)/.test(key) || isComposing) return;
    let text = withPlainDigits(field.value);
    // The mark before decimals belongs to the amount, as a digit does.
    if (this.decimalMark)
      text = text.replace(decimalAmount, (_, whole, _mark, decimals) => `${whole}0${decimals}`);
    const place =
      key === "Delete"
        ? caret + text.slice(caret).search(/\d|$/)
        : text.slice(0, caret).replace(/(\d)\D*$/, "$1").length;
    field.setSelectionRange(place, place);
  }

  private finish() {
    this.isConfirmed = true;
    // Leaving the field saves it. From the row, the keyboard goes on to the next control, also if it is drawn again.
    focusWithoutRing(this.row);
  }

  /**
   * Formats the amount after every key. The caret stays behind the same digit. Budgets are whole amounts: decimals stay
   * in the field as they were written, and the amount is rounded.
   */
  private type({ data, inputType, isComposing }: InputEvent) {
    const { field } = this;
    // The placeholder is still there if the customer has come back to the page and types without a tap.
    this.removePlaceholder();
    // Undo puts deleted digits into the text that was formatted since: "$5" became "$51,250".
    if (inputType?.startsWith("history")) this.showInitialAmount();
    const value = withPlainDigits(field.value);
    const written = data ?? (inputType?.startsWith("delete") ? "" : value);
    const mark = decimalAmount.exec(value)?.[2];
    const isWritten = mark && (mark === this.decimalMark || written.includes(mark));
    this.decimalMark = isWritten ? mark : undefined;
    const amount = Math.round(readWrittenAmount(value, this.decimalMark !== undefined));
    this.isConfirmed = true;
    field.dataset.value = String(amount);
    field.setAttribute("aria-invalid", String(!isAllowed(amount)));
    this.message.classList.toggle("quorv-show", !isAllowed(amount));
    // A Japanese keyboard still replaces the text that it composes.
    if (!this.decimalMark && !isComposing) {
      const digitsAfter = digitsOf(value.slice(field.selectionEnd ?? value.length)).length;
      const formatted = digitsOf(value) && formatWholeAmount(amount);
      // "$400" without its 4 stays "$00", so that a 5 makes "$500" of it.
      field.value = digitsOf(formatted).length < digitsAfter ? value : formatted;
      let caret = field.value.length;
      while (digitsOf(field.value.slice(caret)).length < digitsAfter) caret -= 1;
      field.setSelectionRange(caret, caret);
      this.skipMarks();
    }
    // Otherwise only "$123,456" of "$123,456,789" would be in view.
    this.row.style.setProperty("--quorv-typed", String(field.value.length));
  }

  /** Saves what the customer has entered. */
  leave() {
    const { field, isConfirmed } = this;
    // A recommended amount may have decimals, which the field does not show.
    const amount = Math.round(Number(field.dataset.value));
    if (isConfirmed && amount > 0 && isAllowed(amount)) {
      const shown = this.placeholder.querySelector(".quorv-placeholder-amount") ?? this.placeholder;
      shown.textContent = formatWholeAmount(amount);
      this.restore(String(amount));
      this.save(amount);
    } else if (field.ariaInvalid !== "true") this.restore();
  }

  /** Empties the field and shows the placeholder over it again, which stands for this amount. */
  restore(amount = this.initialAmount) {
    const { field, placeholder } = this;
    this.initialAmount = amount;
    this.isConfirmed = false;
    this.decimalMark = undefined;
    field.dataset.value = amount;
    field.value = "";
    field.placeholder = "";
    field.removeAttribute("aria-invalid");
    this.message.classList.remove("quorv-show");
    this.row.style.removeProperty("--quorv-typed");
    field.after(placeholder);
  }
}
