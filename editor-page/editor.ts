/** The native editor control, which owns the toolbar and the keyboard. */
declare const HtmlEditor: {
  updateButtonStatus(status: string, caretOffset: number): void;
  showIME(isShown: boolean): void;
};

/** The commands whose buttons the toolbar may show as pressed, in the order of the status report. */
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

/** Where the text being edited was last seen: the keyboard, coming or going, must not move it away. */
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
  // A line that was in view and is now under the keyboard moves up to its edge.
  if (line && line.bottom <= viewHeight) window.scrollBy(0, Math.max(0, line.bottom - window.innerHeight));
}

function toggleHeading(level: string) {
  const selection = getSelection();
  const element = elementAt(selection?.anchorNode);
  if (selection && element?.localName === level) {
    removeFormatting(selection, element);
    document.execCommand("formatBlock", false, "p");
  } else {
    document.execCommand("formatBlock", false, level);
  }
}

/** The web view removes formatting from selected text only, so a whole block is selected for a moment. */
function removeFormatting(selection: Selection, block: Element) {
  const { anchorNode, anchorOffset, focusNode, focusOffset } = selection;
  selection.selectAllChildren(block);
  document.execCommand("removeFormat");
  // An end that stood in a formatting element has gone with it: then the block stays selected.
  if (anchorNode?.isConnected && focusNode?.isConnected)
    selection.setBaseAndExtent(anchorNode, anchorOffset, focusNode, focusOffset);
}

/** The web view leaves the caret at the front of a new list entry, so it goes back to the character where it was. */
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
      // Into the last line itself, which a caret behind all content would only stand beside.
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
