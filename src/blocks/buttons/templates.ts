/*
 * Builds the markup for blocks of buttons, answers and rows with links. `version` joins a function
 * for the frame's classes and a function that draws one option into a template, and the table at
 * the end gives each such pair its name. When a template runs, it draws the frame once and passes
 * each option to the drawing function together with the block, because an option's look can depend
 * on `typeRadio` and on the shared group name. An `Aria` value, fixed when the table is built,
 * decides whether the controls get a role and a spoken label.
 */
import {
  freeGroupName,
  freeId,
  html,
  isShown,
  keepMinusesInFront,
  linkAddress,
  type Markup,
  type MarkupValue,
  markup,
  type Template,
  texts,
  when,
} from "#core";
import type { PreparedLayout } from "#story";
import type { ButtonLayout, ButtonsLayout } from "./processor";

/**
 * Which fields are set decides the control that `control` draws: a shown `navigateTarget` goes
 * before `toggleState`, and that goes before the block's `typeRadio`.
 */
export interface ShownButton extends ButtonLayout {
  /** The class of one half of a toggle, which serves as its id. */
  toggleState?: string;
  /**
   * Written as `pstory-event` on buttons and answers; links and toggles leave it out.
   */
  event?: string;
}

export interface ShownButtons extends ButtonsLayout, PreparedLayout {
  /**
   * `version` also accepts a layout without this list and then draws an empty frame.
   */
  options: ShownButton[];
  /** The options are answers to a question. Their texts may be formatted; all others are plain. */
  typeRadio?: boolean;
  /** The name that its answers share. */
  group?: string;
}

type Kind = "link" | "button";

/** How screen readers read a control: its role, and the word for a link. */
interface Aria {
  role: "text" | "button";
  link: Kind;
}

type Draw = (option: ShownButton, block: ShownButtons) => MarkupValue;
type Classes = (block: ShownButtons) => MarkupValue;

/**
 * Only the role differs from `asButton`. A button "Pay" gets the role "text" here, but its label
 * still ends with the word for a button, since only `link` passes on the kind.
 */
const asText: Aria = { role: "text", link: "link" };
const asButton: Aria = { role: "button", link: "button" };

const kindIds = { link: "accessibilityLink", button: "accessibilityButton" } as const;

/**
 * Without `aria` there is no role and no label, so the default of `kind` does no harm when `link`
 * passes undefined. The word is looked up at each drawing, not when the module loads. The result
 * starts with a space because it directly follows a tag name or another attribute.
 */
const ariaAttributes = (aria: Aria | undefined, text: string, kind: Kind = "button") =>
  when(aria, ({ role }) => html` role="${role}" aria-label="${text}, ${texts.getText(kindIds[kind])}"`);

/**
 * The space in front belongs to the result: it is appended straight to the class before it.
 */
const chosen = ({ selected }: ShownButton) => when(selected, () => " quorv-selected");

const optionAttributes = ({ id, action, event }: ShownButton) =>
  html` pstory-id="${id}" action-id="${action}" pstory-event="${event}"`;

/**
 * The half's own `id` is not written. `toggleState` stands in both the class and `pstory-id`, so
 * the two must stay equal for code that finds a half by either.
 */
const toggle = (half: ShownButton, aria?: Aria) => html`
  <input type="button"${ariaAttributes(aria, half.text)} value="${half.text}"
    class="pstory-button pstory-toggle-button ${half.toggleState}${chosen(half)}"
    action-id="${half.action}" pstory-type-text="Toggle ${half.text}" pstory-id="${half.toggleState}">`;

/**
 * Only the visible text goes through `keepMinusesInFront`; the spoken label and `pstory-type-text`
 * keep the text as it came.
 */
const button = (option: ShownButton, aria?: Aria) => html`
  <button${ariaAttributes(aria, option.text)}${optionAttributes(option)} pstory-type-text="Button ${option.text}"
    class="pstory-button pstory-regular-button${chosen(option)} quorv-ripple-closed">${keepMinusesInFront(option.text)}</button>`;

/** The versions add their own attributes to the input or to its label. */
const radio = (option: ShownButton, block: ShownButtons, added: { input?: Markup; label?: Markup }) => {
  // Asked for once and used twice: the label's `for` must equal the input's `id`, or a tap on the
  // text would not reach the radio button.
  const id = freeId(`pstory-radio-${option.id}`);
  return html`
  <input id="${id}" name="${block.group}" type="radio"${when(option.selected, () => " checked")}${added.input}>
  <label for="${id}"${added.label}>${block.typeRadio ? markup(option.text) : keepMinusesInFront(option.text)}</label>`;
};

/**
 * Here the frame itself can be reached with the Tab key, and the input repeats the frame's
 * `action-id`. In `answer` the frame has tabindex -1 and the input has no action.
 */
const bareAnswer: Draw = (option, block) => html`
  <div class="pstory-button pstory-radio-button${chosen(option)} quorv-ripple-closed" tabindex="0"${optionAttributes(option)}>
    ${radio(option, block, { input: html` action-id="${option.action}"` })}
  </div>`;

/**
 * `ripple` is appended directly to the class list, so a value must begin with a space, as "
 * quorv-ripple-closed" does.
 */
const answer =
  (ripple = ""): Draw =>
  (option, block) =>
    html`
    <div class="pstory-radio-button-wrapper">
      <div class="pstory-button quorv-button-animation pstory-radio-button${chosen(option)}${ripple}"
        tabindex="-1"${optionAttributes(option)}>${radio(option, block, { label: html` role="text"` })}</div>
    </div>`;

/** The texts of a row with a link. */
const title = ({ txt1 }: ShownButton) =>
  html`<div class="quorv-trivia-button-title"><span>${markup(txt1)}</span></div>`;
const description = ({ txt2 }: ShownButton) =>
  html`<div class="quorv-trivia-button-description"><span>${markup(txt2)}</span></div>`;

/** A version: the classes of its frame, how it draws an option, and whether its content can take the focus. */
const version =
  (classes: Classes, draw: Draw, { focusable = false } = {}): Template =>
  (layout: ShownButtons) => {
    // The group name is made once per drawing, before the options, so that all radio buttons of
    // the block share it and choosing one clears the others. It goes into a copy, and the layout
    // that was passed in stays unchanged.
    const block = { ...layout, group: freeGroupName(`radio-${layout.id}`) };
    return html`
    <div id="pstory-block-buttons_${block.id}" class="pstory-block-frame ${classes(block)}">
      <div class="pstory-block-container">
        <div class="pstory-block-content"${when(focusable, () => html` tabindex="-1"`)}>
          ${block.options?.map((option) => draw(option, block))}
        </div>
      </div>
    </div>`;
  };

/**
 * For frames whose look does not depend on `buttonType`.
 */
const plain =
  (kind: string): Classes =>
  ({ class: className }) =>
    html`${kind} ${className}`;

/**
 * The last class has the same beginning for every kind. Kind "pstory-block-buttons-btn2" with
 * class "a" and button type "b" gives "pstory-block-buttons-btn2 a pstory-block-buttons-b".
 */
const typed =
  (kind: string): Classes =>
  ({ class: className, buttonType }) =>
    html`${kind} ${className} pstory-block-buttons-${buttonType}`;

/**
 * Rows pass no text, because their title stands beside the link. `linkOnly` and the rows do not
 * check the target first, so a missing one is written as an empty `pnavigate-id`, while 0 stays
 * "0".
 */
const link = (option: ShownButton, text = "", aria?: Aria) => html`
  <a${linkAddress()}${ariaAttributes(aria, text, aria?.link)} id="${option.id}"
    class="pstory-link-navigateTo${when(aria, () => " quorv-button-animation")} pstory-button quorv-ripple-closed"
    action-id="${option.action}" pnavigate-id="${String(option.navigateTarget ?? "")}">${keepMinusesInFront(text)}</a>`;

/** Draws an option as a link, a toggle, an answer or a button, depending on its data. */
const control =
  (aria?: Aria): Draw =>
  (option, block) => {
    // The order of these checks matters: an option with both a target and a toggle state becomes a
    // link.
    if (isShown(option.navigateTarget)) return link(option, option.text, aria);
    if (option.toggleState) return toggle(option, aria);
    // With `aria` an answer gets the wrapper and the ripple class; without it, as in
    // "pstory-block-buttons", it is drawn bare.
    if (block.typeRadio) return (aria ? answer(" quorv-ripple-closed") : bareAnswer)(option, block);
    return button(option, aria);
  };

/**
 * The texts fill the first column. The link in the second has no text of its own but carries the
 * action and the target.
 */
const row: Draw = (option) => html`
  <div class="quorv-trivia-button" role="button">
    <div class="quorv-trivia-button-col quorv-col1">${title(option)}${description(option)}</div>
    <div class="quorv-trivia-button-col quorv-col2">${link(option)}</div>
  </div>`;

const rowWithLinkBelow: Draw = (option) => html`
  <div class="quorv-trivia-button" role="button">
    <div class="quorv-trivia-button-wrapper">
      ${description(option)}
      <div class="quorv-trivia-button-link">${title(option)}${link(option)}</div>
    </div>
  </div>`;

const focusable = { focusable: true };
/**
 * Skips the checks of `control`: toggle states and `typeRadio` have no effect in the versions that
 * use it.
 */
const linkOnly: Draw = (option) => link(option, option.text, asButton);

/** Every template of buttons, answers and rows with a link. */
export const buttonTemplates = {
  "pstory-block-buttons": version(plain("pstory-block-buttons"), control()),
  "pstory-block-buttons-new": version(typed("pstory-block-buttons"), control(asText), focusable),
  "pstory-block-buttons-btn2": version(typed("pstory-block-buttons-btn2"), control(asButton), focusable),
  "pstory-block-buttons-btn3": version(typed("pstory-block-buttons-btn3"), linkOnly, focusable),
  "pstory-block-buttons-btn4": version(typed("pstory-block-buttons-btn4"), control(asButton)),
  "pstory-block-buttons-btn6": version(typed("pstory-block-buttons-btn6"), linkOnly, focusable),
  "pstory-block-radio-button": version(plain("pstory-block-buttons"), answer()),
  "pstory-block-radio-button-rb2": version(() => "pstory-block-buttons-rb2", answer()),
  "pstory-block-radio-button-rb3": version(() => "pstory-block-buttons-rb3", answer()),
  "pstory-block-radio-button-rb4": version(() => "pstory-block-buttons-rb4", answer()),
  "pstory-block-trivia-buttons": version(plain("pstory-block-buttons"), row),
  "pstory-block-trivia-buttons-lnk2": version(plain("pstory-block-trivia-buttons-lnk2"), row),
  "pstory-block-trivia-buttons-lnk5": version(plain("pstory-block-trivia-buttons-lnk5"), row),
  "pstory-block-trivia-buttons-lnk6": version(plain("pstory-block-trivia-buttons-lnk6"), rowWithLinkBelow),
} satisfies Record<string, Template>;
