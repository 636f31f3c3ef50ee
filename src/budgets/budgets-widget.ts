import {
  abort,
  append,
  assetUrls,
  closeDialog,
  DataLoader,
  defaultSubstitutes,
  displayedText,
  dropAlert,
  focusWithoutRing,
  html,
  layOutSkippedRows,
  markupTemplate,
  onPress,
  openDialog,
  prepareAlert,
  quorvane,
  reporter,
  reportIds,
  settings,
  showFailure,
  showLoading,
  storySettings,
  texts,
  WidgetBase,
  watchPictures,
} from "#core";
import { AmountField, highestAmount } from "./amount-field";
import { BudgetChanges, setActive } from "./budget-changes";
import { type Budget, describeChange, hasKey, readBudgets, readRecommendation } from "./budgets";
import { formatBudgets, formatWholeAmount } from "./format-budgets";
import { findPlaces, findRow, followRows, stopButton } from "./moved-rows";
import type { BudgetsContext } from "./templates";

/** Browsers cut a pasted text at the limit of its field: "USD 1,234.56" must not become "USD 1,23". */
const roomForPasted = "USD .00".length;

const errorBox = "tmpl-quorv-widget-story-error";

/** After a tap or a saved change, all budgets stay in place for this time, in milliseconds: the next tap may follow. */
const pauseTime = 1500;

/** Who goes on entering amounts hears of a refused one after this time, in milliseconds. */
const alertDelay = 3000;

/** Resolves to whether the server has saved the change. */
const store = (change: object) =>
  new Promise<boolean>((resolve) => {
    const end = (isSaved: boolean) => () => resolve(isSaved);
    quorvane.setBudgetSettings(change, end(true), end(false));
  });

/**
 * The monthly budgets by category: the customer sets, changes and stops them in their rows. Each row shows and saves its
 * own change. Then the screen is drawn again with the server's data, since new and stopped budgets go to another group,
 * but not while the customer uses one of its controls.
 */
export class BudgetsWidget extends WidgetBase {
  declare element: HTMLElement;
  private readonly recommendation = readRecommendation(this.config.params);
  private readonly alertNotSaved = prepareAlert();
  /** The fields that the customer has used, by their rows. */
  private readonly fields = new Map<HTMLElement, AmountField>();
  private readonly changes = new BudgetChanges(
    (budget, amount) => this.send(budget, amount),
    (budget, isSaved, isAllSent) => this.endChange(budget, isSaved, isAllSent),
  );
  /** Whether to repeat the changes that the server has refused. */
  private repeat?: Promise<boolean>;
  /** Until then a finger or mouse is pressed, or its click or the next budget may follow. */
  private busyUntil = 0;
  /** Aborted when the widget is closed. */
  private readonly life = new AbortController();
  /** Aborted when the budgets that are being loaded are outdated. */
  private loading = new AbortController();
  private readonly loader = new DataLoader<Budget[]>(this.config, {
    request: (onSuccess, onFailure) => {
      if (!this.element.hasChildNodes()) showLoading(this.element, this.config);
      quorvane.getBudgetsCategories(
        (reply) => this.whenUnused(() => onSuccess(reply)),
        () => this.whenUnused(onFailure),
      );
    },
    read: readBudgets,
    name: "the budgets",
    list: "budgets",
  });

  override start(container: Element) {
    super.start(container);
    this.element.dir = storySettings.direction;
    addEventListener("pagehide", () => this.sendEntered(), { signal: this.life.signal });
    this.open();
  }

  override stop() {
    this.sendEntered();
    abort(this.life);
  }

  /** Nothing can wait any longer when the page is left or the next customer starts on it. */
  private sendEntered() {
    for (const field of this.fields.values()) field.leave();
    this.changes.sendCorrections();
  }

  private open() {
    this.element.replaceChildren();
    // The button that led here is gone. From here the focus goes on to the first control.
    if (document.activeElement === document.body) focusWithoutRing(this.element);
    this.load();
  }

  private load() {
    const { element } = this;
    this.loading = new AbortController();
    this.loader.load(this.loading.signal, (budgets) => {
      if (budgets) return this.draw(budgets);
      element.classList.add("quorvane-manage-budgets-error");
      showFailure(element, () => this.open(), { templateId: errorBox });
    });
  }

  /** Does the customer enter, correct or tap something? It would be lost if the screen changed. */
  private isUsed() {
    const isInField = document.activeElement?.matches(".quorv-budget-amount");
    const isBusy = performance.now() < this.busyUntil;
    return isInField || isBusy || this.element.querySelector("dialog[open], [aria-invalid=true]") !== null;
  }

  private whenUnused(change: () => void, latest = Number.POSITIVE_INFINITY) {
    if (this.life.signal.aborted) return;
    if (this.isUsed() && performance.now() < latest) setTimeout(() => this.whenUnused(change, latest), 100);
    else change();
  }

  private draw(budgets: Budget[]) {
    const { element, recommendation } = this;
    const urls = assetUrls("teaser");
    const width = formatWholeAmount(highestAmount).length;
    const context: BudgetsContext = {
      ...formatBudgets(budgets, recommendation),
      assetConfig: { ...urls, assetDirectory: "category_icons", assetExtension: "svg" },
      amountLength: width + roomForPasted,
    };
    const focused = document.activeElement as HTMLElement;
    const hadFocus = element.contains(focused);
    const places = findPlaces(element);
    element.replaceChildren();
    this.fields.clear();
    const screen = append(element, markupTemplate("manage-budgets-template")(context));
    screen?.style.setProperty("--quorv-length", String(width));
    const substitutes = defaultSubstitutes(urls.localBaseUrl);
    watchPictures(element.querySelectorAll(".quorv-image-category"), () => substitutes);
    this.bindDialogs();
    if (!screen) return;
    this.bindRows(screen, budgets);
    if (places.length > 0) {
      // The browser guesses the height of new rows above the view, and the list would move.
      layOutSkippedRows(element);
      followRows(element, places);
    }
    if (!hadFocus) return;
    const row = findRow(screen, focused);
    const button = focused.matches(stopButton) && row?.querySelector<HTMLElement>(stopButton);
    // The page doesn't scroll to a row in another group: the customer goes on around its old place.
    focusWithoutRing(button || row || (screen.querySelector(".quorv-disclaimer-button") as HTMLElement));
  }

  /** The field of a row is set up only when the customer gets to it. */
  private bindRows(screen: HTMLElement, budgets: Budget[]) {
    const { fields, life } = this;
    const { signal } = life;
    const onUse = ({ type, target }: Event) => {
      const control = target as HTMLElement;
      const row = control.closest<HTMLElement>(".quorv-category-wrapper");
      const budget = row && budgets.find((each) => hasKey(each, row.dataset.categoryId));
      if (!budget) return;
      if (type === "focusin") {
        if (control.matches(".quorv-budget-amount") && !fields.has(row))
          fields.set(row, new AmountField(row, signal, (amount) => this.save(budget, amount)));
        return;
      }
      if (control.matches(stopButton)) this.askToStop(row, budget);
      if (!control.matches(".quorv-budget-amount-click")) return;
      row.querySelector<HTMLElement>(".quorv-budget-amount")?.focus();
      fields.get(row)?.confirm();
    };
    for (const type of ["focusin", "click"]) screen.addEventListener(type, onUse);
    const release = () => {
      this.busyUntil = performance.now() + pauseTime;
    };
    screen.addEventListener("pointerdown", () => {
      this.busyUntil = Number.POSITIVE_INFINITY;
      for (const type of ["pointerup", "pointercancel"])
        addEventListener(type, release, { once: true, signal });
    });
  }

  private findDialog = (kind: "disclaimer" | "stop") =>
    this.element.querySelector(`#quorv-${kind}-modal`) as HTMLDialogElement;

  private bindDialogs() {
    const { element } = this;
    const information = element.querySelector(".quorv-disclaimer-button");
    if (information) onPress(information, () => openDialog(this.findDialog("disclaimer")));
    for (const button of element.querySelectorAll(".quorv-close-modal")) {
      button.addEventListener("click", () => closeDialog(button.closest("dialog") as HTMLDialogElement));
    }
  }

  private askToStop(row: HTMLElement, budget: Budget) {
    const dialog = this.findDialog("stop");
    const name = displayedText(budget.budgetKeyDisplayName ?? "");
    const yes = dialog.querySelector<HTMLElement>(".quorv-stop-button-yes");
    const cross = dialog.querySelector(".quorv-stop-close");
    dialog.querySelector(".quorv-stop-text-category")?.replaceChildren(name);
    cross?.setAttribute("aria-label", `${texts.getText("close")}, ${name}`);
    // Screen readers read the question when the dialog opens.
    dialog.ariaLabel = dialog.querySelector(".quorv-stop-text-wrapper")?.textContent ?? null;
    if (yes) {
      yes.onclick = () => {
        closeDialog(dialog);
        this.fields.get(row)?.restore("0");
        showStopped(row);
        focusWithoutRing(row);
        this.save(budget, 0);
      };
    }
    openDialog(dialog);
  }

  private save(budget: Budget, amount: number) {
    abort(this.loading);
    dropAlert(`budget ${budget.budgetKey}`);
    this.changes.save(budget, amount);
  }

  private endChange({ budgetKey }: Budget, isSaved: boolean, isAllSent: boolean) {
    if (!isSaved) this.alertNotSaved(`budget ${budgetKey}`);
    if (!isAllSent || this.life.signal.aborted) return;
    this.loader.dropPayload();
    this.load();
  }

  private async send(budget: Budget, amount: number) {
    const { type, settings } = describeChange(budget, amount, this.recommendation);
    this.report(type, budget);
    const isSaved = (await store(settings)) || ((await this.askToRepeat()) && (await store(settings)));
    if (isSaved) {
      this.busyUntil = Math.max(this.busyUntil, performance.now() + pauseTime);
      setActive(budget, amount);
      quorvane.sendWidgetEvent(this, { eventType: "refreshInsights" });
    }
    return isSaved;
  }

  /** Asks once for all refused changes. Resolves to false if the customer goes on with something else instead. */
  private askToRepeat() {
    const { element, life } = this;
    if (life.signal.aborted) return false;
    this.repeat ??= new Promise<boolean>((resolve) => {
      life.signal.addEventListener("abort", () => resolve(false));
      this.whenUnused(() => {
        // The host may have replaced the content of the page.
        if (this.isUsed() || !element.isConnected) return resolve(false);
        const textSmall = texts.getText("transactionNotSaved");
        const box = html`<dialog class="quorv-modal" aria-label="${textSmall}"></dialog>`;
        const dialog = append(element, box) as HTMLDialogElement;
        const close = (isRepeated: boolean) => () => {
          closeDialog(dialog);
          dialog.remove();
          resolve(isRepeated);
        };
        showFailure(dialog, close(true), { templateId: errorBox, textSmall });
        dialog.oncancel = close(false);
        openDialog(dialog, close(false));
      }, performance.now() + alertDelay);
    }).finally(() => {
      this.repeat = undefined;
    });
    return this.repeat;
  }

  /** Ids that are missing are empty texts: the report would get those of the previous insight. */
  private report(type: string, { budgetKey }: Budget) {
    const { insightId = "", instanceId = "" } = this.config;
    const ids = { insightId, instanceId };
    reporter.report({ type, value: budgetKey, ...(settings.read("budgetsSwapIds") ? reportIds(ids) : ids) });
  }
}

/** A stopped budget has no amount and can't be stopped again. */
function showStopped(row: HTMLElement) {
  row.querySelector(stopButton)?.remove();
  row.querySelector(".quorv-placeholder-amount")?.replaceChildren(formatWholeAmount(0));
  row.querySelector(".quorv-budget-amount")?.setAttribute("data-value", "0");
}
