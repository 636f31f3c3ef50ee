import type { ShownTransactions } from "#blocks";
import {
  append,
  closeDialog,
  defaultSubstitutes,
  dropAlert,
  focusWithoutRing,
  html,
  ignoreSecondTap,
  logger,
  onPress,
  openDialog,
  prepareAlert,
  quorvane,
  reporter,
  settings,
  spokenShare,
  texts,
  watchPictures,
} from "#core";
import type { BlockLayout } from "#processing";
import type { Story } from "#story";
import { type Change, describeChanges, undoChanges, writeChanges } from "./changes";
import { type EditorBlocks, findEditor, layOutEditor, type OpenedTransaction } from "./editor-blocks";
import { prepareEntries } from "./entries";
import { findPart, findParts, textOf } from "./parts";
import { findRegion, showMessage } from "./saved-message";

/**
 * Opens the editor of a story for the transaction of a tapped button. An editor whose data contain a script is
 * not opened.
 */
export function editTransaction(
  story: Story,
  list: ShownTransactions,
  button: HTMLElement,
  editorId = list.configObject.configOptions.modal,
) {
  for (const openEditor of findParts(story.frameEl, ".quorv-modal-wrapper"))
    remove(openEditor as HTMLDialogElement);
  const definition = findEditor(story, editorId);
  const transaction = list.tableObject.find(({ txId }) => String(txId) === button.dataset.id);
  if (!definition || !transaction) return;
  const icon = button
    .closest(".quorv-table-row-wrapper")
    ?.querySelector<HTMLImageElement>(
      ".quorv-tx-col-icon:not(.quorv-tx-col-with-no-icons) .quorv-tx-icon",
    )?.src;
  const opened = { story, list, transaction, icon };
  let blocks: EditorBlocks;
  try {
    blocks = layOutEditor(opened, definition);
  } catch (failure) {
    logger.error(`The editor '${definition.id}' of the story '${story.getId()}' is not shown: ${failure}`);
    return;
  }
  const dialog = drawEditor(opened, blocks);
  const { read, closeList } = prepareEntries(dialog, transaction);

  const close = () => {
    remove(dialog);
    if (button.isConnected) return;
    // The server may have refused an earlier change meanwhile, so that the list was drawn again.
    const newButton = findParts(story.el, `.${button.classList[0]}`).find(
      ({ dataset }) => dataset.id === button.dataset.id,
    );
    if (newButton) focusWithoutRing(newButton);
  };
  const press = (id?: string) => {
    const changes = read();
    // Some stories have no question before closing.
    const hasQuestion = changes.length > 0 && blocks.warning.length > 0;
    if (id === "closeButton" && hasQuestion) showPage(dialog, "warning", "close-page-title-text");
    else if (id === "stayButton") showPage(dialog, "main", "transaction-name");
    else if (id === "closeButton" || id === "leaveButton") close();
    else if (id === "updateButton") {
      close();
      save(opened, changes, blocks);
    }
  };
  for (const control of findParts(dialog, ".quorv-modal-button")) {
    onPress(control, () => {
      if (control.ariaDisabled !== "true") press(control.dataset.id);
    });
  }
  // The back button of a phone works like "Close". If it is pressed again, the browser itself closes the editor.
  dialog.addEventListener("cancel", (event) => {
    event.preventDefault();
    press("closeButton");
  });
  dialog.addEventListener("close", () => remove(dialog));
  findRegion(story.parentEl);
  // When the editor closes, the focus returns to where it is now. Not every tap has moved it to the button.
  focusWithoutRing(button);
  openDialog(dialog, closeList);
}

function remove(dialog: HTMLDialogElement) {
  closeDialog(dialog);
  dialog.remove();
}

/** Adds the closed editor to the story. A block that can't be drawn is left out. */
function drawEditor({ story, list }: OpenedTransaction, blocks: EditorBlocks) {
  const draw = (id: string, block: object = {}) => story.getTemplate(`pstory-block-${id}`)(block);
  const frame = html`<dialog class="quorv-modal-wrapper">${draw("modal")}</dialog>`;
  const dialog = append(story.frameEl, frame) as HTMLDialogElement;
  const box = dialog.firstElementChild as HTMLElement;
  box.classList.add("modal");
  append(box, draw("transaction-modal"));

  for (const [page, drawn] of Object.entries(blocks) as [string, BlockLayout[]][]) {
    for (const block of drawn.filter(({ hideBlock }) => (hideBlock ?? false) === false)) {
      const selector = `.pstory-${page}-block-container > .pstory-block-${block.section ?? "middle"}-container`;
      try {
        append(box.querySelector(selector) as Element, draw(String(block.blockId), block));
      } catch (failure) {
        logger.debug(`The block '${block.blockId}' of the transaction editor is left out: ${failure}`);
      }
    }
    findParts(box, `.quorv-${page}-button`).forEach((button, index, { length }) => {
      button.ariaLabel = `${textOf(button)}, ${spokenShare(index + 1, length)}, `;
    });
  }
  watchPictures(box.querySelectorAll(".quorv-image"), () => defaultSubstitutes(list.localBaseUrl ?? ""));
  const name = findPart(box, ".transaction-name");
  dialog.ariaLabel = textOf(name);
  name.ariaLabel = `${texts.getBuildText("accessibilityTransactionModalText")},${textOf(name)}`;
  return dialog;
}

/** Shows one of the two pages of the editor, and moves the focus to its first text. */
function showPage(editor: HTMLElement, page: keyof EditorBlocks, first: string) {
  // The buttons of both pages are at the same places.
  ignoreSecondTap();
  const shown = "quorv-sub-modal-show";
  findPart(editor, `.${shown}`).classList.remove(shown);
  findPart(editor, `.pstory-${page}-block-container`).classList.add(shown);
  focusWithoutRing(findPart(editor, `.${first}`));
}

/** Changes the story at once. If the server refuses, the change is undone. */
function save(
  { story, list, transaction }: OpenedTransaction,
  changes: readonly Change[],
  { main }: EditorBlocks,
) {
  const refreshesHost = settings.getConfig("enableAutoRefresh") === true;
  const refreshes = refreshesHost && list.autoRefresh === true;
  const written = refreshes ? writeChanges(story.model.facts, transaction, changes) : [];
  const { events, reports } = describeChanges(transaction, changes);
  for (const report of reports) reporter.report({ ...story.reportIds, ...report });
  if (written.length > 0) story.refresh();

  const messageId = `confirmation-text-${refreshes ? "" : "not-"}updated-story`;
  const alertNotSaved = prepareAlert();
  const change = JSON.stringify(events.map(({ assetAlias, assetId }) => [assetAlias, assetId]));
  dropAlert(change);
  const saved = main.find(({ blockId }) => blockId === messageId)?.text;
  quorvane.updateUserDataAssets?.(
    events,
    () => {
      // Only now do new replies to the story's queries contain the change.
      if (refreshes && story.model.knows("query")) story.refresh();
      if (saved) showMessage(story.parentEl, String(saved));
    },
    () => {
      undoChanges(written);
      if (written.length > 0) story.refresh();
      alertNotSaved(change);
    },
  );
  if (refreshesHost) quorvane.sendWidgetEvent(null, { eventType: "refreshInsights", ctxId: "sampleNew" });
}
