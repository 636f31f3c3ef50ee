/** A dialog, as far as the order of dialogs goes. */
interface ReachedDialog {
  getShortId(): string;
  shouldShow(): boolean;
}

/** The dialogs of a story that have been reached, in order. */
export class Workflow<Dialog extends ReachedDialog = ReachedDialog> {
  dialogs: Dialog[] = [];
  /** The first dialog that shows; its first block leads the story. */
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

  /** The newest dialog of this id. */
  getDlg(id: string) {
    return this.dialogs.filter((dialog) => dialog.getShortId() === id).pop();
  }

  isLast(dialog: Dialog) {
    return this.dialogs[this.dialogs.length - 1] === dialog;
  }

  getDlgsAfter(dialog: Dialog) {
    return this.dialogs.slice(this.dialogs.indexOf(dialog) + 1);
  }

  /** Drops the dialogs after the given one, all of them when none is given, and returns them. */
  removeDlgsAfter(pivot?: Dialog) {
    const index = pivot ? this.dialogs.indexOf(pivot) : -1;
    return pivot && index < 0 ? [] : this.dialogs.splice(index + 1);
  }
}
