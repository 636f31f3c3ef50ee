/*
 * Draws what surrounds the account cards and joins it with the templates of the cards themselves.
 * The strip draws its small cards directly. The other shells leave an empty wrapper with an id of
 * their version, and the lists that belong inside come from separate templates in the same table.
 * Three versions share a shell with tabs and differ only in its settings.
 */
import { html, type MarkupValue, markup, type Template, when } from "#core";
import type { ShownAccounts } from "./account-block";
import { cardTemplates } from "./card-templates";

/**
 * The version brings its own hyphen: "-aswt1" gives
 * `quorv-account-selector-aswt1-carousel-wrapper`, and an empty text gives the id without a
 * version, without a doubled hyphen.
 */
const wrapperId = (version: string) => `quorv-account-selector${version}-carousel-wrapper`;

/**
 * The tab "all" is the selected one in fresh markup. The comparison writes "true" or "false", as
 * `aria-selected` needs, so the attribute is present on both tabs.
 */
const tab = (value: "all" | "choose", label: unknown) => html`
  <li class="quorv-as-tab quorv-as-tab-${value}" tabindex="0" role="tab" data-value="${value}" aria-selected="${value === "all"}">${markup(label)}</li>`;

/** Tabs over the cards: all accounts, or one of them. */
const shellWithTabs =
  (
    version: string,
    { outer = "", inner = "quorv-account-selector-carousel-wrapper", hasMarkerContainer = true } = {},
  ) =>
  (accounts: ShownAccounts) => {
    // The element that marks the selected tab. One version has it directly in the list, the others
    // inside a container; either way it comes before the tabs.
    const marker = html`<div class="quorv-as-selected-tab"></div>`;
    const line: MarkupValue = hasMarkerContainer
      ? html`<div class="quorv-as-selected-tab-container">${marker}</div>`
      : marker;
    // The tabs depend on `isAllCard`: without a card for all accounts there is nothing to choose
    // between, and just the empty wrapper is drawn.
    return html`
      <div id="quorv-account-selector-${version}-carousel-outer-wrapper" class="${outer} pstory-block-container">
        ${when(
          accounts.isAllCard,
          () => html`
            <div class="quorv-as-tabs-outer-container">
              <ul class="quorv-as-tabs-container" role="tablist">
                ${line}${tab("all", accounts.allAccountsHeaderLabel)}${tab("choose", accounts.chooseAccountHeaderLabel)}
              </ul>
            </div>`,
        )}
        <div id="${wrapperId(`-${version}`)}" class="${inner} pstory-block-frame"></div>
      </div>`;
  };

/** Small cards side by side, each of which can be tapped. */
const strip = ({ options, isMultipleAccounts, texts }: ShownAccounts) => html`
  <div id="quorv-account-selector-asnt4-outer-wrapper" class="${when(isMultipleAccounts, () => "quorv-multi-card-outer-wrapper")} pstory-block-frame">
    <div class="quorv-account-selector-asnt4-inner-wrapper pstory-block-container">
      ${when(isMultipleAccounts, () => html`<div class="quorv-account-selector-asnt4-choose-account-header">${texts?.chooseAccountHeaderTxt}</div>`)}
      <div class="quorv-account-selector-asnt4-outer-cards-wrapper">
        <div id="quorv-account-selector-asnt4-cards-wrapper" class="${when(isMultipleAccounts, () => "quorv-multi-card-wrapper")}">
          ${options.map((option, i) => {
            const kind = option.isAllCard
              ? " quorv-card-all-accounts"
              : when(!isMultipleAccounts, () => " quorv-single-card");
            const content = option.isAllCard
              ? html`<div class="quorv-card-info-container-asnt4 quorv-card-info-all-accounts">${texts?.allAccountsTxt}</div>`
              : html`
                <div class="quorv-card-info-container-asnt4">
                  <div class="quorv-account-name">${markup(option.accountType)}</div>
                  <div class="quorv-account-number">${markup(option.accountNumber)}</div>
                </div>`;
            return html`
              <div class="quorv-card${kind} quorv-accessibility-item${when(option.selected, () => " quorv-selected")}" data-index="${i}">${content}</div>`;
          })}
        </div>
      </div>
    </div>
  </div>`;

/** What is around the cards. */
const shells = {
  "pstory-block-account-selector-v2": () => html`
    <div id="${wrapperId("")}" class="pstory-block-container pstory-block-frame pstory-block-content"></div>`,
  "pstory-block-account-selector-asnt2": () => html`
    <section id="${wrapperId("-asnt2")}" class="wrapper pstory-block-container pstory-block-frame"></section>`,
  "pstory-block-account-selector-asnt4": strip,
  "pstory-block-account-selector-aswt1": shellWithTabs("aswt1", {
    outer: "quorv-account-selector-aswt1-carousel-outer-wrapper",
    inner: wrapperId("-aswt1"),
  }),
  "pstory-block-account-selector-aswt2": shellWithTabs("aswt2"),
  "pstory-block-account-selector-aswt4": shellWithTabs("aswt4", { hasMarkerContainer: false }),
} satisfies Record<string, Template>;

/**
 * The two sets share no key, since those of the cards contain `-card-` or begin with `tmpl-`. If a
 * shell ever got the name of a card template, it would replace it.
 */
export const accountTemplates: Record<string, Template> = { ...cardTemplates, ...shells };
