/** The part of a dialog that the workflow uses. */
export interface ReachedDialog {
  getShortId(): string;
  shouldShow(): boolean;
}

/** The dialogs of a story that are shown or hidden by their condition, in order. */
export class Workflow<Dialog extends ReachedDialog = ReachedDialog> {
  dialogs: Dialog[] = [];
  /** The first dialog that is shown. Its first block gets `isFirstBlock`. */
  firstDialogId?: string;

  pushDlg(dialog: Dialog) {
    this.dialogs.push(dialog);
    if (!this.firstDialogId && dialog.shouldShow()) this.firstDialogId = dialog.getShortId();
  }

  getFirstDialogId() {
    return this.firstDialogId;
  }

  hasDlg(id: string) {
    return this.getDlg(id) !== undefined;
  }

  /** The latest dialog with this id. */
  getDlg(id: string) {
    return this.dialogs.filter((dialog) => dialog.getShortId() === id).pop();
  }

  isLast(dialog: Dialog) {
    return this.dialogs[this.dialogs.length - 1] === dialog;
  }

  getDlgsAfter(dialog: Dialog) {
    return this.dialogs.slice(this.dialogs.indexOf(dialog) + 1);
  }

  /** Removes and returns the dialogs after the given one, or all if none is given. */
  removeDlgsAfter(pivot?: Dialog) {
    const index = pivot ? this.dialogs.indexOf(pivot) : -1;
    return pivot && index < 0 ? [] : this.dialogs.splice(index + 1);
  }
}
