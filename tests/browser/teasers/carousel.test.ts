/*
 * Opens the carousel with a few small cards and moves it by buttons, pointers, keys and changes of
 * width. On a mobile device a strip keeps one card in the middle, and on a desktop the cards form
 * a row that scrolls. Movement takes time, so results are mostly polled, while a plain expect
 * checks what has to be true at once. The device type, the settings and the page are shared, so
 * open sets the device before it starts the widget, and settings are cleared after each test.
 */
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { browserDetector, markupTemplate, type StartConfig, settings, texts } from "#core";
import { CarouselEngine } from "../../../src/teasers/carousel/carousel-engine";
import { find, read } from "../read-page";
import { useScreen } from "../use-screen";
import { answer, app, insight, requests, start } from "./show-list";

// Both settings outlive a test, and a fixed height or page numbers would change the carousels of
// the following ones.
afterEach(() => settings.setConfig({ height: undefined, paginationType: undefined }));

const insights = [insight(1), insight(2), insight(3)];

/**
 * The config is spread last, so a test can replace the payload, even with undefined. The device
 * type has to be set first because start already draws for it.
 */
function open(device: "mobile" | "desktop", config: StartConfig = {}) {
  browserDetector.setDeviceType(`quorv-${device}`);
  start({ widgetType: "teaser-widget-carousel", payload: insights, ...config });
}

/** The card in the middle, and how far it is from the middle of the carousel. */
function inView() {
  const card = find(".quorv-carousel-item.quorv-selected");
  const [box, frame] = [card, find(".quorv-carousel-outer-wrapper")].map((el) => el.getBoundingClientRect());
  // The sums of left and right are twice the centres, so the result is twice the real distance: a
  // strip moved 20px to the left gives -40. NaN makes a comparison fail if an element has no box.
  const distance = box && frame ? box.left + box.right - frame.left - frame.right : Number.NaN;
  return [read(card), Math.round(distance)];
}

/**
 * Gives the position from 0, or -1 if no dot is marked.
 */
const markedDot = () =>
  [...document.querySelectorAll(".quorv-carousel-index-dot")].findIndex((dot) =>
    dot.classList.contains("pstory-selected-index"),
  );

test.each(["en", "he"])("the buttons beside the card move to its neighbours in %s", async (lang) => {
  open("mobile", { lang });
  expect(inView()).toEqual(["About 1.", 0]);
  const next = find(".quorv-acc-right-arrow");
  next.click();
  // A second tap while the strip moves is ignored.
  next.click();
  // Waiting for the distance 0 as well makes sure that the strip has arrived, since the next card
  // can be selected while it still moves.
  await expect.poll(inView).toEqual(["About 2.", 0]);
  expect(markedDot()).toBe(1);
  // The strip must stop before it can move again.
  await expect
    .poll(() => {
      // Clicks again on every try, because clicks during the movement are ignored. It can't go too
      // far: the third card is the last.
      next.click();
      return inView()[0];
    })
    .toBe("About 3.");
  expect(getComputedStyle(next).visibility).toBe("hidden");
});

/** Moves a pointer over the card in view. */
const point = (type: string, clientX: number, pointerType = "touch") =>
  find(".quorv-selected .quorv-teaser-template-inner").dispatchEvent(
    new PointerEvent(type, { pointerType, isPrimary: true, clientX, bubbles: true }),
  );

test.each(["touch", "mouse"])("each %s swipe to the left shows the next card", async (pointerType) => {
  open("mobile");
  // The second one comes while the strip still moves.
  for (const _swipe of [1, 2]) {
    // No move is sent between down and up, so the distance of 200px between these two has to be
    // enough for a swipe. Unlike a second tap on a button, a second swipe during the movement
    // counts, which leads to card 3.
    point("pointerdown", 300, pointerType);
    point("pointerup", 100, pointerType);
  }
  await expect.poll(inView).toEqual(["About 3.", 0]);
});

test.each(["touch", "pen"])(
  "a %s that slides a little opens the card, but a swipe does not",
  (pointerType) => {
    open("mobile");
    // Opening the carousel may already have reported events, and just those caused by the click
    // matter here.
    app.widgetEvent.mockClear();
    const slide = (distance: number) => {
      point("pointerdown", 300, pointerType);
      point("pointerup", 300 - distance, pointerType);
      // Browsers send a click after the pointer is released, also after a swipe, so the carousel
      // has to tell the two apart by distance: 40px swallows the click, 10px lets it through.
      find(".quorv-selected .quorv-teaser-template-inner").click();
    };
    slide(40);
    expect(app.widgetEvent).not.toHaveBeenCalled();
    // Comes after the swipe on purpose: a swallowed click must not block the next tap.
    slide(10);
    expect(app.widgetEvent).toHaveBeenCalled();
  },
);

test("a mouse scrolls the row of a wide screen by dragging it, without opening a card", () => {
  open("desktop");
  const row = find(".quorv-carousel-inner-wrapper");
  app.widgetEvent.mockClear();
  point("pointerdown", 300, "mouse");
  point("pointermove", 200, "mouse");
  expect(row.scrollLeft).toBe(100);
  point("pointerup", 150, "mouse");
  // The position follows the distance from where the drag began: 300 - 200 = 100, then 300 - 150 =
  // 150. Adding up the steps would give a different result.
  expect(row.scrollLeft).toBe(150);
  find(".quorv-selected .quorv-teaser-template-inner").click();
  expect(app.widgetEvent).not.toHaveBeenCalled();
});

test("when a story is closed, the carousel begins with its card", () => {
  open("mobile", { insightId: "2" });
  expect(inView()).toEqual(["About 2.", 0]);
});

test("in a row that is not scrolled the first dot is marked, also after the story of the second card", async () => {
  const wide = document.createElement("style");
  // Makes room for all three cards, so the row can't scroll to the second one. It is added before
  // the carousel opens, so that the first measurement already has this width.
  wide.textContent = "main { min-width: 2000px }";
  document.head.append(wide);
  onTestFinished(() => wide.remove());
  open("desktop", { insightId: "2" });
  await expect.poll(markedDot).toBe(0);
});

test("on a wide screen with large text a card shows a whole amount", async () => {
  await useScreen(1024, 700, 32);
  const assets = { blockId: "box-value1", type: "text", text: "$1,234,567.89" };
  open("desktop", { payload: [insight(1, { teaserTemplate: "doubleBox", teaserBlocks: [assets] })] });
  find("main").style.width = "1000px";
  const amount = document.createRange();
  amount.selectNodeContents(find(".quorv-double-box-value"));
  const { right } = find(".teaser-body").getBoundingClientRect();
  expect(amount.getBoundingClientRect().right).toBeLessThanOrEqual(right);
});

test("the strip follows the finger, and slides back after a short swipe", async () => {
  open("mobile");
  point("pointerdown", 300);
  point("pointermove", 280);
  // The finger moved 20px, which inView counts double. The card follows at once, without an
  // animation.
  expect(inView()).toEqual(["About 1.", -40]);
  point("pointerup", 280);
  // 20px is too short for a swipe, so the strip returns to the same card.
  await expect.poll(inView).toEqual(["About 1.", 0]);
});

test("in a host's endless carousel the last item is followed by the first, and one button covers the item in view", async () => {
  open("mobile");
  const host = find("#quorvane-teaser-widget-carousel");
  const items = [1, 2, 3].map((id) => `<div class="quorv-carousel-item" aria-label="Item ${id}">${id}</div>`);
  const shell = String(markupTemplate("tmpl-quorv-teaser-carousel-desktop")({ next: "Next" }));
  // Puts the items right behind the opening tag of the inner wrapper; $1 keeps the tag itself. The
  // engine needs them in place when it is created.
  host.innerHTML = shell.replace(/(inner-wrapper">)/, `$1${items.join("")}`);
  new CarouselEngine(host, { infiniteCarousel: true, animateDuration: 0 });
  const overlay = find(".pstory-acc-carousel-selected");
  const opened = vi.fn();
  host.addEventListener("click", ({ target }) => opened(read(target as Element)));
  // Going back from the first item must lead to the last one, and the overlay has to take over its
  // name.
  find(".pstory-carousel-arrow-prev").click();
  expect(overlay.ariaLabel).toBe("Item 3");
  // The overlay starts 6px to the left of the item it covers.
  await expect
    .poll(() => overlay.getBoundingClientRect().left - find(".quorv-selected").getBoundingClientRect().left)
    .toBe(-6);
  overlay.click();
  // The overlay lies on top and receives the click, but the host's listener must see one whose
  // target is the item, here with the text "3".
  expect(opened).toHaveBeenCalledWith("3");
});

test("keys move the focus too, and nothing out of view can get it", async () => {
  open("mobile");
  // The left arrow key goes forward, like a swipe to the left.
  await userEvent.keyboard("{Tab}{ArrowLeft}");
  await expect.poll(inView).toEqual(["About 2.", 0]);
  expect(read(document.activeElement ?? undefined)).toBe("About 2.");
  await userEvent.keyboard("{Shift>}{Tab}{/Shift}");
  // Going back from card 2 reaches the button before the strip. Card 1 is out of view and has to
  // be skipped.
  expect(document.activeElement).toBe(find(".quorv-acc-left-arrow"));
});

test("the carousel does not move while the answers of a card are swiped", () => {
  open("mobile");
  const carousel = find("#quorvane-teaser-widget-carousel");
  // Added after the start, so the carousel has to look for the class when it is asked to move.
  carousel.classList.add("quorv-carousel-disable");
  find(".quorv-acc-right-arrow").click();
  expect(inView()).toEqual(["About 1.", 0]);
});

test("the card stays in the middle when the phone is turned", async () => {
  open("mobile");
  // Nothing but the width of the parent changes, so the carousel has to notice its own new size
  // and centre the card again.
  find("main").style.width = "640px";
  await expect.poll(() => find(".quorv-carousel-outer-wrapper").clientWidth).toBe(640);
  await expect.poll(inView).toEqual(["About 1.", 0]);
});

test("on other devices the row scrolls, and a number shows the card in view", async () => {
  settings.setConfig({ paginationType: "numbers" });
  open("desktop");
  const pages = () => read(find(".quorv-carousel-index-container"));
  expect(pages()).toBe("1 / 3");
  // The browser limits 9999 to the end of the row, so the test needs no exact width.
  find(".quorv-carousel-inner-wrapper").scrollTo({ left: 9999 });
  await expect.poll(pages).toBe("3 / 3");
  // Now all cards are in view.
  find("main").style.width = "2000px";
  await expect.poll(pages).toBe("1 / 3");
});

test.each(["en", "he"])("on a desktop arrows move the row by a card, in %s too", async (lang) => {
  open("desktop", { lang });
  const labels = () =>
    [...document.querySelectorAll<HTMLInputElement>(".quorv-carousel-arrow")]
      .filter((arrow) => arrow.checkVisibility({ visibilityProperty: true }))
      .map(({ ariaLabel }) => ariaLabel);
  // In a row from right to left scrollLeft counts down from 0, so the sign is dropped to compare
  // both languages.
  const scrolled = () => Math.abs(find(".quorv-carousel-inner-wrapper").scrollLeft);
  const [next, previous] = [
    texts.getText("accessibilityNextTeaser"),
    texts.getText("accessibilityPrevTeaser"),
  ];
  expect(labels()).toEqual([next]);
  find(`.quorv-carousel-${lang === "en" ? "right" : "left"}-arrow`).click();
  await expect.poll(scrolled).toBe(352);
  // The labels come in document order, with the left arrow first. In Hebrew the left arrow leads
  // forward, so the pair is reversed.
  expect(labels()).toEqual(lang === "en" ? [previous, next] : [next, previous]);
  find(".quorv-carousel-inner-wrapper").scrollTo({ left: lang === "en" ? 9999 : -9999 });
  await expect.poll(labels).toEqual([previous]);
  const [row, last] = [".quorv-carousel-inner-wrapper", ".quorv-carousel-item:last-child"].map((part) => {
    const { left, right } = find(part).getBoundingClientRect();
    // The row ends on the right in English and on the left in Hebrew. The minus mirrors the second
    // case, so one subtraction gives the space after the last card in both.
    return lang === "en" ? right : -left;
  });
  expect(Number(row) - Number(last)).toBe(16);
});

test.each(["en", "he"])("no arrow leads to the space after the last card, in %s", async (lang) => {
  open("desktop", { lang });
  const row = find(".quorv-carousel-inner-wrapper");
  // Leaves 8px to scroll, which is less than the 16px of space after the last card. The whole card
  // is thus in view and an arrow would lead to nothing.
  find("main").style.width = `${row.scrollWidth - 8}px`;
  await expect.poll(() => row.scrollWidth - row.clientWidth).toBe(8);
  const arrows = [...document.querySelectorAll(".quorv-carousel-arrow")];
  const isShown = (arrow: Element) => arrow.checkVisibility({ visibilityProperty: true });
  await expect.poll(() => arrows.filter(isShown)).toEqual([]);
});

test("arrows appear when a hidden row is shown, or a wide one gets narrower", async () => {
  open("desktop");
  const next = () => find(".quorv-carousel-right-arrow").checkVisibility({ visibilityProperty: true });
  const main = find("main");
  main.style.width = "2000px";
  await expect.poll(next).toBe(false);
  main.style.width = "500px";
  await expect.poll(next).toBe(true);

  // The carousel now starts without any size, so it can't know yet whether an arrow is needed and
  // has to measure again when it is shown.
  document.head.append(
    Object.assign(document.createElement("style"), { textContent: "main { display: none }" }),
  );
  open("desktop");
  // Removes the style added above. This holds as long as opening the carousel appends nothing to
  // the head after it.
  document.head.lastElementChild?.remove();
  await expect.poll(next).toBe(true);
  find(".quorv-carousel-right-arrow").click();
  await expect.poll(() => find(".quorv-carousel-inner-wrapper").scrollLeft).toBe(352);
});

test("a row of many cards has a number under it, since so many dots would not fit", () => {
  open("mobile", { payload: Array.from({ length: 200 }, (_, index) => insight(index)) });
  // No pagination type is set here, so the number of cards alone must cause the change from dots
  // to a number.
  expect(read(find(".quorv-carousel-index-container"))).toBe("1 / 200");
  expect(find(".quorv-carousel-index-dot").checkVisibility()).toBe(true);
});

test("if no card can be drawn, an error is shown", () => {
  vi.spyOn(console, "error").mockReturnValue();
  // The payload is valid but its single card has an unknown layout. With nothing left to show, the
  // error message must take the place of an empty carousel.
  open("mobile", { payload: [insight(1, { teaserTemplate: "unknown", teaserBlocks: [] })] });
  expect(read()).toMatch(/Oh No! .* Try Again/);
});

test("a fixed height also applies to messages, and only drawn cards have a dot", () => {
  settings.setConfig({ height: 300 });
  // Replaces the usual payload with undefined, so the widget has to ask for the insights itself,
  // and the failed answer leads to the message that is measured.
  open("mobile", { payload: undefined });
  expect(requests()).toEqual(["getInsights"]);
  answer({ ok: false });
  expect(read()).toContain("Oh No!");
  expect(find(".quorv-multi-teaser-wrapper").clientHeight).toBe(300);
  // The null entry is dropped, so three entries give two cards. A dot counted from the payload
  // would lead to no card.
  open("mobile", { payload: [insight(1), null, insight(2)] });
  expect(document.querySelectorAll(".quorv-carousel-index-dot")).toHaveLength(2);
});
