/*
 * Runs the account selector in a browser, in several versions, and checks that the story follows
 * the account the customer chooses. The tests open the same small story, in which a dialog with
 * the selector is followed by one that prints the id of the chosen account. They then click, swipe
 * or press keys and compare the card in view with the text of the last dialog. Versions are
 * swapped by passing another block class in the config. Settings and device type are shared by the
 * whole page, so they are reset after each test.
 */
import { afterEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { append, browserDetector, html, settings } from "#core";
import type { BlockDefinition } from "#processing";
import { blockClasses, type StoryConfig } from "#story";
import { openStory } from "../open-story";
import { find, findAll, nextFrames, read } from "../read-page";
import { recordCalls } from "./record-calls";
import { skinWith } from "./skin-with";

/**
 * Rows are matched to the columns by position. One name is an object by language and the other a
 * plain string, so both forms are covered.
 */
const accounts = {
  type: "PTable",
  cols: ["id", "name", "accountNumber", "accountType", "kept"],
  rows: [
    ["main", { en: "Main" }, "*48", "checking", 20],
    ["card", "Card", "*11", "credit", 5],
  ],
};

/**
 * The default is an expression, so an account id needs quotes of its own inside the string.
 */
const selector: BlockDefinition = {
  type: "account-selector",
  id: "accounts",
  var: "account",
  default: "'all'",
  src: "accounts",
  accountText: "kept",
  accountText2: "label",
  showAll: true,
  allAccountsText: "all",
  allAccountsText2: "label",
};

/**
 * The 25$ for all accounts is a fixed text and not a sum, so it has to be changed by hand if the
 * amounts 20 and 5 change. The text "chosen" prints the account's id, which lets a test tell from
 * the story alone which account is set.
 */
const texts = { kept: "<b>{{kept}}$</b>", all: "25$", label: "Kept", chosen: "Story of {{account.id}}" };

/**
 * The link to the second dialog has no condition, so that dialog is there from the start. The
 * config is spread last, so a test that passes its own data replaces the accounts here completely.
 */
const open = (blocks: BlockDefinition[] = [selector], config: Partial<StoryConfig> = {}) =>
  openStory(
    [
      { id: "accounts", blocks, next: [{ target: "chosen" }] },
      { id: "chosen", blocks: [{ type: "txt", txt: "chosen" }] },
    ],
    texts,
    { data: { accounts }, ...config },
  );

afterEach(() => {
  browserDetector.setDeviceType(null);
  settings.setConfig({ showASIcon: undefined, showASTabs: undefined, showBrackets: undefined });
});

const inView = () => read(find("li.quorv-selected"));
/**
 * The last frame is the dialog after the selector, whose text names the chosen account.
 */
const story = () => read(find(".pstory-dialog-frame:last-child"));
const labels = () => findAll("li .quorv-accessibility-item").map(({ ariaLabel }) => ariaLabel);

/** Clicks right after a swipe are ignored, so this waits. */
async function swipe(direction: "left" | "right", row = ".quorv-new-carousel-wrapper") {
  // Horizontal positions where the finger goes down and comes up: a swipe to the left starts at
  // 300 and ends at 200.
  const ways = { left: [300, 200], right: [200, 300] };
  for (const [i, type] of ["pointerdown", "pointerup"].entries()) {
    // The event has to bubble to reach a listener on an element around the row.
    const event = { pointerType: "touch", isPrimary: true, bubbles: true, clientX: ways[direction][i] };
    find(row).dispatchEvent(new PointerEvent(type, event));
  }
  await new Promise((resolve) => setTimeout(resolve));
}

// In Hebrew the cards stand in the opposite order on the page and the swipes are mirrored, so each
// row gives the direction that moves on, the one that moves back, and the cards as the page lists
// them.
test.each([
  ["en", ["left", "right"], ["2 Accounts Kept 25$", "Main *48 Kept 20$", "Card *11 Kept 5$"]],
  ["he", ["right", "left"], ["Card *11 Kept 5$", "Main *48 Kept 20$", "2 Accounts Kept 25$"]],
] as const)("the story follows the account in view, in %s", async (lang, [on, back], cards) => {
  const { reports } = recordCalls();
  // The English texts are given for both languages, so the expected words are the same and only
  // the order and directions differ.
  open([selector], { lang, texts: { accounts: { en: texts }, chosen: { en: texts } } });
  expect(findAll("li.quorv-item").map(read)).toEqual(cards);
  expect([inView(), story(), reports]).toEqual(["2 Accounts Kept 25$", "Story of all", []]);
  const spoken = [
    "2 Accounts,Kept,25$, 1 out of 3 selected",
    "account number: *48, account name: Main, Kept,20$, 2 out of 3 selected",
    "account number: *11, account name: Card, Kept,5$, 3 out of 3 selected",
  ];
  // The position that is read out follows the reading order: all accounts stay "1 out of 3" in
  // Hebrew, although their card is the last one on the page.
  expect(labels()).toEqual(lang === "en" ? spoken : spoken.reverse());

  await swipe(on);
  expect([inView(), story()]).toEqual(["Main *48 Kept 20$", "Story of main"]);
  const next = find(on === "left" ? "#right" : "#left");
  expect(next.ariaLabel).toBe("next account.");
  next.click();
  expect([inView(), story()]).toEqual(["Card *11 Kept 5$", "Story of card"]);
  // Card is the last account, so there is nothing further to move to.
  expect(getComputedStyle(next).visibility).toBe("hidden");
  // At the last account this swipe changes nothing and is not reported. The swipe back then goes
  // from Card to Main.
  await swipe(on);
  await swipe(back);
  // The dot for all accounts is the first on the page in English and the last of three in Hebrew.
  findAll(".quorv-dot-wrapper")[on === "left" ? 0 : 2]?.click();
  expect(story()).toBe("Story of all");
  // Four moves count: the swipe to Main, the click to Card, the swipe back to Main and the dot for
  // all. The refused swipe at the end is missing from the list.
  const moves = ["Specific", "Specific", "Specific", "All"].map((value) => ["AccountSelector", value]);
  expect(reports).toEqual(moves);
});

test("the selector starts with the story's default account, and two selectors do not affect each other", () => {
  open([
    { ...selector, default: "'card'" },
    { ...selector, id: "other", var: "other" },
  ]);
  // The index of the card in view, as a string: 0 for all accounts, 1 for Main, 2 for Card.
  const viewed = () => findAll("#carouselContainer").map((strip) => strip.dataset.quorvItemViewed);
  expect([viewed(), story()]).toEqual([["2", "0"], "Story of card"]);
  // Both selectors use the same element ids, so the arrow of the second one is found by its place
  // in the list. It sets the variable "other", which the story's text does not use.
  findAll("#right")[1]?.click();
  expect([viewed(), story()]).toEqual([["2", "1"], "Story of card"]);
});

test("arrow keys move through the row, and the focus follows unless the customer has moved it elsewhere", async () => {
  open();
  find("li.quorv-selected .quorv-accessibility-item").focus();
  // ArrowRight goes from the card to the next arrow, as the last step of this test shows too, and
  // Enter presses it. The focus reaches the new card a little later, so the check after it polls.
  await userEvent.keyboard("{ArrowRight}{Enter}");
  expect(story()).toBe("Story of main");
  await expect.poll(() => document.activeElement?.ariaLabel).toContain("account name: Main");
  await userEvent.keyboard("{ArrowRight}");
  expect(document.activeElement?.id).toBe("right");
});

test("pinned accounts can still be chosen, and stay pinned when the phone is turned", async () => {
  browserDetector.setDeviceType("quorv-mobile");
  const { element } = open([selector, { type: "txt", txt: "chosen" }]);
  element.style.width = "340px";
  const frame = find(".pstory-frame");
  // The tall element makes the frame scrollable, so that scrolling by 500 can move the selector
  // out of its place and pin it.
  append(frame, html`<div style="height: 3000px"></div>`);
  frame.style.minHeight = "480px";
  frame.scrollTop = 500;
  const pinned = () => find("[id^=quorv-account-selector].pstory-fixed");
  await expect.poll(pinned).not.toBeNull();
  await swipe("left");
  expect(story()).toBe("Story of main");
  element.style.width = "440px";
  // Compares the chosen card with the pinned strip: same left edge, same width, no gap to the top
  // of the frame, and a strip wider than 350. The last value can't be true at the first width of
  // 340px, so it shows that the new width has arrived.
  const missedBy = () => {
    const [card, strip] = [find("li.quorv-selected"), pinned()].map((each) => each.getBoundingClientRect());
    const [top, width] = [(strip?.top ?? 0) - frame.getBoundingClientRect().top, strip?.width];
    return [card?.left === strip?.left, card?.width === width, top, (width ?? 0) > 350];
  };
  await expect.poll(missedBy).toEqual([true, true, 0, true]);
});

test("without accounts there are no arrows, and the rest of the story is shown", () => {
  const chosen = { en: { chosen: "No accounts" } };
  // With no rows and no card for all accounts there is nothing to choose. The following dialog
  // gets a text without a placeholder, as there is no account to fill one.
  open([{ ...selector, showAll: false }], {
    data: { accounts: { ...accounts, rows: [] } },
    texts: { chosen },
  });
  expect([find("#right").offsetWidth, story()]).toEqual([0, "No accounts"]);
});

/**
 * Gives the part of the config that draws the selector with another block class, ready to be
 * spread into the config of open.
 */
const version = (name: string) => ({
  uxCtrl: skinWith("account-selector", { blockClass: blockClasses[name] }),
});

test.each(["ASWT1", "ASWT2", "ASWT4"])("%s has all accounts and single ones under tabs", async (name) => {
  const { reports } = recordCalls();
  open([selector], version(`AccountSelectorBlock${name}`));
  const [all, choose] = findAll("[role=tab]");
  expect([inView(), choose?.ariaLabel]).toEqual(["2 Accounts Kept 25$", "Choose account, 2 of 2"]);
  // The second click on the open tab must not be reported again, so "choose" appears once in the
  // reports. Opening the tab also moves the story to the first single account.
  choose?.click();
  choose?.click();
  expect([inView(), story()]).toEqual(["Main *48 Kept 20$", "Story of main"]);
  await swipe("left");
  expect([story(), choose?.ariaSelected, all?.ariaSelected]).toEqual(["Story of card", "true", "false"]);
  expect(reports).toEqual([
    ["account-selector", "choose"],
    ["AccountSelector", "Specific"],
  ]);
});

test("accounts stay visible if the project wants tabs but the version has none", () => {
  // The version that open uses by default has no tabs. If the setting were followed blindly, cards
  // could be hidden with no tab to reach them.
  settings.setConfig({ showASTabs: true });
  open();
  expect(findAll("li.quorv-item")).toHaveLength(3);
});

// Without a setting the version decides: V2 and ASWT2 have pictures, ASWT4 has none. A setting of
// true or false overrides that in both directions.
test.each([
  ["V2", undefined, true],
  ["V2", false, false],
  ["ASWT2", undefined, true],
  ["ASWT4", undefined, false],
  ["ASWT4", true, true],
])("cards of %s with showASIcon %s have pictures: %s", (name, showASIcon, hasPictures) => {
  // Without tabs the card for all accounts stands in the same row as the others, so its picture
  // can be checked together with theirs.
  settings.setConfig({ showASIcon, showASTabs: false });
  open([selector], version(`AccountSelectorBlock${name}`));
  // Cuts everything up to the last slash, because the folder of the pictures does not matter here.
  const names = findAll<HTMLImageElement>("li.quorv-item img").map(({ src }) => src.replace(/.*\//, ""));
  expect(names).toEqual(hasPictures ? ["all_accounts.svg", "checking.svg", "credit.svg"] : []);
});

test("one version only shows the accounts, with their numbers in brackets", () => {
  open([selector], version("AccountSelectorBlockASNT2"));
  // The card in view moves to Main, but in this version the story stays with all accounts.
  find("#right").click();
  expect([inView(), story()]).toEqual(["Main (*48) Kept 20$", "Story of all"]);
});

test.each(["en", "he"])("accounts side by side are chosen by a tap or a key, in %s", async (lang) => {
  open([selector], {
    lang,
    texts: { accounts: { en: texts }, chosen: { en: texts } },
    ...version("AccountSelectorBlockASNT4"),
  });
  const cards = findAll(".quorv-card");
  // The cards are on the page in reading order.
  expect(cards[0]?.ariaLabel).toBe("All accounts, 1 out of 3 selected");
  // Page order is the same in both languages here, so the direction shows in the positions: the
  // second card is to the right of the first in English and to the left in Hebrew.
  const [first = 0, second = 0] = cards.map((each) => each.getBoundingClientRect().left);
  expect(first < second).toBe(lang === "en");
  // This version shows the type of the account on the card, not its name, so the card is found by
  // "credit".
  const card = cards.find((each) => read(each) === "credit *11");
  card?.focus();
  await userEvent.keyboard("{Enter}");
  await nextFrames();
  expect(story()).toBe("Story of card");
  expect(findAll(".quorv-card.quorv-selected")).toEqual([card]);
  expect(card?.ariaLabel).toBe("account number: *11, account name: credit, , 3 out of 3 selected");
});

/**
 * A third account makes the ring long enough to go round. It also brings a number that is not a
 * string and an amount of 0, and the third column has another name than in the accounts above.
 */
const ring = {
  ...accounts,
  cols: ["id", "name", "number", "accountType", "kept"],
  rows: [...accounts.rows, ["cash", "Cash", 3, "cash", 0]],
};
const middle = () => read(find(".quorv-carousel-item.quorv-selected .quorv-account-name"));
const spokenText = () => find(".pstory-account-button .quorv-accessibility-read").ariaLabel;

test.each([
  ["NewAccountSelectorBlockProduct", "Account number: *48, Kept 20$. 1 out of 3. selected"],
  ["AccountSelectorBlockProduct", "Main. Account number: *48. 20$. 1 out of 3. selected"],
])("the ring of %s shows the accounts in turn, and a summary for all", async (name, spoken) => {
  const { reports } = recordCalls();
  open([{ ...selector, default: "'main'" }], { data: { accounts: ring }, ...version(name) });
  expect([middle(), spokenText(), story()]).toEqual(["Main", spoken, "Story of main"]);

  const [all, choose] = findAll("[role=tab]");
  // Going back from Main, the first account, leads round to Cash, the last one.
  const back = find(".pstory-prev-account-button");
  back.click();
  // During a move, another one is refused and changes nothing.
  back.click();
  expect([middle(), story()]).toEqual(["Cash", "Story of cash"]);
  all?.click();
  expect(story()).toBe("Story of all");
  // While all accounts are shown, this click neither moves the ring nor gets reported: Cash is
  // still in the middle after the tab is changed back.
  find(".quorv-next").click();
  choose?.click();
  expect([middle(), story()]).toEqual(["Cash", "Story of cash"]);
  const values = ["Switch", "All", "Specific"].map((value) => ["account-selector", value]);
  expect(reports).toEqual(values);
});

test("on computers too the ring is as high as its cards", () => {
  open([selector], version("NewAccountSelectorBlockProduct"));
  // Replaces the class on the container, so that the styles for computers apply whatever the test
  // runs on.
  find("#quorv-responsive-container").className = "quorv-desktop";
  expect(find(".quorv-card-ring").offsetHeight).toBe(find(".quorv-card-ring > .quorv-selected").offsetHeight);
});

test("the keyboard chooses a card of the plain selector, whose cards have no arrows", async () => {
  open([selector], version("AccountSelectorBlock"));
  // Collects cards and input buttons alike, so an arrow would appear as an extra entry. The third
  // one has no account name and no text of its own, which gives the empty string.
  const buttons = findAll(".pstory-block-account-selector :is([role=button], input)");
  expect(buttons.map((each) => read(each.querySelector(".quorv-account-name") ?? each))).toEqual([
    "Main",
    "Card",
    "",
  ]);
  buttons[1]?.focus();
  await userEvent.keyboard("{Enter}");
  expect(story()).toBe("Story of card");
});

test.each(["en", "he"])(
  "the chosen card of the plain selector is marked and in view, in %s",
  async (lang) => {
    const { element } = open([{ ...selector, showAll: false, default: "'cash'" }], {
      lang,
      data: { accounts: ring },
      ...version("AccountSelectorBlock"),
    });
    // The row is kept narrow, so that a chosen card can lie partly outside it and has to be
    // brought into view.
    element.style.width = "320px";
    const row = find(".quorv-cards-wrapper");
    /** The chosen card, if all of it and of the ring of its focus is in view. */
    const shown = () => {
      const card = find("[aria-pressed=true]");
      const [inner, outer] = [card, row].map((each) => each.getBoundingClientRect());
      const clip = find(".quorv-options-container").getBoundingClientRect();
      if (!inner || !outer) return "";
      // The 5 pixels leave room for the focus ring. The sides are measured against the row and the
      // bottom against the container around it. As long as the card is cut off the result is
      // false, and the poll tries again.
      const isWhole =
        inner.left >= outer.left + 5 && inner.right <= outer.right - 5 && inner.bottom <= clip.bottom - 5;
      return isWhole && read(card.querySelector(".quorv-account-name") as Element);
    };
    await expect.poll(shown).toBe("Cash");
    // Cash is the last of three, so this swipe goes back by one, to Card. Its direction is
    // mirrored in Hebrew.
    await swipe(lang === "en" ? "right" : "left", ".quorv-cards-wrapper");
    await expect.poll(shown).toBe("Card");
    expect(story()).toBe("Story of card");
    findAll("[role=button]")[0]?.click();
    await expect.poll(shown).toBe("Main");
    findAll("[role=button]")[2]?.focus();
    await userEvent.keyboard("{Enter}");
    await expect.poll(shown).toBe("Cash");
    expect(story()).toBe("Story of cash");
  },
);

// With two accounts the ring does not go round: at Main just the next arrow is exposed to screen
// readers, and at Card just the previous one.
test("a ring of two accounts has a first and a last one", async () => {
  open([{ ...selector, showAll: false, default: "'main'" }], version("NewAccountSelectorBlockProduct"));
  const useful = () => findAll(".pstory-arrow[aria-hidden=false]").map(({ ariaLabel }) => ariaLabel);
  expect(useful()).toEqual(["show next account"]);
  find(".pstory-next-account-button").click();
  await expect.poll(useful).toEqual(["show previous account"]);
});
