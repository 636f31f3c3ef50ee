import {
  buildNavigation,
  clickWithKeys,
  extractContent,
  ignoreDoubleTaps,
  isShown,
  type PlainMap,
  parseEmoji,
  readOwn,
  texts,
  trackFocus,
} from "#core";
import { moveFocusInside, OptionsBlock } from "#story";
import { markChoice } from "./mark-choice";
import type { ShownButton, ShownButtons } from "./templates";

/** Elements that browsers don't click for both Enter and the space bar. */
const needKeyClicks =
  ".pstory-radio-button, [type=radio], .quorv-trivia-button, .pstory-link-navigateTo:not([href])";

const verticalSteps: Readonly<Record<string, number | undefined>> = { ArrowDown: 1, ArrowUp: -1 };

/** Buttons, toggles, answers and links. A choice is stored and the story continues; a link leaves the story. */
export class ButtonsBlock extends OptionsBlock<ShownButtons, { template: string }> {
  protected get templateId() {
    return this.version.template;
  }

  override getHtmlTemplateId(_class: string) {
    return this.templateId;
  }

  override beforeRender(el: HTMLElement, layout: ShownButtons) {
    super.beforeRender(el, layout);
    layout.typeRadio = layout.class?.includes("quorv-radio-buttons");
    layout.options = layout.options.map((option) => {
      const text = parseEmoji(option.text);
      const isAnswer = layout.typeRadio && !isShown(option.navigateTarget);
      return {
        ...option,
        text: isAnswer ? text : extractContent(text),
        ...(option.type === "toggle" && { toggleState: `${option.class}-${option.id}` }),
      };
    });
    // Conditions of the story read this record until the customer chooses.
    if (!layout.options.some(({ selected }) => selected)) {
      this.parent.notifyEvent(this, "setSelectedValue", { context: null });
    }
  }

  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    const { typeRadio } = this.layoutInstructions;
    if (this.frameEl) {
      if (typeRadio) trackFocus(this.frameEl);
      markChoice(this.frameEl, typeRadio);
    }
    this.setThemeClasses();
  }

  protected setThemeClasses() {
    if (!this.frameEl?.classList.contains("quorv-secondary")) {
      const buttons = "div:not(.quorv-trivia-button-col) > .pstory-button:not(.pstory-radio-button)";
      this.addThemeClass("brandColor", buttons, "background");
    }
    this.addThemeClass("brandColor", ".pstory-radio-button label");
    this.addThemeClass("brandColor", ".pstory-radio-button label", "answer");
  }

  override bindEvents() {
    super.bindEvents();
    if (this.frameEl) clickWithKeys(this.frameEl, needKeyClicks);
    this.frameEl?.addEventListener("keydown", (event) => {
      // Otherwise the browser would choose the next answer when it only gets the focus, or scroll the story.
      const isAnswer = (event.target as Element).closest(".pstory-radio-button");
      if (isAnswer && event.key.startsWith("Arrow")) event.preventDefault();
    });
    for (const link of this.find(".pstory-link-navigateTo")) {
      const row = link.closest<HTMLElement>(".quorv-trivia-button");
      (row ?? link).tabIndex = 0;
      if (row) makeRowClickable(row, link);
    }
  }

  protected override get arrowStops() {
    return this.optionElements.filter((element) => element.matches(".pstory-radio-button"));
  }

  /** Answers are below each other, so the up and down keys move through them too. */
  protected override keyUpEvent(event: KeyboardEvent) {
    const step = event.target === event.currentTarget ? undefined : verticalSteps[event.key];
    if (step) moveFocusInside(this.arrowStops, event, step);
    else super.keyUpEvent(event);
  }

  override optionClickEvent(event: Event) {
    const element = event.currentTarget as HTMLElement;
    const option = this.layoutInstructions.options[this.optionElements.indexOf(element)];
    // Links have no real address, and a label would choose the first answer with its id on the whole page.
    if (!(event.target as Element).matches("[type=radio]")) event.preventDefault();
    const isLink = element.matches(".pstory-link-navigateTo");
    if (option && isLink && hasTarget(option)) this.openLink(option);
    // A row without a target is only text.
    else if (!element.closest(".quorv-trivia-button")) super.optionClickEvent(event);
  }

  protected override getOptionId(element: HTMLElement) {
    return super.getOptionId(element) ?? element.getAttribute("id");
  }

  override getOptionById(id: unknown) {
    const half = this.layoutInstructions.options.find(({ toggleState }) => toggleState && toggleState === id);
    return half ?? super.getOptionById(id);
  }

  override onInputSelect(event: Event) {
    super.onInputSelect(event);
    if (this.frameEl) markChoice(this.frameEl, this.layoutInstructions.typeRadio);
  }

  /** The report of an answer to a question says whether it was right. */
  protected override reportChoice(element: HTMLElement) {
    if (!this.layoutInstructions.typeRadio) {
      super.reportChoice(element);
      return;
    }
    const isRight = this.currentSelectedOption?.answer === "true";
    this.notifyReportEvent({ value: texts.getText(isRight ? "right" : "wrong"), type: "Quiz" });
  }

  private readonly openLink = ignoreDoubleTaps(({ action, navigateTarget, payload }: ShownButton) => {
    if (action) this.doActionNavigation({ actionId: action });
    else this.doNavigateToPage({ navigateTarget, ...(isShown(payload) && { payload }) });
  });

  /** The host may close the page, so it is called only after the click has been handled. */
  doNavigateToPage(target: PlainMap) {
    this.notifyReportEvent({ value: target.navigateTarget ?? "", type: "Navigation" });
    const navigation = buildNavigation({ payload: target });
    setTimeout(() => this.parent.notifyEvent(this, "doNavigateToPage", navigation));
  }

  doActionNavigation(action: { actionId: string }) {
    const payload = this.parent.getAction(action.actionId)?.payload;
    this.notifyReportEvent({ value: readOwn(payload, "navigateTarget") ?? "", type: "Navigation" });
    setTimeout(() => this.parent.notifyEvent(this, "actionEvent", action));
  }
}

const hasTarget = ({ navigateTarget, action }: ShownButton) => isShown(navigateTarget) || Boolean(action);

/** A tap anywhere on a row follows its link. The row is the control: the link itself takes neither taps nor focus. */
function makeRowClickable(row: HTMLElement, link: HTMLElement) {
  link.inert = true;
  row.addEventListener("click", ({ target }) => {
    if (target !== link) link.click();
  });
}
