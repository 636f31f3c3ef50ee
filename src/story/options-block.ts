import { ignoreSecondTap, readOwn } from "#core";
import { Block } from "./block";
import type { PreparedLayout } from "./contracts";

/** The base of blocks in which the customer chooses one of several options. */
export class OptionsBlock<
  Layout extends PreparedLayout & { options: object[] } = PreparedLayout & { options: object[] },
  Version extends object = object,
> extends Block<Layout, Version> {
  /** The latest choice of the customer. */
  currentSelectedOption?: Layout["options"][number];

  /** The elements of the options. */
  protected get optionElements() {
    return this.find(".pstory-button");
  }

  override bindEvents() {
    super.bindEvents();
    for (const element of this.optionElements) {
      element.addEventListener("click", (event) => this.optionClickEvent(event));
    }
    this.bindEvnetsForAnimation();
  }

  /** Only versions animate their options. Hosts know this spelling. */
  bindEvnetsForAnimation() {}

  /** The choice is passed on first, so that the report is sent after the following dialogs were drawn. */
  optionClickEvent(event: Pick<Event, "currentTarget">) {
    const element = event.currentTarget as HTMLElement;
    const chosen = this.optionElements.find(({ classList }) => classList.contains("quorv-selected"));
    const id = this.getOptionId(element);
    if (id === (chosen ? this.getOptionId(chosen) : null)) {
      // The option is already selected, but its action runs at every tap.
      this.runAction(element, this.getOptionById(id));
      return;
    }

    this.onInputSelect(event);
    this.currentSelectedOption = this.getOptionById(id);
    this.parent.notifyEvent(this, "setSelectedValue", this.currentSelectedOption);
    this.runAction(element, this.currentSelectedOption);
    this.reportChoice(element);
  }

  private runAction(element: HTMLElement, context?: Layout["options"][number]) {
    const actionId = element.getAttribute("action-id");
    if (!actionId) return;
    ignoreSecondTap();
    this.parent.notifyEvent(this, "actionEvent", { actionId, context, isStored: true });
  }

  protected getOptionId(element: HTMLElement) {
    return element.getAttribute("pstory-id");
  }

  getOptionById(id: unknown): Layout["options"][number] | undefined {
    return this.layoutInstructions.options.find((option) => String(readOwn(option, "id")) === String(id));
  }

  /** Marks the selected option. */
  onInputSelect({ currentTarget }: Pick<Event, "currentTarget">) {
    for (const element of this.optionElements) {
      element.classList.toggle("quorv-selected", element === currentTarget);
    }
  }

  protected reportChoice(element: HTMLElement) {
    this.notifyReportEvent({ value: this.getReportValue(element), type: this.layoutInstructions.type });
  }

  /** The value for the report of a choice. */
  getReportValue(element: HTMLElement) {
    return element.getAttribute("pstory-type-text") ?? element.getAttribute("pstory-id") ?? "";
  }
}
