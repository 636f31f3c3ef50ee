import {
  html,
  linkAddress,
  type Markup,
  type MarkupValue,
  markup,
  nothing,
  storySettings,
  type Template,
  texts,
  when,
} from "#core";
import type { CardBlock, CardBlockId, CardContext } from "../card-context";
import type { TeaserOption } from "../records";
import { sharedPart } from "./shared-parts";

/** Draws one part of a card from the data of the card. */
export type CardPart = (card: CardContext) => MarkupValue;

/** A layout: the wrapper gets the header and the body as the `content` of the card. */
export const card =
  (wrapper: Template, header: CardPart, body: CardPart = () => nothing) =>
  (context: CardContext) =>
    wrapper({ ...context, content: html`${header(context)}${body(context)}` });

/** The inner element handles the taps on the card and gets the focus. */
const wrap = (card: CardContext, kind: string, buttons?: Markup) => html`
  <div class="quorv-teaser-template ${kind}quorv-teaser-template-bar-box quorv-${card.status}${when(card.highlighted, () => " quorv-highlighted")}"
    id="quorv-teaser-template_${card.insightId}">
    <div class="quorv-teaser-template-inner">
      <span class="quorv-accessibility-read" role="text" aria-label="${spokenHeader(card)}"></span>${card.content}${buttons}
    </div>
  </div>`;

/**
 * The word for a flagged or unread insight. In some languages the texts of the tabs are plural, so hosts may have other
 * texts for single insights.
 */
export const spokenMark = (mark: "Highlighted" | "Unread") =>
  texts.getText(`accessibility${mark}Insight`, texts.getText(`ttlinbox${mark}`));

/**
 * The header as screen readers read it, title first. The browser lays out the header itself only when it comes near the
 * view. Before that, screen readers find no text in it.
 */
export function spokenHeader({ title, date, status, highlighted, "teaser-text": sentence }: CardContext) {
  const [subject, rest] = [title, sentence].flatMap((block) => block?.ariaLabel || []);
  const isNew = status === "new" || status === "unread";
  const marks = [highlighted && spokenMark("Highlighted"), isNew && spokenMark("Unread")];
  return `${[subject, date?.spokenDate, ...marks].filter(Boolean).join(", ")}. ${rest ?? ""}`;
}

/** The attribute that names the block, for style sheets. */
export const blockIdAttribute = (block?: CardBlock) => html` data-quorv-block-id="${block?.blockId}"`;

interface TextFrameOptions {
  frame?: string;
  content?: string;
  name?: MarkupValue;
}

export const textFrame = (
  block: CardBlock | undefined,
  { frame, content, name = blockIdAttribute(block) }: TextFrameOptions = {},
) => html`
  <div class="pstory-block-frame pstory-block-text ${frame}"${name}><div class="pstory-block-content ${content}">${markup(block?.text)}</div></div>`;

/** "05/" and "18", or in the order and with the mark of the project's dates "18." and "05". */
function dateBox({ date }: CardContext) {
  const { dateFormat } = storySettings.configMap;
  const [mark] = /[./-]/.exec(dateFormat) ?? ["/"];
  // A right-to-left page shows the second part first.
  const isDayFirst = /^[^m]*d/i.test(dateFormat.replace("weekday", "")) && !storySettings.isRtl();
  const [first, second] = isDayFirst ? (["day", "month"] as const) : (["month", "day"] as const);
  const part = (name: "day" | "month", end?: MarkupValue) =>
    html`<div class="quorv-teaser-date pstory-block-date-${name}">${date?.[name]}${end}</div>`;
  return html`
  <div class="pstory-block-frame pstory-block-date-box"${blockIdAttribute(date)}>
    <div class="pstory-block-content">
      ${part(first, date?.month && date.day && mark)}
      ${part(second)}
    </div>
  </div>`;
}

const titleClasses = { frame: "quorv-insight-title-text quorv-block-title" };
const sentenceClasses = { frame: "quorv-teaser-text" };

/** Date, title and sentence, and beside them the button that leads to the insight's settings. */
function drawHeader(card: CardContext) {
  const { title, "teaser-text": sentence, "config-buttons": settings } = card;
  const [button] = settings?.options ?? [];
  return html`
    <div class="quorv-teaser-header" aria-hidden="true">
      <div class="quorv-teaser-top">${dateBox(card)}${textFrame(title, titleClasses)}</div>
      ${textFrame(sentence, sentenceClasses)}
    </div>
    <div class="${when(settings, () => "quorv-config-teaser")}">${button?.active ? settingsButton(button) : ""}</div>`;
}

const settingsButton = ({ action }: TeaserOption) => html`
  <div class="pstory-block-content">
    <div class="quorv-teaser-config-buttons pstory-button quorv-accessibility-item" role="button"
      aria-label="${texts.getText("ttlsettings")}" action-id="${action}"></div>
  </div>`;

const drawHeaderWithoutDate = ({ title, "teaser-text": sentence }: CardContext) => html`
  <div class="quorv-teaser-header quorv-teaser-header-2" aria-hidden="true">
    <div class="quorv-teaser-top">${textFrame(title, { ...titleClasses, name: nothing })}</div>
    ${textFrame(sentence, { ...sentenceClasses, name: nothing })}
  </div>`;

/** The action links of a card. The frame is written even without a link. */
export const buttons = ({ buttons }: CardContext, role?: "button") => html`
  <div class="pstory-block-frame pstory-block-buttons" id="pstory-block-buttons_${buttons?.blockId}"${blockIdAttribute(buttons)}>
    <div class="pstory-block-content">${buttons?.options?.map((option) => when(option.active, () => actionLink(option, role)))}</div>
  </div>`;

const actionLink = ({ id, action, navigateTarget, text }: TeaserOption, role?: "button") => html`
  <a${linkAddress()} id="${id}" class="pstory-link-navigateTo quorv-button-animation pstory-button quorv-ripple-closed quorv-accessibility-item"
    action-id="${action}" pnavigate-id="${navigateTarget}"${when(role, () => html` role="${role}"`)}>${markup(text)}</a>`;

/** Marks an element as the slot into which a block of the insight is drawn. */
export const slotAttribute = (card: CardContext, id: CardBlockId) =>
  html` id="${card.insightId}_${card[id]?.blockId}"`;

export const slot = (card: CardContext, id: CardBlockId, name?: MarkupValue) =>
  html`<div${slotAttribute(card, id)}${name}></div>`;

/** The wrappers and headers by themselves */
export const frameTemplates = {
  teaserWrapperPartial: (card: CardContext) => wrap(card, "", buttons(card)),
  teaserWrapperPartial2: (card: CardContext) => wrap(card, "quorv-teaser-template2 "),
  teaserWrapperPartialNoButtons: (card: CardContext) => wrap(card, ""),
  teaserHeader: drawHeader,
  teaserHeader2: drawHeaderWithoutDate,
};

export const withButtons = sharedPart("teaserWrapperPartial");
export const withoutDate = sharedPart("teaserWrapperPartial2");
export const withoutButtons = sharedPart("teaserWrapperPartialNoButtons");
export const header = sharedPart("teaserHeader");
export const headerWithoutDate = sharedPart("teaserHeader2");
