import { defaultPicture, ignoreDoubleTaps, onPress, settings, spokenText, storySettings } from "#core";
import { Block } from "#story";
import { findFolder, substituteOf } from "../images/picture-settings";
import type { ShownTextBoxes } from "./text-box-templates";

/** A few figures side by side, each with a label and perhaps an icon. */
export class TextBoxes extends Block<ShownTextBoxes> {
  /** Either all boxes have icons or none: a box without its own icon gets the default one. */
  protected override completeLayout(layout: ShownTextBoxes) {
    const config = this.getBoxesConfigs();
    return {
      config: {
        ...config,
        renderBoxIcons: config.showBoxesIcons && layout.options.some(({ image }) => image),
      },
      ...findFolder(layout, config),
    };
  }

  /** Versions of hosts return their own settings. */
  getBoxesConfigs() {
    return {
      showBoxesIcons: settings.read("showBoxesIcons"),
      ...defaultPicture,
      defaultAssetExtension: settings.read("defaultIconExtension"),
    };
  }

  protected setThemeClasses() {
    this.addThemeClass("headerColor", ".quorv-label");
    this.addThemeClass("brandColor", ".quorv-value");
  }

  override afterRender(el: HTMLElement) {
    this.setThemeClasses();
    const values = this.find(".quorv-value");
    const fitValues = () => values.forEach(fitIntoBox);
    const sizes = new ResizeObserver(fitValues);
    for (const value of values) {
      describeBox(value);
      sizes.observe(value);
    }
    // The browser reports the sizes in a dialog when it comes near the view, but prints all dialogs.
    addEventListener("beforeprint", fitValues, { capture: true, signal: this.signal });
    el.closest(".pstory-dialog-frame")?.classList.add("pstory-dialog-frame-text-box");
  }

  override bindEvents() {
    super.bindEvents();
    for (const button of this.find(".pstory-button")) {
      // The dialog around it must not handle the tap too.
      button.addEventListener("click", (event) => event.stopPropagation());
      const runAction = ignoreDoubleTaps(() => this.runAction(button.getAttribute("action-id")));
      onPress(button, runAction);
    }
    const substitute = substituteOf(this.getBoxesConfigs());
    this.watchPictures(() => substitute);
  }

  private runAction(actionId: string | null) {
    if (!actionId) return;
    this.parent.notifyEvent(this, "actionEvent", { actionId });
    this.notifyReportEvent({ value: actionId, type: "actionEvent" });
  }
}

/** Makes a box one text for screen readers, with its value before its label. */
function describeBox(value: Element) {
  const box = value.parentElement;
  const label = box?.querySelector(".quorv-label")?.textContent;
  box?.setAttribute("aria-label", `${spokenText(value)}, ${label}, `);
}

/** Makes a value smaller that is wider than its box. Cut off, $1,842.15 would read $1,842.1. */
function fitIntoBox({ style, clientWidth, scrollWidth }: HTMLElement) {
  style.transform = "";
  if (scrollWidth <= clientWidth) return;
  style.transform = `scale(${(clientWidth - 2) / scrollWidth})`; // the last pixel of a row is cut off
  style.transformOrigin = storySettings.isRtl() ? "right" : "left";
}
