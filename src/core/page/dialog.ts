/** What had the focus before a dialog opened, where the browser does not keep it. */
const focusBefore = new WeakMap<Element, Element | null>();

/**
 * Passes the height of a phone's keyboard on to the styles, which keep open dialogs above it. One listener serves them
 * all: it would keep a dialog of its own in memory when a widget ends with the dialog open.
 */
function followKeyboard() {
  const view = window.visualViewport;
  // In a page that was drawn larger with two fingers more than the keyboard is out of view.
  const covered = view?.scale === 1 ? innerHeight - view.height - view.offsetTop : 0;
  const height = `${Math.max(0, Math.round(covered))}px`;
  for (const dialog of document.querySelectorAll<HTMLElement>("dialog[open]"))
    dialog.style.setProperty("--quorv-keyboard", height);
}

/**
 * Opens a `<dialog>` over the page, which waits behind it. Escape closes it, or calls `onEscape` instead. The
 * browser keeps the focus inside, and gives it back when the dialog closes.
 */
export function openDialog(dialog: HTMLDialogElement, onEscape = () => closeDialog(dialog)) {
  // In older browsers a tap beside the controls otherwise takes the focus, and so the keys, out of the dialog.
  dialog.tabIndex = -1;
  // Chromium closes a dialog at the third Escape even when its "cancel" event is prevented. The key can be prevented.
  dialog.onkeydown = (event) => {
    if (event.key !== "Escape") return;
    event.preventDefault();
    onEscape();
  };
  if (typeof dialog.showModal === "function") dialog.showModal();
  else {
    // Safari before 15.4: the dialog is shown and works, only Tab can leave it.
    focusBefore.set(dialog, document.activeElement);
    dialog.setAttribute("open", "");
    dialog.focus();
  }
  for (const event of ["resize", "scroll"]) window.visualViewport?.addEventListener(event, followKeyboard);
  followKeyboard();
}

export function closeDialog(dialog: HTMLDialogElement) {
  if (typeof dialog.close === "function") {
    dialog.close();
    return;
  }
  dialog.removeAttribute("open");
  (focusBefore.get(dialog) as HTMLElement | undefined)?.focus();
}
