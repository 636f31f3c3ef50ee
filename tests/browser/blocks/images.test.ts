/*
 * Checks where the picture block loads its image from, what it shows when loading fails, and how
 * it is read aloud. Each test draws the block and inspects the img element directly; no picture
 * has to load, as failures are sent as events by hand.
 */
import { expect, test } from "vitest";
import { showBlocks } from "./show-blocks";

test.each([
  ["Savings.PNG", {}, "/story_images/savings.svg"],
  ["banner", { directory: "offers", fileType: "png" }, "/offers/banner.png"],
  ["https://pictures.example/Sea.jpg?size=2", {}, "https://pictures.example/Sea.jpg?size=2"],
])("the picture %s loads from its folder, or from its own address", (url, rest, source) => {
  // A bare name is put into a folder in lower case, with its ending replaced: "Savings.PNG"
  // becomes "savings.svg". A full address stays as it is, with its capitals and query.
  const image = showBlocks([{ type: "image", url: "picture", ...rest }], { picture: url }).querySelector(
    "img",
  );
  // Dots and question marks are escaped to match literally, and only the end is compared, since
  // the start depends on where the assets are served.
  expect(image?.getAttribute("src")).toMatch(new RegExp(`${source.replaceAll(/[.?]/g, "\\$&")}$`));
});

test("a picture that can't be loaded is replaced by the default one, and finally by the one in the package", () => {
  const image = showBlocks([{ type: "image", url: "picture" }], { picture: "sea.jpg" }).querySelector("img");
  // Five failures in a row: the first three lead to the default picture, the fourth to the last
  // resort, and the fifth changes nothing more, so a missing file cannot cause an endless chain.
  const sources = Array.from({ length: 5 }, () => {
    image?.dispatchEvent(new Event("error"));
    return image?.getAttribute("src")?.replace(/.*assets\//, "");
  });
  const fallback = "story_images/image-default.svg";
  const last = "category_icons/category-default.svg";
  expect(sources).toEqual([fallback, fallback, fallback, last, last]);
});

test("a picture is read aloud by its name, and skipped if it has none", () => {
  const named = { type: "image", url: "picture", alt: "name" };
  const element = showBlocks([named, { type: "image", url: "picture" }], {
    picture: "sea.jpg",
    name: 'The "Harbour" at noon',
  });
  // A picture with a name can be reached by keyboard, one without cannot. The quotation marks in
  // the name check that it does not break the attribute.
  const spoken = [...element.querySelectorAll("img")].map(({ alt, ariaLabel, tabIndex }) => [
    alt,
    ariaLabel,
    tabIndex,
  ]);
  expect(spoken).toEqual([
    ['The "Harbour" at noon', 'The "Harbour" at noon', 0],
    ["", null, -1],
  ]);
});
