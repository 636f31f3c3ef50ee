import { ignoreSecondTap } from "./late-taps";

/** The element that had the focus before a dialog opened, for browsers that do not remember it. */
const previousFocus = new WeakMap<Element, Element | null>();

/** Sets the height of a phone's keyboard in the styles of open dialogs and of the alert, which keep them above it. */
function followKeyboard() {
  const view = window.visualViewport;
  // In a zoomed page, more than the keyboard is out of view.
  const keyboardHeight = view?.scale === 1 ? innerHeight - view.height - view.offsetTop : 0;
  const height = `${Math.max(0, Math.round(keyboardHeight))}px`;
  const boxes = document.querySelectorAll<HTMLElement>(
    "dialog[open], #quorv-responsive-container > [role=alert]",
  );
  for (const box of boxes) box.style.setProperty("--quorv-keyboard", height);
}

/**
 * Called for each dialog and alert that appears. There is one listener for all: a listener of its own would keep a dialog
 * in memory after its widget has closed.
 */
export function stayAboveKeyboard() {
  for (const event of ["resize", "scroll"]) window.visualViewport?.addEventListener(event, followKeyboard);
  followKeyboard();
}

/**
 * Opens a modal `<dialog>`. Escape closes it, or calls `onEscape` instead. The browser keeps the focus inside, and
 * restores it when the dialog closes.
 */
export function openDialog(dialog: HTMLDialogElement, onEscape = () => closeDialog(dialog)) {
  // Otherwise, in older browsers, a tap beside the controls moves the focus out of the dialog, and Escape no longer
  // works.
  dialog.tabIndex = -1;
  ignoreSecondTap();
  // Chromium closes a dialog at the third Escape, even if its "cancel" event is prevented. Preventing the key works.
  dialog.onkeydown = (event) => {
    if (event.key !== "Escape") return;
    event.preventDefault();
    onEscape();
  };
  if (typeof dialog.showModal === "function") dialog.showModal();
  else {
    // Safari before 15.4 has no modal dialogs. It is shown and works, but Tab can leave it.
    previousFocus.set(dialog, document.activeElement);
    dialog.setAttribute("open", "");
    dialog.focus();
  }
  stayAboveKeyboard();
}

export function closeDialog(dialog: HTMLDialogElement) {
  if (!dialog.hasAttribute("open")) return;
  ignoreSecondTap();
  if (typeof dialog.close === "function") {
    dialog.close();
    return;
  }
  dialog.removeAttribute("open");
  (previousFocus.get(dialog) as HTMLElement | undefined)?.focus();
}
