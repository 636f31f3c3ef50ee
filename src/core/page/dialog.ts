import { abort } from "../tools/abort";

/** What had the focus before a dialog opened, where the browser does not keep it. */
const focusBefore = new WeakMap<Element, Element | null>();

const openDialogs = new WeakMap<Element, AbortController>();

/** Passes the height of a phone's keyboard on to the styles, which keep the dialog above it. */
function followKeyboard(dialog: HTMLElement, signal: AbortSignal) {
  const view = window.visualViewport;
  const write = () => {
    // In a page that was drawn larger with two fingers more than the keyboard is out of view.
    const covered = view?.scale === 1 ? innerHeight - view.height - view.offsetTop : 0;
    dialog.style.setProperty("--quorv-keyboard", `${Math.max(0, Math.round(covered))}px`);
  };
  for (const event of ["resize", "scroll"]) view?.addEventListener(event, write, { signal });
  write();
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
  abort(openDialogs.get(dialog));
  const life = new AbortController();
  openDialogs.set(dialog, life);
  followKeyboard(dialog, life.signal);
  if (typeof dialog.showModal === "function") {
    dialog.showModal();
    return;
  }
  // Safari before 15.4: the dialog is shown and works, only Tab can leave it.
  focusBefore.set(dialog, document.activeElement);
  dialog.setAttribute("open", "");
  dialog.focus();
}

export function closeDialog(dialog: HTMLDialogElement) {
  abort(openDialogs.get(dialog));
  if (typeof dialog.close === "function") {
    dialog.close();
    return;
  }
  dialog.removeAttribute("open");
  (focusBefore.get(dialog) as HTMLElement | undefined)?.focus();
}
