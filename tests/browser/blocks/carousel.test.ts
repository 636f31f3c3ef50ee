/*
 * Builds rows of items with the carousel function that hosts call themselves, outside any story,
 * and checks which item ends up in the middle. One helper makes the row and hands back a way to
 * press something in it and a way to measure it. Positions come from the real layout, and are
 * compared with the index that the row keeps on its strip.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { createCarousel } from "#blocks";
import { makeStoryElement } from "../open-story";
import { find } from "../read-page";

const names = ["one", "two", "three"];

/** Shows a row like the block of a host, and returns which item is in the middle. */
function showRow(config: Parameters<typeof createCarousel>[0]["config"], items = names) {
  const host = document.createElement("div");
  makeStoryElement().append(host);
  const template = items.map((name) => `<li class="quorv-item">${name}</li>`).join("");
  createCarousel({ el: host, numberOfItems: items.length, template, config });
  const strip = host.querySelector<HTMLElement>("#carouselContainer");
  // The strip exists only once the carousel is made. Without a transition a move is complete at
  // once, so positions can be measured directly after a press.
  if (strip) strip.style.transition = "none";
  const middleOf = (element: Element) => {
    const { left, right } = element.getBoundingClientRect();
    // The sum of both edges is twice the middle, which saves a division: an item from 100 to 300
    // in a host from 0 to 400 gives 400 for both. A difference below 2 therefore means about one
    // pixel at most.
    return Math.round(left + right);
  };
  return {
    press: (selector: string) => host.querySelector<HTMLElement>(selector)?.click(),
    inMiddle: () => {
      const item = [...host.querySelectorAll("li.quorv-item")].find(
        (each) => Math.abs(middleOf(each) - middleOf(host)) < 2,
      );
      return [item?.textContent, strip?.dataset.quorvItemViewed];
    },
  };
}

test("a host's row is endless in both directions", () => {
  // The default item counts from 1, but the viewed index from 0, so 3 becomes "2".
  const { press, inMiddle } = showRow({ endlessCarousel: true, defaultItem: 3 });
  expect(inMiddle()).toEqual(["three", "2"]);
  press("#right");
  expect(inMiddle()).toEqual(["one", "0"]);
  press("#left");
  expect(inMiddle()).toEqual(["three", "2"]);
});

test("a row that has become shorter starts at its last item", () => {
  expect(showRow({ defaultItem: 5 }).inMiddle()).toEqual(["three", "2"]);
});

test("among small items the chosen one is in the middle, also if it is wider", () => {
  // The chosen item is wider than those before it. Without gaps, the middle of the third is at 2 ×
  // 4.5 + 6.8 / 2 = 12.4em, not at the 11.25em that equal widths would give.
  const { press, inMiddle } = showRow({
    displayManyItems: true,
    centerSelectedElement: true,
    isItemsClickAble: true,
    fontSize: 10,
    itemSize: "4.5em",
    selectedItemSize: "6.8em",
  });
  expect(inMiddle()).toEqual(["one", "0"]);
  press("li:last-child");
  expect(inMiddle()).toEqual(["three", "2"]);
});

test("on a computer, a host's row may show its neighbours instead of arrows", () => {
  const { press, inMiddle } = showRow({ showItemsEdges: true, hiddenButtons: true });
  find("#quorv-responsive-container").className = "quorv-desktop";
  const edge = find(".quorv-new-carousel-wrapper").getBoundingClientRect().right;
  // More than 10 pixels of the second item must lie inside the right edge while the first is still
  // chosen.
  expect(edge - find("li:nth-child(2)").getBoundingClientRect().left).toBeGreaterThan(10);
  expect(getComputedStyle(find("#right")).opacity).toBe("0");
  press("#right");
  expect(inMiddle()).toEqual(["two", "1"]);
});

test("a bank's own styles for the arrows on computers apply", () => {
  showRow({});
  find("#quorv-responsive-container").className = "quorv-desktop";
  // The rule has the weight of two classes, so this fails if the row's own style for the arrows
  // outweighs that.
  document.body.insertAdjacentHTML("beforeend", "<style>.quorv-desktop .quorv-btn { opacity: 0.5 }</style>");
  expect(getComputedStyle(find("#right")).opacity).toBe("0.5");
});

test("the arrow keys move through a host's row", async () => {
  const { press, inMiddle } = showRow({});
  // Moving to "two" first makes the end at "one" meaningful: a row that ignored the keys would
  // otherwise pass.
  press("#right");
  document.querySelector<HTMLElement>("#right")?.focus();
  await userEvent.keyboard("{ArrowLeft}{Enter}");
  expect(inMiddle()).toEqual(["one", "0"]);
});
