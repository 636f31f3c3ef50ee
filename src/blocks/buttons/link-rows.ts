import { ButtonsBlock } from "./buttons-block";

/** Rows with a title, a description and a link. */
export class LinkRows extends ButtonsBlock {
  protected override setThemeClasses() {
    this.addThemeClass("brandColor", ".quorv-trivia-button-title");
    const description = ".quorv-trivia-button-description";
    this.addThemeClass("headerColor", `${description}, ${description} span`);
  }
}
