import { type ElementLike, elementOf, elementsOf, logger } from "#core";

interface AnimationOptions {
  type: string;
  /** The height of the stack of cards, and the greatest distance between two of them, in pixels. */
  cardsStackTotalHeight?: number;
  maxSpaceBetweenCards?: number;
  showBoxShadowForLastCardOnly?: boolean;
  /** How much narrower each card is than the one above it, as a share. */
  scale?: number;
  isRTL?: boolean;
  /** The element that cards slide out of. */
  container?: ElementLike;
}

/** How the cards move when all accounts are chosen, and how they move back. */
export interface AllAccountsAnimation {
  type: string;
  doAnimation(selectedCard: ElementLike, cards: ElementLike, options?: Partial<AnimationOptions>): void;
  cancelAnimation(cards: ElementLike): void;
}

const leftOf = (element: Element) => element.getBoundingClientRect().left;
const shiftOf = (element: HTMLElement) => Number.parseFloat(element.style.left) || 0;

/** The other cards move under the selected one. */
const heapCards: AllAccountsAnimation = {
  type: "heapCards",
  doAnimation(selectedCard, others, options = {}) {
    const selected = elementOf(selectedCard);
    const cards = elementsOf(others);
    const [first] = cards;
    if (!selected || !first) return;
    const { scale, isRTL, showBoxShadowForLastCardOnly } = options;
    const height = options.cardsStackTotalHeight || first.offsetHeight / 5;
    const step = Math.min(options.maxSpaceBetweenCards || 10, height / cards.length);
    const top = (height - cards.length * step) / 2;
    const distances = cards.map((card) => leftOf(selected) - leftOf(card) + shiftOf(card));
    for (const [i, card] of [selected, ...cards].entries()) {
      card.style.top = `${i * step + top}px`;
      card.style.zIndex = String(cards.length + 1 - i);
      if (i > 0) card.style.left = `${(distances[i - 1] ?? 0) * (isRTL ? -1 : 1)}px`;
      if (scale) card.style.scale = `${1 - i * scale} 1`;
      card.classList.toggle("pstory-boxshadow-card", !showBoxShadowForLastCardOnly || i === cards.length);
    }
  },
  cancelAnimation(cards) {
    for (const card of elementsOf(cards)) Object.assign(card.style, { left: "", top: "" });
  },
};

/** All cards slide out of their container. */
const fadingSlidingOut: AllAccountsAnimation = {
  type: "fadingSlidingOut",
  doAnimation(selectedCard, others, options = {}) {
    const selected = elementOf(selectedCard);
    const container = elementOf(options.container) ?? selected?.closest(".quorv-options-container");
    if (!selected || !container) return;
    const { right } = container.getBoundingClientRect();
    const cards = [selected, ...elementsOf(others)];
    const distances = cards.map((card) => right - leftOf(card) + shiftOf(card));
    for (const [i, card] of cards.entries()) card.style.left = `${distances[i]}px`;
  },
  cancelAnimation(cards) {
    for (const card of elementsOf(cards)) card.style.left = "";
  },
};

const animations = new Map([heapCards, fadingSlidingOut].map((animation) => [animation.type, animation]));

/** The animations by name. Hosts may add their own. */
export const allAccountsAnimation = {
  addAnimation(animation: AllAccountsAnimation) {
    const required = ["type", "doAnimation", "cancelAnimation"] as const;
    const missing = required.find((key) => animation[key] === undefined || animation[key] === null);
    if (missing) logger.error(`Required property '${missing}' is missing`);
    else animations.set(animation.type, animation);
  },

  getAnimation(type: string) {
    const animation = animations.get(type);
    if (!animation) logger.error(`All accounts animation doesn't support this type: ${type}`);
    return animation;
  },
};
