/*
 * Turns the data of a ring of accounts into markup. Three selectors compose the same small pieces:
 * each builds its tabs and texts, and `frame` puts the block's id and class around them. Two of
 * them draw the cards through `ring`, while the one for screen readers lays out its own. The
 * functions keep no state, but their class names are a contract with `CardRing`, which finds its
 * strip, its cards and the selected card by them.
 */
import { html, type MarkupValue, markup, partTemplate, type Template, when } from "#core";
import type { AccountOptionLayout } from "./processor";

/** The data of the cards in a ring, and of the parts around them. */
export interface ShownRing {
  /**
   * Needed even when there are no accounts: the templates map over it without a check, so an empty
   * list works and a missing one throws.
   */
  options: RingAccount[];
  class?: string;
  /** The position of the block in its dialog. */
  index?: number;
  /**
   * Besides the tabs, this decides in the newer selector whether the summary of all accounts is
   * drawn. The earlier selector draws that summary in either case.
   */
  showHeaderTabs?: boolean;
  /**
   * The tabs are drawn in this order. `isAll` marks the one that stands for all accounts.
   */
  headersArray?: { text: string; isAll: boolean }[];
  showIndexDots?: boolean;
  lblaccSelectAccounts?: string;
  allAccountsTxt?: string;
  /**
   * Stands before `allAccountsTxt` and may be missing, in which case its element is left out too.
   */
  allAccountsTxt2?: string;
  /**
   * The label of the arrow to the next card. Without it that arrow is not drawn.
   */
  next?: string;
  prev?: string;
  numberPrefAccessibility?: string;
  /** Only for templates of hosts. */
  allAccountsName?: string;
  numberPref?: string;
  accountSelectorText?: string;
  accountName?: string;
  accountNumber?: string;
  comment?: string;
  /** Only in the version with buttons for screen readers. */
  showAll?: boolean;
  /**
   * The first text is for the tab of all accounts, the second for the tab of single ones. Further
   * texts are ignored.
   */
  headerTexts?: string[];
}

export interface RingAccount extends AccountOptionLayout {
  name?: string;
  number?: string | number;
  event?: string;
  typeImage?: string;
  /**
   * Becomes the end of a class name: 3 gives `quorv-cards3`.
   */
  numCards?: string | number;
  /**
   * In a ring drawn by `cards`, the value of the whole ring replaces this one, even if the ring
   * has none. Only the version with buttons for screen readers passes an account's own value on.
   */
  numberPrefAccessibility?: string;
  numberPref?: string;
}

/**
 * The card is addressed by its template name, not by calling `drawInnerCard`. The name must stay
 * equal to the key in `accountRingTemplates`.
 */
const innerCard = partTemplate("pstory-block-account-selector-inner-card");

/**
 * The number is shown and labelled differently: 1234 appears as "*1234", while its label has the
 * spoken prefix, the number without the star, and a full stop. `text2` and the number lose their
 * whole element when missing, but the wrapper with the id `pop-…` stays.
 */
const drawInnerCard = ({
  id,
  typeImage,
  numCards,
  name,
  number,
  text,
  text2,
  numberPrefAccessibility,
}: RingAccount) => html`
  <div class="quorv-card quorv-card_${typeImage} quorv-cards${numCards}" pstory-id="${id}">
    <div class="quorv-card-image"><div class="quorv-image"></div></div>
    <div class="quorv-card-container">
      <div class="pstory-button-txt-wrapper" pstory-id="${id}" id="pop-${id}">${when(text2, () => html`<span class="pstory-button-txt quorv-bold">${markup(text2)}</span>`)}</div>
      <div><span class="pstory-button-txt">${markup(text)}</span></div>
      <span class="quorv-account-name" aria-label="${name}.">${name}</span>
      ${when(number, () => html`<span class="quorv-account-number" aria-label="${numberPrefAccessibility} ${number}.">*${number}</span>`)}
    </div>
  </div>`;

const spoken = (className: string, text: MarkupValue) => html`
  <div class="quorv-accessibility-wrapper ${className}" role="text"><span class="quorv-accessibility-read">${text}</span></div>`;

const introduction = ({ accountSelectorText }: ShownRing) =>
  spoken("quorv-accessibility-account-selector", accountSelectorText);

/**
 * The cards are hidden from screen readers, so this element names the selected account instead.
 * Name "Savings", prefix "ending in" and number 1234 give "Savings. ending in 1234". A missing
 * prefix or number becomes an empty text, and without a name the wrapper is still drawn, but
 * empty. With the kind `pstory-account-button` it is the element that `CardRing` focuses after a
 * move.
 */
const selectedAccount = ({ accountName, accountNumber, numberPrefAccessibility }: ShownRing, kind: string) =>
  spoken(
    `${kind} quorv-selected`,
    when(accountName, () => `${accountName}. ${numberPrefAccessibility ?? ""} ${accountNumber ?? ""}`),
  );

/**
 * `CardRing` reads the order of these items as the order of the ring and starts at the first one
 * with `quorv-selected`, or at the first card if none has it. The prefixes come after the spread
 * so that those of the ring win.
 */
const cards = ({ options, numberPref, numberPrefAccessibility }: ShownRing) => html`
  <div class="quorv-carousel-inner-wrapper quorv-cards-wrapper" aria-hidden="true">${options.map(
    (option) => html`
      <div class="quorv-carousel-item pstory-button${when(option.selected, () => " quorv-selected")}" aria-hidden="true"
        pstory-id="${option.id}" pstory-event="${option.event}">${innerCard({ ...option, numberPref, numberPrefAccessibility })}</div>`,
  )}</div>`;

/**
 * Made from the same list as the cards, so there are as many dots as cards.
 */
const dots = ({ showIndexDots, options }: ShownRing) =>
  when(
    showIndexDots,
    () => html`
      <div class="quorv-carousel-index-wrapper">
        <div class="quorv-carousel-index-container">
          ${options.map(() => html`<div class="quorv-carousel-index-dot"><div class="quorv-carousel-index-dot-circle"></div></div>`)}
        </div>
      </div>`,
  );

/** Without a label the arrow is left out. */
const arrow = (classes: string, label?: string, id?: string) =>
  when(
    label,
    () => html`
      <input type="button"${when(id, () => html` id="${id}" value=""`)} class="${classes}" aria-label="${label}">`,
  );

const allAccounts = (content: MarkupValue) =>
  html`<div class="pstory-all-accounts-txt" role="text">${content}</div>`;

const headline = ({ allAccountsTxt2 }: ShownRing) =>
  when(allAccountsTxt2, () => html`<span class="quorv-bold">${markup(allAccountsTxt2)}</span>`);

/**
 * The id contains the position of the block, which keeps the ids of several selectors in a dialog
 * apart. The name of the attribute is a parameter because the versions differ in it. Its value is
 * a text: false gives "false", but a missing value gives an empty one.
 */
const frame = (ring: ShownRing, tabs: unknown, attribute: string, content: MarkupValue) => html`
  <div id="pstory-block-account-selector_${ring.index}" class="pstory-block-frame pstory-block-account-selector ${ring.class}" ${attribute}="${String(tabs ?? "")}">${content}</div>`;

/**
 * `data-all` is written for both kinds of tab, as "true" or "false". Only the tab of all accounts
 * has a `pstory-id`, the same "all" that `AccountsProcessor` gives its extra option.
 */
const tab = (isAll: boolean, text?: string, attributes: MarkupValue = "") => html`
  <li class="pstory-header-button"${attributes} role="tab" data-all="${isAll}"${when(isAll, () => html` pstory-id="all"`)}>${markup(text)}</li>`;

const line = html`<div class="pstory-tab-animated-border-bottom"></div>`;

/**
 * `before` goes outside the list, so that the element with the role `tablist` contains just the
 * tabs.
 */
const tabs = (content: MarkupValue, before: MarkupValue = "") => html`
  <div class="quorv-header-container">${before}<ul class="quorv-tablist" role="tablist">${content}</ul></div>`;

/** The cards with their dots and arrows, and the summary that replaces them when all accounts are chosen. */
const ring = (context: ShownRing, collapse: string, summary: MarkupValue) => html`
  <div class="quorv-carousel-outer-wrapper${collapse}">
    <div class="quorv-carousel-animate quorv-options-container quorv-carousel-wrapper${when(context.showHeaderTabs, () => " pstory-show-header-tabs")}">
      ${cards(context)}${selectedAccount(context, "pstory-account-button")}${dots(context)}${summary}
    </div>
    ${arrow("pstory-account-button pstory-prev-account-button", context.prev)}
    ${arrow("pstory-account-button pstory-next-account-button", context.next)}
  </div>
  <div class="pstory-comment">${markup(context.comment)}</div>`;

const newSelector = (context: ShownRing) => {
  const {
    showHeaderTabs,
    headersArray = [],
    options,
    lblaccSelectAccounts,
    allAccountsTxt,
    allAccountsTxt2,
  } = context;
  // With 3 options, the label "accounts", and the texts "Total" and "$500", this reads "3
  // accounts" and "Total: $500". The colon belongs to the first text and disappears with it.
  const summary = when(showHeaderTabs, () =>
    allAccounts(html`
      <span class="quorv-bold">${options.length} ${lblaccSelectAccounts}</span>
      <span class="quorv-amount-wrapper">${when(allAccountsTxt2, () => html`${markup(allAccountsTxt2)}: `)}${markup(allAccountsTxt)}</span>`),
  );
  // The label takes the text as it is, while the visible content passes through `markup`.
  const header = headersArray.map(({ text, isAll }) =>
    tab(isAll, text, html` tabindex="0" aria-label="${text}"`),
  );
  // The class for `ring` begins with a space because it is appended directly to another class
  // name.
  return frame(
    context,
    showHeaderTabs,
    "data-show-header-tabs",
    html`
    <div class="pstory-block-container${when(showHeaderTabs, () => " pstory-tabs")}">
      <div class="pstory-block-content" tabindex="0">
        ${introduction(context)}
        ${when(
          showHeaderTabs,
          () => html`
          <div class="quorv-overlay quorv-overlay-all"></div>
          <div class="quorv-overlay quorv-overlay-choose"></div>
          ${tabs(header)}`,
        )}
        ${ring(context, " quorv-collapse", summary)}
      </div>
    </div>`,
  );
};

const earlierSelector = (context: ShownRing) => {
  const { showHeaderTabs, headersArray = [], allAccountsTxt } = context;
  // Built without a condition, unlike in the newer selector, so the summary is in the markup even
  // without tabs.
  const summary = allAccounts([headline(context), html`<span>${markup(allAccountsTxt)}</span>`]);
  return html`
    ${introduction(context)}
    ${frame(
      context,
      showHeaderTabs,
      "data-show-header-tabs",
      html`
      <div class="pstory-block-container">
        <div class="pstory-block-content">
          ${when(showHeaderTabs, () =>
            tabs(
              headersArray.map(({ text, isAll }) => tab(isAll, text, html` tabindex="0"`)),
              line,
            ),
          )}
          ${ring(context, "", summary)}
        </div>
      </div>`,
    )}`;
};

/** For hosts that fill it themselves: buttons for screen readers above the cards. */
const spokenSelector = (context: ShownRing) => {
  const { showAll, headerTexts = [], options, prev, next, allAccountsTxt, comment } = context;
  // The accounts go to the inner card unchanged, so their own prefixes count here.
  const list = options.map((option) => {
    const { id, event, selected, text, text2, typeImage, numCards } = option;
    return html`
      <div class="quorv-carousel-item pstory-button${when(selected, () => " quorv-selected")}" pstory-id="${id}" aria-hidden="true" pstory-event="${event}">
        <div class="quorv-card quorv-card_${typeImage} quorv-cards${numCards}" pstory-id="${id}">${innerCard(option)}</div>
        <div class="pstory-button-txt-wrapper" pstory-id="${id}" id="pop-${id}">
          ${when(text2, () => html`<span class="pstory-button-txt quorv-bold">${markup(text2)}</span>`)}
          <span class="pstory-button-txt">${markup(text)}</span>
        </div>
      </div>`;
  });
  // Here `showAll` controls the tabs, not `showHeaderTabs`, and there are exactly two of them. The
  // arrows get ids, and there are no dots.
  return html`
    ${introduction(context)}
    ${frame(
      context,
      showAll,
      "data-showAll",
      html`
      <div class="pstory-block-container">
        <div class="pstory-block-content" tabindex="0">
          ${when(showAll, () => tabs([tab(true, headerTexts[0]), tab(false, headerTexts[1])], line))}
          <div class="quorv-carousel-animate quorv-carousel-wrapper quorv-options-container${when(showAll, () => " quorv-show-all")}">
            <div class="quorv-carousel-inner-wrapper quorv-cards-wrapper" aria-hidden="true">${list}</div>
            ${selectedAccount(context, "quorv-account-button")}
            ${arrow("quorv-account-button quorv-prev", prev, "prev")}${arrow("quorv-account-button quorv-next", next, "next")}
            ${headline(context)}<span class="quorv-amount-wrapper">${markup(allAccountsTxt)}</span>
          </div>
          <div class="pstory-comment">${markup(comment)}</div>
        </div>
      </div>`,
    )}`;
};

/**
 * The keys are the names by which templates are requested, so renaming one also means changing
 * those who ask for it.
 */
export const accountRingTemplates = {
  "pstory-block-account-selector-new": newSelector,
  "pstory-block-account-selector": earlierSelector,
  "pstory-block-account-selector-accessibility": spokenSelector,
  "pstory-block-account-selector-inner-card": drawInnerCard,
} satisfies Record<string, Template>;
