import {
  append,
  closeDialog,
  focusQuietly,
  followPictures,
  html,
  logger,
  onPress,
  openDialog,
  putFocusAttr,
  quorvane,
  reporter,
  settings,
  texts,
  usualSubstitutes,
} from "#core";
import type { BlockLayout, ModalDefinition } from "#processing";
import { type Changes, describeChanges, settle, takeBack, writeChanges } from "./changes";
import { type EditorBlocks, layOutEditor, type OpenedTransaction } from "./editor-blocks";
import { findRegion, showMessage } from "./saved-message";

const longestTag = 24;

/** Punctuation, but for ` and ~. Letters of all languages, digits and blanks are fine. */
const forbiddenInTags = /[!-/:-@[-_{-}]/;

/** Where a key leads in the open list of categories. */
const steps: Readonly<Record<string, number | undefined>> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1,
};

const say = (id: string) => texts.getText(id, undefined);

/** Opens the editor of a story. One that would bring a script does not open. */
export function editTransaction(opened: OpenedTransaction, definition: ModalDefinition) {
  try {
    new TransactionEditor(opened, layOutEditor(opened, definition));
  } catch (failure) {
    logger.error(
      `The editor '${definition.id}' of the story '${opened.story.getId()}' is not shown: ${failure}`,
    );
  }
}

/** The box in which a customer gives a transaction another category, or a tag of their own. */
class TransactionEditor {
  private readonly dialog: HTMLDialogElement;

  constructor(
    private readonly opened: OpenedTransaction,
    private readonly blocks: EditorBlocks,
  ) {
    const { story, list } = opened;
    const frame = html`<dialog class="quorv-modal-wrapper">${story.getTemplate("pstory-block-modal")({})}</dialog>`;
    this.dialog = append(story.frameEl, frame) as HTMLDialogElement;
    const box = this.dialog.firstElementChild as HTMLElement;
    box.classList.add("modal");
    append(box, story.getTemplate("pstory-block-transaction-modal")({}));
    this.draw("main", blocks.main);
    this.draw("warning", blocks.warning);
    followPictures(this.findAll(".quorv-image"), () => usualSubstitutes(list.localBaseUrl ?? ""));
    this.fillIn();
    this.bindEvents();
    openDialog(this.dialog, () => this.closeList());
    findRegion(story.parentEl);
  }

  private findAll(selector: string) {
    return [...this.dialog.querySelectorAll<HTMLElement>(selector)];
  }

  private find<Found extends HTMLElement = HTMLElement>(selector: string) {
    return this.dialog.querySelector<Found>(selector);
  }

  /** A block that can't be drawn is left out. */
  private draw(section: keyof EditorBlocks, blocks: readonly BlockLayout[]) {
    for (const block of blocks) {
      if ((block.hideBlock ?? false) !== false) continue;
      const place = this.find(
        `.pstory-${section}-block-container > .pstory-block-${block.section ?? "middle"}-container`,
      );
      try {
        if (!place) throw new Error(`There is no section '${block.section}'`);
        append(place, this.opened.story.getTemplate(`pstory-block-${block.blockId}`)(block));
      } catch (failure) {
        logger.debug(`A block of the transaction editor is left out: ${failure}`);
      }
    }
  }

  /** What stands in the editor before the customer changes anything. */
  private fillIn() {
    const { txTag } = this.opened.transaction;
    const { input } = this;
    if (input) {
      input.maxLength = longestTag;
      input.value = String(txTag ?? "");
      input.ariaLabel = this.find(".pstory-block-modal-title")?.textContent?.trim() ?? null;
    }
    for (const box of this.findAll(".quorv-checkbox")) box.classList.add("quorv-checked");
    if (!this.find(".pstory-apply-all-category-checkbox")) this.list?.classList.add("quorv-no-apply-all");
    this.choose(this.categories.find(({ id }) => id === this.selectButton?.dataset.id));

    const name = this.find(".pstory-block-transaction-name .pstory-block-content");
    if (name) name.ariaLabel = `${say("accessibilityTransactionModalText")},${name.textContent?.trim()}`;
    const clearButton = this.find(".quorv-tag-edit-button");
    if (clearButton) clearButton.ariaLabel = say("accessibilityDeleteTag");
    for (const kind of ["main", "warning"]) {
      this.findAll(`.quorv-${kind}-button`).forEach((button, index, { length }) => {
        button.ariaLabel = `${button.textContent?.trim()}, ${positionOf(index, length)}, `;
      });
    }
    this.showState();
  }

  private get input() {
    return this.find<HTMLInputElement>(".quorv-tag-user-input");
  }

  private get list() {
    return this.find(".pstory-categories-list-container");
  }

  private get selectButton() {
    return this.find(".quorv-categories-select-button-container");
  }

  private get categories() {
    return this.findAll(".quorv-category-container");
  }

  /** What differs from the transaction as it is. A tag that can't be saved is no change. */
  private get changes(): Changes {
    const { txCategoryId, txTag } = this.opened.transaction;
    const isForAll = (kind: string) =>
      this.find(`.pstory-apply-all-${kind}-checkbox`)?.classList.contains("quorv-checked") ?? false;
    const changes: Changes = {};

    const id = this.selectButton?.dataset.id;
    if (id && id !== String(txCategoryId)) {
      const name = this.find(".quorv-category-container.quorv-selected")?.getAttribute("value") ?? id;
      changes.category = { id, name, isForAll: isForAll("category") };
    }
    const text = this.input?.value.trim() ?? "";
    if (this.input && text !== String(txTag ?? "") && !forbiddenInTags.test(text)) {
      changes.tag = { text: text || null, isForAll: isForAll("tag") };
    }
    return changes;
  }

  /** Shows what follows from the customer's entries: what can be applied to all, the counter, errors, the button. */
  private showState() {
    const { changes, input } = this;
    const set = (selector: string, state: string, isOn: boolean) => {
      for (const element of this.findAll(selector)) element.classList.toggle(state, isOn);
    };
    set(".pstory-block-apply-all-category-checkbox", "quorv-hide", !changes.category);
    set(".pstory-apply-all-tag-checkbox, .pstory-apply-all-tag-text", "quorv-hide", !changes.tag);
    if (input) {
      const { length } = input.value;
      const counter = this.find(".quorv-tag-character-counter");
      if (counter) {
        counter.textContent = `${length}/${longestTag}`;
        counter.ariaLabel = `${length} ${say("accessibilityOfLbl")} ${longestTag}`;
      }
      const isWrong = forbiddenInTags.test(input.value);
      input.ariaInvalid = String(isWrong);
      set(".pstory-block-tag-user-input", "quorv-edited", length > 0);
      set(".pstory-block-tag-user-input, .quorv-text-validation", "quorv-error", isWrong);
    }
    const updateButton = this.find(".quorv-updateButton");
    if (updateButton) {
      const hasChanged = Object.keys(changes).length > 0;
      updateButton.classList.toggle("quorv-disabled", !hasChanged);
      updateButton.ariaDisabled = String(!hasChanged);
    }
    for (const box of this.findAll(".quorv-checkbox")) {
      const state = box.classList.contains("quorv-checked")
        ? "accessibilityChecked"
        : "accessibilityUnchecked";
      box.ariaLabel = `${box.getAttribute("value")},${say("accessibilityCheckBox")},${say(state)},`;
    }
  }

  private bindEvents() {
    const { dialog, input, selectButton } = this;
    const bind = (selector: string, answer: (control: HTMLElement) => void) => {
      for (const control of this.findAll(selector)) onPress(control, () => answer(control));
    };
    if (selectButton) onPress(selectButton, () => (this.isListOpen ? this.closeList() : this.openList()));
    bind(".quorv-category-container", (category) => {
      this.choose(category);
      this.closeList();
      this.showState();
    });
    bind(".quorv-checkbox", (box) => {
      box.classList.toggle("quorv-checked");
      this.showState();
    });
    bind(".quorv-tag-edit-button", () => {
      if (!input) return;
      input.value = "";
      input.focus();
      this.showState();
    });
    input?.addEventListener("input", () => this.showState());
    bind(".quorv-modal-button", ({ dataset }) => this.press(dataset.id));
    // The browser may close it by itself, as the back button of a phone does.
    dialog.addEventListener("close", () => dialog.remove());
    dialog.addEventListener("keydown", (event) => this.moveInList(event));
    dialog.addEventListener("click", ({ target }) => {
      if (!this.list?.contains(target as Element)) this.closeList();
    });
  }

  private get isListOpen() {
    return this.list?.classList.contains("open") ?? false;
  }

  private openList() {
    this.list?.classList.add("open");
    this.selectButton?.setAttribute("aria-expanded", "true");
    putFocusAttr(this.categories);
    this.categories[0]?.focus();
  }

  private closeList() {
    if (!this.isListOpen) return;
    this.list?.classList.remove("open");
    this.selectButton?.setAttribute("aria-expanded", "false");
    this.selectButton?.focus();
  }

  /** In the open list Tab and the arrow keys lead from category to category. */
  private moveInList(event: KeyboardEvent) {
    const { categories } = this;
    const position = categories.indexOf(document.activeElement as HTMLElement);
    const step = event.key === "Tab" ? (event.shiftKey ? -1 : 1) : steps[event.key];
    if (!step || position < 0) return;
    event.preventDefault();
    categories[position + step]?.focus();
  }

  /** Shows a category as the chosen one. */
  private choose(chosen?: HTMLElement) {
    const { selectButton, categories } = this;
    if (selectButton && chosen) {
      const name = chosen.getAttribute("value") ?? "";
      selectButton.dataset.id = chosen.id;
      selectButton.ariaLabel = `${say("accessibilityDropDownCategories")}, ${name}`;
      const [text, icon] = [".quorv-drop-down-category-name", ".quorv-drop-down-category-icon"].map((part) =>
        selectButton.querySelector(part),
      );
      if (text) text.textContent = name;
      icon?.setAttribute("src", chosen.querySelector("img")?.src ?? "");
    }
    categories.forEach((category, index) => {
      const isChosen = category === chosen;
      category.classList.toggle("quorv-selected", isChosen);
      const words = [
        category.getAttribute("value"),
        say("accessibilityTransactionModalButton"),
        positionOf(index, categories.length),
      ].join(",");
      category.ariaLabel = isChosen ? `${words}, ${say("accessibilitySelected")}` : words;
    });
  }

  private press(id?: string) {
    const { changes } = this;
    const hasChanged = Object.keys(changes).length > 0;
    if (id === "updateButton" && hasChanged) this.save(changes);
    else if (id === "closeButton" && hasChanged)
      this.turnTo("warning", ".pstory-block-close-page-title-text");
    else if (id === "stayButton") this.turnTo("main", ".pstory-block-transaction-name");
    else if (id === "closeButton" || id === "leaveButton") this.close();
  }

  /** Shows the other page of the editor. */
  private turnTo(section: keyof EditorBlocks, first: string) {
    for (const name of ["main", "warning"]) {
      this.find(`.pstory-${name}-block-container`)?.classList.toggle(
        "quorv-sub-modal-show",
        name === section,
      );
    }
    const text = this.find(`${first} .pstory-block-content`);
    if (text) focusQuietly(text);
  }

  private close() {
    closeDialog(this.dialog);
    this.dialog.remove();
  }

  /** The story changes at once. When the server refuses, it returns to what it was. */
  private save(changes: Changes) {
    const { story, list, transaction } = this.opened;
    const refreshesHost = settings.getConfig("enableAutoRefresh") === true;
    const refreshes = refreshesHost && list.autoRefresh === true;
    const written = refreshes ? writeChanges(story.model.facts, transaction, changes) : [];
    const { events, reports } = describeChanges(transaction, changes);
    for (const report of reports) {
      // Crossed on purpose, as in all reports.
      const { instanceId: insightId } = quorvane.config;
      reporter.report({ ...report, insightId, instanceId: story.insight?.id });
    }
    this.close();
    if (written.length > 0) story.refresh();

    const message = `confirmation-text-${refreshes ? "" : "not-"}updated-story`;
    const saved = this.blocks.main.find(({ blockId }) => blockId === message);
    quorvane.updateUserDataAssets?.(
      events,
      () => {
        settle(written);
        // A transaction that is in no fact came from the server, which now has it right.
        if (refreshes && written.length === 0) story.refresh();
        if (saved?.text) showMessage(story.parentEl, String(saved.text));
      },
      () => {
        takeBack(written);
        if (written.length > 0) story.refresh();
        showMessage(story.parentEl, texts.getText("inboxTechnicalIssues"), true);
      },
    );
    if (refreshesHost) quorvane.sendWidgetEvent(this, { eventType: "refreshInsights", ctxId: "sampleNew" });
  }
}

const positionOf = (index: number, count: number) => `${index + 1} ${say("accessibilityOutOfTxt")} ${count}`;
