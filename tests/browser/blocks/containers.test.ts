/*
 * Draws one story at two widths and measures, in whole pixels, how columns, a horizontal layout
 * and a horizontal dialog divide the room.
 */
import { expect, test } from "vitest";
import { openStory } from "../open-story";

test("columns share the width in twelfths, blocks side by side in equal parts, also when the phone is turned", async () => {
  const text = { type: "txt", txt: "x" };
  const columns = [4, 8].map((width) => ({ width, blocks: [text] }));
  const arranged = [
    { type: "h-box", columns },
    { type: "layout", layout: "horizontal", blocks: [text, text, text] },
  ];
  const { element } = openStory(
    [
      { id: "arranged", blocks: arranged, next: { target: "horizontal" } },
      { id: "horizontal", class: "quorv-horizontal", blocks: [text, text] },
    ],
    { x: "x" },
  );
  const widths = (selector: string) =>
    [...element.querySelectorAll<HTMLElement>(selector)].map(({ offsetWidth }) => offsetWidth);
  for (const width of [332, 632]) {
    element.style.width = `${width}px`;
    // Only this check waits for the new width; the two after it read the settled page. At 332
    // pixels, 300 are shared: 4 and 8 twelfths give 100 and 200, the three blocks get 97 each, and
    // the two of the dialog 144 each.
    await expect
      .poll(() => widths(".pstory-hbox-column-frame"))
      .toEqual([(width - 32) / 3, ((width - 32) * 2) / 3]);
    expect(widths(".quorv-horizontal-block")).toEqual(Array(3).fill((width - 32) / 3 - 3));
    expect(widths(".quorv-horizontal .pstory-block-frame")).toEqual(Array(2).fill((width - 32 - 12) / 2));
  }
});
