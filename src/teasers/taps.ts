import { ignoreDoubleTaps, onPress, quorvane, type StartConfig, spokenMonth, spokenText } from "#core";
import { rememberCardPosition } from "./card-position";
import { spokenMark } from "./layouts/frame";
import type { InsightRecord } from "./records";
import {
  describeAction,
  describeInboxTap,
  describeTap,
  type TappedCard,
  type TeaserClickEvent,
} from "./tap-events";

/** The fields that lists add to their configuration for each card. */
export interface TeaserConfig extends StartConfig {
  /** The insight to show. */
  insight?: InsightRecord;
  /** Called when the customer has answered the question of the card. */
  onAnswer?(): void;
  /** Only for cards of a list that opens stories beside itself. */
  widget?: { startStory(event: TeaserClickEvent): void };
}

/**
 * Lets the customer use a card, by touch and from the keyboard. If a card has buttons with actions, these are its
 * controls. Any other card is one button.
 */
export function bindTaps(card: HTMLElement, insight: InsightRecord, config: TeaserConfig, sender: unknown) {
  const { userId, lang, ctxId, payload, widgetType, widget } = config;
  const { id: insightId, insightId: instanceId } = insight;
  const tapped: TappedCard = { userId, insightId, instanceId, lang, ctxId, teaserId: card.id, payload };
  // The second kind of wrapper may have no inner element, if it is a host's.
  const inner =
    card.querySelector<HTMLElement>(".quorv-teaser-template-inner") ??
    card.closest<HTMLElement>(".quorv-teaser-template2");
  const buttons = [...(inner?.querySelectorAll<HTMLElement>(".pstory-button") ?? [])];
  // Links of cards have no real address, so the browser must not follow them.
  inner?.addEventListener("click", (event) => event.preventDefault());

  if (buttons[0]?.getAttribute("action-id")) {
    for (const button of buttons) {
      // A tap on the text of an entity works too: its button is only the picture above that text.
      makeButton(button.closest<HTMLElement>(".quorv-entity-selector-item") ?? button, () =>
        useAction(button),
      );
    }
    // Many customers tap the text instead of the button that opens the story.
    const opensStory = insight.actions?.some(({ actionType }) => actionType === "openStory");
    if (inner && opensStory) {
      const openOnce = ignoreDoubleTaps(() => openStory(inner));
      inner.addEventListener("click", ({ target }) => {
        if (!(target as Element).closest(".pstory-button, .quorv-entity-selector-item")) openOnce();
      });
    }
  } else if (inner) {
    makeOneButton(inner);
    makeButton(inner, () => openStory(inner));
  }

  function openStory(element: Element) {
    if (widgetType === "inbox-story-widget") openBeside(element);
    else open(element);
  }

  function open(element: Element) {
    rememberCardPosition(card);
    quorvane.sendWidgetEvent(sender, describeTap(tapped, element));
    markRead(card);
  }

  function openBeside(element: Element) {
    const event = describeInboxTap(tapped, element, widget);
    quorvane.sendWidgetEvent(sender, event);
    widget?.startStory(event);
  }

  function useAction(button: Element) {
    const actionId = button.getAttribute("action-id");
    const action = insight.actions?.find((each) => String(each.actionId) === actionId);
    const choice = button.getAttribute("pstory-id") || button.id;
    if (!action) return;
    rememberCardPosition(card);
    quorvane.sendWidgetEvent(sender, describeAction(action, tapped, choice, insight.teaserBlocks ?? []));
  }
}

/** Makes a card one button for screen readers. Its name contains all texts of the card. */
function makeOneButton(inner: HTMLElement) {
  inner.setAttribute("role", "button");
  const [name, body] = [".quorv-accessibility-read", ".teaser-body"].map((part) => inner.querySelector(part));
  if (name && body) {
    name.ariaLabel += ` ${readTexts(body).join(", ")}`;
    body.ariaHidden = "true";
  }
  // Buttons inside have the same effect as the card, so they are plain text for screen readers.
  for (const part of inner.querySelectorAll("[href], [role=button]")) {
    for (const attribute of ["href", "role", "aria-label"]) part.removeAttribute(attribute);
  }
}

/** The texts in a part of a card, each as it is read aloud. */
function readTexts(part: Element): string[] {
  if (part.ariaHidden === "true") return [];
  const boxes = [...part.children].filter((child) => child.matches("div, li, svg, g, text"));
  if (boxes.length > 0) return boxes.flatMap(readTexts);
  const text = spokenText(part).trim();
  return text ? [part.matches("text") ? spokenMonth(text) : text] : [];
}

/** Marks a card as read. */
export function markRead(card: Element) {
  if (!card.matches(".quorv-new, .quorv-unread")) return;
  card.classList.remove("quorv-new", "quorv-unread");
  card.classList.add("quorv-read");
  const name = card.querySelector(".quorv-accessibility-read");
  if (name?.ariaLabel) name.ariaLabel = name.ariaLabel.replace(`, ${spokenMark("Unread")}`, "");
}

function makeButton(element: HTMLElement, onUse: () => void) {
  element.tabIndex = 0;
  // Without an address, browsers treat a link as plain text.
  if (element.matches("a:not([href], [role])")) element.setAttribute("role", "link");
  onPress(element, ignoreDoubleTaps(onUse));
}
