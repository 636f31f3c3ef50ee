import { Story } from "./story";
import type { StoryConfig } from "./story-config";

interface PreviewConfig extends StoryConfig {
  dialogId: string;
  /** Which block frame of the dialog is marked, counted from 0 in the order of the page. */
  blockIndex: number;
}

/** One dialog of a story with one of its blocks marked, for tools that edit stories. Choices in it lead nowhere. */
export class StoryPreview extends Story {
  constructor(override readonly cfg: PreviewConfig) {
    super(cfg);
  }

  protected override renderDialogs() {
    const dialog = this.dlgCfgMap.get(this.cfg.dialogId);
    if (!dialog) return;
    this.showDialog(dialog, () => {
      this.blockSessionManager.alignLinks();
      const frames = this.frameEl.querySelectorAll(".pstory-dialog-frame .pstory-block-frame");
      frames[this.cfg.blockIndex]?.classList.add("pstory-preview-block");
    });
  }

  override continueFrom() {}
}
