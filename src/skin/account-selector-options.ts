/** How the cards of the account selector move, and the classes for their colours. */

const common = {
  showArrows: true,
  enableInfiniteCarousel: true,
  showIndexDots: true,
  nextArrowDir: "rtl",
  isRightToLeft: false,
};

export const getAccountSelectorConfig = () => ({
  ...common,
  minAccountsForDisplayingArrows: 2,
  allAnimation: { type: "fadingSlidingOut" },
});

export const getAccountSelectorConfigDesktop = () => ({
  ...common,
  minAccountsForDisplayingArrows: 4,
  allAnimation: {
    type: "heapCards",
    cardsStackTotalHeight: 43,
    maxSpaceBetweenCards: 14,
    showBoxShadowForLastCardOnly: false,
  },
});

export const getAccountSelectorPalette = () => ["image1", "image2", "image3"];
