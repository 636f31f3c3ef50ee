/*
 * Draws the budgets screen as markup and registers its two templates by name. The widget draws
 * "manage-budgets-template" with a `BudgetsContext`; `budgetsScreen` then lays out the groups and
 * the two dialogs, and passes the rows to "single-budget-category-template" with the shared data
 * and the flag of their group. No events are bound here: the widget and the code for moved rows
 * find their elements by the classes, ids and data attributes written below, so these have to
 * change together.
 */
import {
  displayedText,
  html,
  type MarkupValue,
  markup,
  partTemplate,
  pictureAddress,
  registerTemplates,
  texts,
  when,
} from "#core";
import type { Budget, BudgetGroup } from "./budgets";
import type { FormattedBudgets } from "./format-budgets";

/** What the rows share. */
interface SharedContext {
  texts: FormattedBudgets["texts"];
  recommendedPayload?: FormattedBudgets["recommendedPayload"];
  assetConfig: { baseUrl: string; assetDirectory: string; assetExtension: string };
  /** How many characters the field of an amount takes. */
  amountLength: number;
}

/**
 * The widget builds this for a draw: the result of `formatBudgets`, plus the addresses of the
 * pictures and the room in the field.
 */
export interface BudgetsContext extends SharedContext {
  categories: Record<BudgetGroup, ShownBudget[]>;
}

/** A category with its amounts as they are written. */
interface ShownBudget extends Budget {
  budgetAvgMonthlySpendingFormatted?: string;
  /**
   * Which of these is filled depends on the group: subscribed and available categories get
   * `budgetAmountFormatted`, recommended ones `recommendedBudgetAmountFormatted`.
   */
  budgetAmountFormatted?: string;
  recommendedBudgetAmountFormatted?: string;
}

interface RowContext extends ShownBudget, SharedContext {
  /**
   * These two come from the section that draws the row. Rows of available categories get neither
   * from it.
   */
  recommended?: boolean;
  subscribed?: boolean;
}

/** The percent sign needs a number. Without any text the line is left out. */
function reasonOf({ recommendedPayload }: RowContext) {
  const { percentage, trend, majorTrend } = recommendedPayload ?? {};
  // With 20 and a trend text the line is "20%" followed by that text. A major trend stands without
  // its figure. The number 0 is kept, as "0%", so a plain check for a falsy value wouldn't do
  // here.
  const figure = majorTrend || percentage == null || percentage === "" ? "" : `${percentage}%`;
  return [figure, trend].filter(Boolean).join(" ");
}

/**
 * The name must be a key of `templates` at the end of the module, where `drawCategory` is
 * registered under it.
 */
const category = partTemplate("single-budget-category-template");

const drawCategory = (row: RowContext) => {
  const { budgetKeyDisplayName = "", recommended, recommendedPayload, texts, assetConfig } = row;
  // For the labels, which are attributes. The visible name is drawn from the original text with
  // `markup` instead.
  const name = displayedText(budgetKeyDisplayName);
  // Written into `data-category-id`, by which the widget finds the budget of a row and `findRow`
  // finds the same category after a redraw. Attributes are texts, so `hasKey` compares the key 12
  // with "12" as texts.
  const key = String(row.budgetKey ?? "");
  // The number for `data-value` and the text for the placeholder must come from the same source. A
  // recommended row takes both from the recommendation, not from the category's own amount.
  // `showStopped` likewise sets both when a budget is stopped.
  const amount = recommended ? recommendedPayload?.recommendedBudgetAmount : row.budgetAmount;
  const written = recommended ? row.recommendedBudgetAmountFormatted : row.budgetAmountFormatted;
  // The field and the button beside it share the class `quorv-budget-amount-click`, so a click on
  // either focuses the field and confirms its amount. The button is out of the tab order, since
  // the keyboard reaches the field itself. The stop button exists just in subscribed rows, and the
  // widget removes it from the row as soon as the customer stops the budget.
  return html`
    <div class="pstory-block-frame pstory-block-category"><div class="pstory-block-container"><div class="pstory-block-content">
      <div class="quorv-category-wrapper" data-category-id="${key}">
        <div class="quorv-category-data-wrapper">
          <div class="quorv-image-category-wrapper">
            <img class="quorv-image-category loading" src="${pictureAddress(assetConfig, key)}" alt="">
          </div>
          <div class="quorv-category-data">
            <div class="quorv-category-name">${markup(budgetKeyDisplayName)}</div>
            <div class="quorv-category-avg">${when(
              row.budgetAvgMonthlySpendingFormatted,
              (average) => html`${markup(average)} ${markup(texts.monthlyAvg)}`,
            )}</div>
            ${when(
              row.subscribed,
              () => html`
                <input type="button" class="quorv-stop-budget-button" aria-label="${texts.stopBudgetTitle}, ${name}">`,
            )}
            <div class="quorv-budget-amount-wrapper">
              <input class="quorv-budget-amount quorv-budget-amount-click" type="text" inputmode="decimal" maxlength="${row.amountLength}" autocomplete="off" data-value="${amount}" aria-label="${name}">
              <span class="quorv-placeholder"><span class="quorv-placeholder-amount">${markup(written)}</span>${when(
                recommended,
                () =>
                  html`<span class="quorv-placeholder-text">${markup(texts.recommendedPlaceHolder)}</span>`,
              )}</span>
              <input type="button" class="quorv-budget-amount-click quorv-budget-amount-button" tabindex="-1" aria-label="${texts.addBudget}, ${name}">
            </div>
            <div class="quov-budget-amount-validation" role="alert">${markup(texts.validationText)}</div>
          </div>
        </div>
        ${when(
          recommended && reasonOf(row),
          (reason) => html`
            <div class="quorv-category-recommend-information">
              <div class="quorv-category-recommend-information-icon"></div>
              <div class="quorv-category-recommend-information-text">${markup(reason)}</div>
            </div>`,
        )}
      </div>
    </div></div></div>`;
};

/** A box over the page. Its cross comes before its title. */
const box = (kind: string, title: string, close: string, content: MarkupValue) => html`
  <dialog id="quorv-${kind}-modal" class="quorv-${kind}-modal quorv-modal" aria-label="${title}">
    <div class="quorv-${kind}-modal-content quorv-modal-element-content">
      <div class="quorv-${kind}-title">
        <input type="button" class="quorv-${kind}-close quorv-close-modal" aria-label="${close}">
        <div class="quorv-${kind}-title-text" role="heading" aria-level="1">${markup(title)}</div>
      </div>
      <div class="quorv-${kind}-modal-text quorv-modal-text">${content}</div>
    </div>
  </dialog>`;

/**
 * `position` becomes part of the class names, as in `quorv-disclaimer-first`, while `number` is
 * what the customer sees.
 */
const disclaimer = (position: string, number: number, text: string) => html`
  <div class="quorv-disclaimer-${position} quorv-disclaimer-item">
    <span class="quorv-disclaimer-${position}-number quorv-disclaimer-number">${number}</span>
    <span class="quorv-disclaimer-${position}-text quorv-disclaimer-text">${markup(text)}</span>
  </div>`;

function budgetsScreen({ categories, ...shared }: BudgetsContext) {
  // Renamed because the imported `texts` is still needed here: the label "close" isn't among the
  // texts of the context.
  const { texts: words } = shared;
  const close = texts.getText("close");
  // The order of the spreads matters: budgets keep unknown fields of the server's record, and the
  // shared data comes later so that a field called `texts`, for example, can't replace the
  // screen's texts. The flags in `more` come last. The group also names the classes of its
  // section.
  const section = (group: BudgetGroup, title: string, more: Partial<RowContext> = {}): MarkupValue =>
    when(
      categories[group],
      (budgets) => html`
        <div class="quorv-${group}-categories">
          <div class="quorv-${group}-categories-title" role="heading" aria-level="1">${markup(title)}</div>
          ${budgets.map((budget) => category({ ...budget, ...shared, ...more }))}
        </div>`,
    );
  // The `kind` given to `box` makes the ids `quorv-disclaimer-modal` and `quorv-stop-modal`, by
  // which the widget finds the dialogs. One stop dialog serves all rows: its category is empty
  // until `askToStop` writes the name into it. Buttons with `quorv-close-modal` just close their
  // dialog. The yes button lacks that class, because its own handler closes the dialog and then
  // saves the amount 0. `followRows` needs the rows inside `quorv-manage-budgets-template`, with
  // the wrapper around it to receive the taps meanwhile.
  return html`
    <div class="quorv-manage-budgets-wrapper">
      <div class="quorv-disclaimer-button" role="button" tabindex="0">
        <span class="quorv-disclaimer-button-text">${markup(words.aboutTxt)}</span>
        <span class="quorv-disclaimer-button-icon"></span>
      </div>
      <div class="quorv-manage-budgets-template">
        ${section("recommended", words.recommendedTitle, { recommended: true })}
        ${section("subscribed", words.yourBudgetsTitle, { subscribed: true })}
        ${section("available", words.moreBudgetsTitle)}
      </div>
      ${box(
        "disclaimer",
        words.disclaimerTitle,
        close,
        html`
          <div class="quorv-disclaimer-header">${markup(words.disclaimerheader)}</div>
          ${disclaimer("first", 1, words.disclaimerText1)}
          ${disclaimer("second", 2, words.disclaimerText2)}
          <input type="button" class="quorv-disclaimer-finish-button quorv-close-modal" value="${words.disclaimerButton}">`,
      )}
      ${box(
        "stop",
        words.stopBudgetTitle,
        close,
        html`
          <div class="quorv-stop-text-wrapper">
            <span class="quorv-stop-text">${markup(words.stopBudgetText1)}</span>
            <span class="quorv-stop-text-category"></span>
            <span class="quorv-stop-text">${markup(words.stopBudgetText2)}</span>
          </div>
          <input type="button" class="quorv-stop-button quorv-stop-button-yes" value="${words.stopBudgetbutton1}">
          <input type="button" class="quorv-stop-button quorv-stop-button-no quorv-close-modal" value="${words.stopBudgetbutton2}">`,
      )}
    </div>`;
}

/**
 * The keys are the names by which the widget and `category` ask for the templates.
 */
const templates = {
  "manage-budgets-template": budgetsScreen,
  "single-budget-category-template": drawCategory,
};

// Runs when the module is loaded, which is why the index imports it without taking anything from
// it. The empty objects stand for data that the templates read without a check:
// `categories[group]` or `words.aboutTxt` would throw on undefined.
registerTemplates(templates, { texts: {}, categories: {}, assetConfig: {} });
