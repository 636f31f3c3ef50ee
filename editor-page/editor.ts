/** The native editor control, which owns the toolbar and the keyboard. */
declare const HtmlEditor: {
  updateButtonStatus(status: string, caretOffset: number): void;
  showIME(isShown: boolean): void;
};

/** The commands whose toolbar buttons can be shown as pressed, in the order of the status report. */
const watchedCommands = [
  "insertUnorderedList",
  "insertOrderedList",
  "bold",
  "italic",
  "strikeThrough",
  "underline",
  "foreColor",
  "hiliteColor",
  "insertHorizontalRule",
  "justifyLeft",
  "justifyCenter",
  "justifyRight",
  "justifyFull",
  "indent",
  "outdent",
];

/** The last scroll position and height of the view. The text must not move when the keyboard opens or closes. */
let scrollTop = 0;
let viewHeight = 0;

function reportStatus() {
  scrollTop = window.scrollY;
  viewHeight = window.innerHeight;
  const active = watchedCommands.filter((command) => document.queryCommandState(command));
  const blockFormat = document.queryCommandValue("formatBlock");
  HtmlEditor.updateButtonStatus([...active, blockFormat].filter(Boolean).join(","), caretOffset());
}

function selectedRange() {
  const selection = getSelection();
  return selection?.rangeCount ? selection.getRangeAt(0) : undefined;
}

const elementAt = (node: Node | null | undefined) => (node instanceof Element ? node : node?.parentElement);

/** Number of characters before the end of the selection. */
function caretOffset() {
  const selected = selectedRange();
  if (!selected) return 0;
  const before = document.createRange();
  before.selectNodeContents(document.body);
  before.setEnd(selected.endContainer, selected.endOffset);
  return before.toString().length;
}

function keepTextInPlace() {
  window.scrollTo(0, scrollTop);
  const selected = selectedRange();
  // An empty line has no text to measure.
  const line = selected?.getClientRects()[0] ?? elementAt(selected?.endContainer)?.getBoundingClientRect();
  // If the keyboard now covers the line, it moves up to the edge of the keyboard.
  if (line && line.bottom <= viewHeight) window.scrollBy(0, Math.max(0, line.bottom - window.innerHeight));
}

function toggleHeading(level: string) {
  const selection = getSelection();
  const element = elementAt(selection?.anchorNode);
  // The web view puts a heading around the whole list, and another around that one.
  const aroundList = element?.closest("li")?.closest("h1, h2");
  if (selection && aroundList) unwrap(selection, aroundList);
  if (selection && element?.localName === level) {
    removeFormatting(selection, element);
    document.execCommand("formatBlock", false, "p");
  } else if (aroundList?.localName !== level) {
    document.execCommand("formatBlock", false, level);
  }
}

/** Replaces an element by its content. */
function unwrap(selection: Selection, element: Element) {
  const { anchorNode, anchorOffset, focusNode, focusOffset } = selection;
  element.replaceWith(...element.childNodes);
  if (anchorNode && focusNode) selection.setBaseAndExtent(anchorNode, anchorOffset, focusNode, focusOffset);
}

/** The web view only removes formatting from selected text, so the whole block is selected for a moment. */
function removeFormatting(selection: Selection, block: Element) {
  const { anchorNode, anchorOffset, focusNode, focusOffset } = selection;
  selection.selectAllChildren(block);
  document.execCommand("removeFormat");
  // If an end of the selection was in a removed element, the block stays selected.
  if (anchorNode?.isConnected && focusNode?.isConnected)
    selection.setBaseAndExtent(anchorNode, anchorOffset, focusNode, focusOffset);
}

/** The web view moves the caret to the start of a new list entry. This moves it back to its character. */
function toggleList(command: string) {
  const offset = caretOffset();
  document.execCommand(command);
  const selection = getSelection();
  if (!selection?.isCollapsed) return;
  for (let steps = offset - caretOffset(); steps > 0 && caretOffset() < offset; steps--) {
    selection.modify("move", "forward", "character");
  }
}

Object.assign(window, {
  /** What the native editor control calls. */
  mx_editor: {
    init() {
      document.body.contentEditable = "true";
      document.addEventListener("selectionchange", reportStatus);
      document.addEventListener("touchend", reportStatus);
      window.addEventListener("resize", keepTextInPlace);
      HtmlEditor.showIME(true);
      getSelection()?.selectAllChildren(document.body);
      // The caret must be in the last line, not after it.
      getSelection()?.modify("move", "forward", "documentboundary");
    },

    execCommand(command: string, value?: string) {
      if (command === "h1" || command === "h2") toggleHeading(command);
      else if (command.endsWith("List")) toggleList(command);
      else document.execCommand(command, false, value);
      reportStatus();
      HtmlEditor.showIME(false);
    },
  },
});
