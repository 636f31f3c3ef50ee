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

function reportStatus() {
  scrollTop = window.scrollY;
  const active = watchedCommands.filter((command) => document.queryCommandState(command));
  const blockFormat = document.queryCommandValue("formatBlock");
  HtmlEditor.updateButtonStatus([...active, blockFormat].filter(Boolean).join(","), caretOffset());
}

/** Number of characters before the end of the selection. */
function caretOffset() {
  const selection = getSelection();
  if (!selection?.rangeCount) return 0;
  const { endContainer, endOffset } = selection.getRangeAt(0);
  const before = document.createRange();
  before.selectNodeContents(document.body);
  before.setEnd(endContainer, endOffset);
  return before.toString().length;
}

function toggleHeading(level: string) {
  const selection = getSelection();
  const anchor = selection?.anchorNode;
  const element = anchor instanceof Element ? anchor : anchor?.parentElement;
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
  if (anchorNode && focusNode) selection.setBaseAndExtent(anchorNode, anchorOffset, focusNode, focusOffset);
}

Object.assign(window, {
  /** What the native editor control calls. */
  mx_editor: {
    init() {
      document.body.contentEditable = "true";
      document.addEventListener("selectionchange", reportStatus);
      document.addEventListener("touchend", reportStatus);
      window.addEventListener("resize", () => window.scrollTo(0, scrollTop));
      HtmlEditor.showIME(true);
      getSelection()?.selectAllChildren(document.body);
      getSelection()?.collapseToEnd();
    },

    execCommand(command: string, value?: string) {
      if (command === "h1" || command === "h2") toggleHeading(command);
      else document.execCommand(command, false, value);
      reportStatus();
      HtmlEditor.showIME(false);
    },
  },
});
