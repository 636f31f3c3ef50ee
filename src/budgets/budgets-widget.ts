import {
  abort,
  append,
  assetUrls,
  bringIntoView,
  closeDialog,
  DataLoader,
  defaultSubstitutes,
  displayedText,
  focusWithoutRing,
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
  unlessAborted,
  WidgetBase,
  watchPictures,
} from "#core";
import { AmountField, type AmountRules } from "./amount-field";
import {
  type Budget,
  changedBudget,
  hasKey,
  newBudget,
  type Recommendation,
  readBudgets,
  readRecommendation,
  stoppedBudget,
} from "./budgets";
import { formatBudgets, formatWholeAmount } from "./format-budgets";
import type { BudgetsContext } from "./templates";

/** The highest budget that is accepted. */
const highestAmount = 100_000;

/** Browsers cut a pasted text at the limit of its field: "USD 1,234.56" must not become "USD 1,23". */
const roomForPasted = "USD .00".length;

/** The monthly budgets by category: the customer sets, changes and stops them in their rows. */
export class BudgetsWidget extends WidgetBase {
  declare element: HTMLElement;
  private recommendation?: Recommendation;
  /** Aborted when the screen is drawn again: its listeners are removed and its late replies ignored. */
  private view = new AbortController();
  /** Aborted when the widget is closed. Then nothing waits for the replies to changes any more. */
  private life = new AbortController();
  /** How many changes have no reply yet. */
  private awaited = 0;
  /** Alerts the customer who has opened these budgets that a change was not saved. */
  private alertNotSaved = prepareAlert();
  /** The changes that the server has refused once, by their budgets. */
  private readonly refused = new Map<Budget, object>();
  /** Set when the screen has to be drawn again, since a budget was changed. It is called after that. */
  private onDrawn?: () => void;
  /** True from the press of a mouse or finger to the end of its click. */
  private isPressed = false;
  private readonly loader = new DataLoader<Budget[]>(this.config, {
    request: (onSuccess, onFailure) => {
      showLoading(this.element, this.config);
      quorvane.getBudgetsCategories(onSuccess, onFailure);
    },
    read: readBudgets,
    name: "the budgets",
    list: "budgets",
  });

  override start(container: Element) {
    super.start(container);
    this.stop();
    this.life = new AbortController();
    this.awaited = 0;
    this.alertNotSaved = prepareAlert();
    this.recommendation = readRecommendation(this.config.params);
    this.open();
  }

  override stop() {
    if (this.refused.size > 0) this.alertNotSaved();
    this.refused.clear();
    this.onDrawn = undefined;
    abort(this.life);
    abort(this.view);
  }

  /**
   * A field saves its amount when it loses the focus. Removing it would do that too, so its listeners go first. Without
   * a loading animation the budgets stay in view until the reply. As nothing entered there would be saved, their rows
   * are disabled.
   */
  private clear() {
    const { element } = this;
    abort(this.view);
    this.view = new AbortController();
    this.isPressed = false;
    const controls = element.querySelectorAll<HTMLInputElement>(".quorv-category-wrapper input");
    for (const control of controls) control.disabled = true;
    if (controls.length === 0 || settings.read("showLoadingAnimation")) element.replaceChildren();
    element.dir = storySettings.direction;
    return this.view.signal;
  }

  private open(onDrawn?: () => void) {
    const signal = this.clear();
    this.loader.load(signal, (budgets) => {
      if (budgets) {
        this.draw(budgets, signal);
        onDrawn?.();
      } else this.showError();
    });
  }

  private showError(onRetry = () => this.open()) {
    this.config.parentCtrl?.closeLoading();
    this.element.classList.add("quorvane-manage-budgets-error");
    showFailure(this.element, onRetry, { templateId: "tmpl-quorv-widget-story-error" });
  }

  private draw(budgets: Budget[], signal: AbortSignal) {
    const { element, recommendation } = this;
    const urls = assetUrls("teaser");
    const width = formatWholeAmount(highestAmount).length;
    const context: BudgetsContext = {
      ...formatBudgets(budgets, recommendation),
      assetConfig: { ...urls, assetDirectory: "category_icons", assetExtension: "svg" },
      amountLength: width + roomForPasted,
    };
    element.replaceChildren();
    const screen = append(element, markupTemplate("manage-budgets-template")(context));
    screen?.style.setProperty("--quorv-length", String(width));
    const substitutes = defaultSubstitutes(urls.localBaseUrl);
    watchPictures(element.querySelectorAll(".quorv-image-category"), () => substitutes);
    this.bindDialogs();
    this.bindRows(budgets, signal);
    this.watchUse(signal);
  }

  /** The field of a row is set up only when the customer gets to it. */
  private bindRows(budgets: Budget[], signal: AbortSignal) {
    const rules: AmountRules = {
      min: Number(settings.read("minBudgetAmount")),
      max: highestAmount,
      format: formatWholeAmount,
    };
    const fields = new Map<HTMLElement, AmountField>();
    const listen = (type: string, handler: (control: Element, row: HTMLElement, budget: Budget) => void) => {
      const onEvent = ({ target }: Event) => {
        const row = (target as Element).closest<HTMLElement>(".quorv-category-wrapper");
        const budget = row && budgets.find((each) => hasKey(each, row.dataset.categoryId));
        if (budget) handler(target as Element, row, budget);
      };
      this.element.addEventListener(type, onEvent, { signal });
    };
    listen("focusin", (control, row, budget) => {
      if (!control.matches(".quorv-budget-amount") || fields.has(row)) return;
      fields.set(row, new AmountField(row, rules, signal, (amount) => this.setAmount(budget, amount)));
    });
    listen("click", (control, row, budget) => {
      if (control.matches(".quorv-stop-budget-button")) this.askToStop(budget);
      if (!control.matches(".quorv-budget-amount-click")) return;
      row.querySelector<HTMLElement>(".quorv-budget-amount")?.focus();
      fields.get(row)?.confirm();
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

  private askToStop(budget: Budget) {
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
        // The focus has returned to a button that is about to go.
        (document.activeElement as HTMLElement | null)?.blur();
        this.save("BudgetCategoryDeActivation", budget, stoppedBudget(budget));
      };
    }
    openDialog(dialog);
  }

  private setAmount(budget: Budget, amount: number) {
    if (budget.budgetActivation && budget.isBudgeted) {
      this.save("BudgetAmount", budget, changedBudget(budget, amount));
      return;
    }
    const { recommendation } = this;
    const isRecommended = recommendation && hasKey(budget, recommendation.recommendedBudgetKey);
    const created = newBudget(budget, amount, isRecommended ? recommendation : undefined);
    this.save("BudgetCategoryActivation", budget, created);
  }

  private save(type: string, budget: Budget, change: object) {
    this.report(type, budget);
    const scroller = this.element.closest(".quorvane-widgets-wrapper");
    const top = scroller?.scrollTop;
    this.onDrawn = () => {
      if (top) scroller?.scrollTo({ top });
      this.focusRow(budget);
    };
    this.refused.delete(budget);
    this.send(budget, change);
  }

  /** Stores a change. After a failure the customer can repeat it once. If that fails too, it is given up. */
  private send(budget: Budget, change: object, isRepeated = false) {
    const { signal } = this.life;
    const { alertNotSaved } = this;
    const finish = () => {
      this.awaited--;
      if (this.awaited === 0) this.update();
    };
    const onSuccess = () => {
      quorvane.sendWidgetEvent(this, { eventType: "refreshInsights" });
      if (!signal.aborted) finish();
    };
    const onFailure = () => {
      if (isRepeated) alertNotSaved();
      else this.refused.set(budget, change);
      finish();
    };
    this.awaited++;
    quorvane.setBudgetSettings(change, onSuccess, unlessAborted(signal, onFailure, alertNotSaved));
    this.updateSoon();
  }

  /**
   * After a change, draws the screen again with the server's data. Waits for that while the customer is in a row or
   * dialog, or taps something: the tap or amount would be lost.
   */
  private update() {
    const { element, onDrawn, refused } = this;
    const isInUse = element.querySelector(".quorv-category-wrapper input:focus, dialog[open]") !== null;
    if (!onDrawn || isInUse || this.isPressed) return;
    if (this.awaited > 0) {
      this.clear();
      showLoading(element, this.config);
    } else if (refused.size > 0) {
      const changes = [...refused];
      refused.clear();
      this.clear();
      this.showError(() => {
        for (const [budget, change] of changes) this.send(budget, change, true);
      });
    } else {
      this.onDrawn = undefined;
      this.loader.dropPayload();
      this.open(onDrawn);
    }
  }

  /** Only after the current event is the focus on the next control, and a tap there at its end. */
  private readonly updateSoon = () => setTimeout(() => this.update());

  private watchUse(signal: AbortSignal) {
    const { element } = this;
    element.addEventListener("mousedown", () => (this.isPressed = true), { signal });
    const release = () => {
      setTimeout(() => {
        this.isPressed = false;
        this.update();
      });
    };
    addEventListener("mouseup", release, { signal });
    element.addEventListener("focusout", this.updateSoon, { signal });
    element.addEventListener("close", this.updateSoon, { signal, capture: true });
  }

  private focusRow(budget: Budget) {
    const rows = [...this.element.querySelectorAll<HTMLElement>(".quorv-category-wrapper")];
    const row = rows.find(({ dataset }) => hasKey(budget, dataset.categoryId));
    if (!row) return;
    row.tabIndex = -1;
    focusWithoutRing(row);
    bringIntoView(row);
  }

  /**
   * Without an insight the ids are empty texts. If they were missing, the report would get those of the previous
   * insight.
   */
  private report(type: string, { budgetKey }: Budget) {
    const { insightId = "", instanceId = "" } = this.config;
    const ids = { insightId, instanceId };
    const isSwapped = settings.read("budgetsSwapIds");
    reporter.report({ type, value: budgetKey, ...(isSwapped ? reportIds(ids) : ids) });
  }
}
