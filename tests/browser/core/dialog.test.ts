/*
 * Opens and closes a real `dialog` element and watches two things: where the focus is, and which
 * presses get through to the page below. Each test starts with a focused Stop button and a closed
 * dialog, since closing must return the focus to the element that had it before. The later tests
 * replace browser features to cover missing modal support and a phone keyboard.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { closeDialog, openDialog } from "#core";

const find = (selector: string) => document.querySelector(selector) as HTMLElement;
const box = () => find("dialog") as HTMLDialogElement;

beforeEach(() => {
  document.body.innerHTML =
    '<button>Stop</button><dialog><p>Really?</p><input type="button" value="Yes"></dialog>';
  // The focus has to be here before `openDialog` runs, or the tests could not tell that it comes
  // back.
  find("button").focus();
});

test("Escape closes a dialog, and the focus returns to where it was", async () => {
  openDialog(box());
  expect(document.activeElement).toBe(find("input"));
  await userEvent.keyboard("{Escape}");
  expect([box().open, document.activeElement]).toEqual([false, find("button")]);
});

test("a dialog can handle Escape itself, however often it is pressed", async () => {
  const onEscape = vi.fn();
  openDialog(box(), onEscape);
  await userEvent.click(find("p"));
  // A browser may close a modal dialog on a repeated Escape even if the page cancelled the first
  // one, so a single press would not prove enough.
  for (let press = 0; press < 4; press++) await userEvent.keyboard("{Escape}");
  expect([box().open, onEscape.mock.calls.length]).toEqual([true, 4]);
});

test.each([
  ["double tap", () => userEvent.dblClick(find("input"))],
  ["key that is pressed twice", () => userEvent.keyboard("{Enter}{Enter}")],
])("a %s closes a dialog, and reaches nothing below it", async (_what, pressTwice) => {
  const onPress = vi.fn();
  // Stop fills the whole window, so once the dialog has closed, the second tap of a double tap
  // lands on it. The second Enter would reach it too, as the focus is back there.
  find("button").style.cssText = "position: fixed; inset: 0";
  find("button").onclick = onPress;
  find("input").onclick = () => closeDialog(box());
  openDialog(box());
  await pressTwice();
  expect([box().open, onPress.mock.calls.length]).toEqual([false, 0]);
  expect(document.activeElement).toBe(find("button"));
  // Screen readers, and taps elsewhere, need not wait.
  find("button").click();
  // The script's click and the tap near the corner, away from the first taps, both count at once,
  // which makes two calls.
  await userEvent.click(find("button"), { position: { x: 5, y: 5 } });
  expect(onPress).toHaveBeenCalledTimes(2);
});

test("a key that is pressed twice opens a dialog, and uses none of its buttons", async () => {
  find("button").onclick = () => openDialog(box());
  find("input").onclick = () => closeDialog(box());
  // The first Enter presses Stop and opens the dialog, which moves the focus to Yes. If the second
  // Enter counted there, the dialog would be closed again.
  await userEvent.keyboard("{Enter}{Enter}");
  expect([box().open, document.activeElement]).toEqual([true, find("input")]);
});

test("a browser without modal dialogs shows the dialog too", async () => {
  const { showModal, close } = HTMLDialogElement.prototype;
  // The prototype is shared by all dialogs, so the native methods are put back even when the test
  // fails.
  onTestFinished(() => void Object.assign(HTMLDialogElement.prototype, { showModal, close }));
  Object.assign(HTMLDialogElement.prototype, { showModal: undefined, close: undefined });
  openDialog(box());
  // Without `showModal` the dialog itself gets the focus, not its first input as in the modal
  // case.
  expect([box().open, document.activeElement]).toEqual([true, box()]);
  closeDialog(box());
  expect([box().open, document.activeElement]).toEqual([false, find("button")]);
});

test("an open dialog is above the keyboard of a phone", () => {
  // This stands in for the browser's visual viewport, with just an event target and the fields set
  // here, so that a test can shrink it at will.
  const view = Object.assign(new EventTarget(), { scale: 1, height: innerHeight, offsetTop: 0 });
  vi.stubGlobal("visualViewport", view);
  // Shrinks the visible height by the given number of pixels and returns the offset that the
  // dialog now has. With 300 the visible height is `innerHeight - 300`, so the offset is 300px.
  const cover = (height: number) => {
    view.height = innerHeight - height;
    view.dispatchEvent(new Event("resize"));
    return box().style.getPropertyValue("--quorv-keyboard");
  };
  box().className = "quorv-modal";
  openDialog(box());
  expect(cover(300)).toBe("300px");
  expect(box().getBoundingClientRect().bottom).toBeLessThanOrEqual(innerHeight - 300);
  expect(cover(0)).toBe("0px");
  closeDialog(box());
  // A closed dialog no longer follows the viewport, so the value stays at the 0px set before.
  expect(cover(300)).toBe("0px");
});
