import { alignLinks } from "./align-links";
import { Story } from "./story";
import type { StoryConfig } from "./story-config";

interface PreviewConfig extends StoryConfig {
  dialogId: string;
  /** The index of the marked block frame in the dialog. */
  blockIndex: number;
}

/** Shows one dialog of a story with one block marked, for tools that edit stories. Choices in it have no effect. */
export class StoryPreview extends Story {
  constructor(public override cfg: PreviewConfig) {
    super(cfg);
  }

  protected override renderDialogs() {
    const dialog = this.dialogs.get(this.cfg.dialogId);
    if (dialog) this.showAll(dialog);
  }

  protected override showNext() {
    alignLinks(this.el);
    const frames = this.frameEl.querySelectorAll(".pstory-dialog-frame .pstory-block-frame");
    frames[this.cfg.blockIndex]?.classList.add("pstory-preview-block");
  }

  override continueFrom() {}
}
