import { afterEach, expect, test, vi } from "vitest";
import { logger, settings, startTheme, Theming } from "#core";

const known = [...document.adoptedStyleSheets];
const added = () => document.adoptedStyleSheets.slice(known.length);

function installTheme(colors: object) {
  const theming = new Theming();
  const errors = vi.spyOn(console, "error").mockReturnValue();
  theming.initTheme(colors);
  const [sheet] = added();
  return { theming, errors, text: theming.createClasses(), rules: sheet?.cssRules.length };
}

afterEach(() => {
  document.adoptedStyleSheets = known;
});

test("a colour becomes rules under its theme classes", () => {
  const { text, rules, theming } = installTheme({ brandColor: "#0059b1" });
  const [first, second] = text.split("\n");
  expect(first).toBe(".quorv-theme-brandColor-background {background-color: #0059b1 !important;}");
  expect(second).toBe(".quorv-theme-brandColor-color {color: #0059b1 !important;}");
  expect(text).toContain(
    ".quorv-theme-teasers-general .quorv-teaser-template.quorv-unread .quorv-teaser-text, " +
      ".quorv-theme-teasers-general .quorv-teaser-template.quorv-new .quorv-teaser-text{color: #0059b1 !important;}",
  );
  expect(rules).toBe(28);
  expect(theming.styleInitiated).toBe(true);
});

test.each([
  [{}, 0],
  [{ inflowColor: "green", outflowColor: "red" }, 8 + 9],
  [{ pickerColor: "#123", headerColor: "rgb(1, 2, 3)", alertColor: "hsl(10, 50%, 50%)" }, 7 + 14 + 9],
  [{ datesColor: "navy", "a colour {of} its own": "navy" }, 4],
])("the theme %j colours %i places", (colors, count) => {
  expect(installTheme(colors).rules).toBe(count);
});

test.each([
  ["#0059zz", "Invalid color value provided to theme key"],
  ["", "Invalid color value provided to theme key"],
  ["red; position: fixed", "Invalid color value provided to theme key"],
  ["rgb(1, 2, 3", "Invalid color value provided to theme key"],
  ["red /*", "Invalid color value provided to theme key"],
  [7, "Non string value provided to theme key "],
])("%j is no colour, and the other colours are used", (color, message) => {
  const { rules, errors } = installTheme({ headerColor: color, datesColor: "navy" });
  expect(errors).toHaveBeenCalledWith(message, "headerColor");
  expect(rules).toBe(2);
});

test("what is no map of colours leaves the page free for a later theme", () => {
  const { theming, errors } = installTheme("red" as unknown as object);
  expect(errors).toHaveBeenCalledWith("Non-object provided to quorvTheming util.");
  expect([theming.styleInitiated, added()]).toEqual([false, []]);
});

test("widgets put theme classes on their elements", () => {
  const { theming, errors } = installTheme({ brandColor: "rgb(0, 89, 177)" });
  document.body.innerHTML = "<p class='text'>one</p><p>two</p>";
  const texts = document.querySelectorAll("p");
  theming.addClassToElement(texts, "quorv-theme-brandColor-color");
  theming.addClassToElement(texts[0], "quorv-theme-brandColor-color");
  expect([...texts].map((text) => text.className)).toEqual([
    "text quorv-theme-brandColor-color",
    "quorv-theme-brandColor-color",
  ]);
  expect([...texts].map((text) => getComputedStyle(text).color)).toEqual(Array(2).fill("rgb(0, 89, 177)"));

  theming.addClassToElement([], "quorv-theme-brandColor-color");
  const message = "Non HTML DOM element provided to quorvTheming.addClassToElement method";
  expect(errors.mock.calls).toEqual([[message]]);
});

test.each([
  ["#0059b1", "#0059b1"],
  ["#ff6200", "#ff6200"],
  ["#39c5ff", "rgb(34, 118, 153)"],
  ["white", "rgb(102, 102, 102)"],
])(
  "a host's %s is shown as it is; only the chosen tab and answers are written in %s, so that they can be read",
  (color, written) => {
    const log = vi.spyOn(logger, "debug");

    const { theming, text } = installTheme({ pickerColor: color, brandColor: color });

    expect(text).toContain(`.quorv-theme-pickerColor-color {color: ${color} !important;}`);
    expect(text).toContain(`.quorv-theme-brandColor-answer {color: ${written} !important;}`);
    expect(text).toMatch(`.pstory-tab.pstory-header-button.quorv-selected{color: ${written} !important;}`);
    expect(log).toHaveBeenCalledTimes(written === color ? 0 : 2);
    const root = document.createElement("div");
    theming.colorLook(root);
    const look = ["picker", "chosen-tab"].map((name) => root.style.getPropertyValue(`--quorv-${name}`));
    expect(look).toEqual([color, written]);
  },
);

test.each([
  [
    "#0059b1",
    "#0b7a3b",
    { brand: "#0059b1", "on-brand": "white", inflow: "#0b7a3b", "inflow-text": "#0b7a3b" },
  ],
  ["gold", "#9f9", { brand: "gold", "brand-text": "gold", "on-brand": "black", "inflow-text": "#9f9" }],
])(
  "with the colours %s and %s the look follows, and texts on them stay readable",
  (brand, inflow, expected) => {
    const { theming } = installTheme({ brandColor: brand, inflowColor: inflow, headerColor: "red" });
    const root = document.createElement("div");
    theming.colorLook(root);
    const found = Object.keys(expected).map((name) => [name, root.style.getPropertyValue(`--quorv-${name}`)]);
    expect(Object.fromEntries(found)).toEqual(expected);
    expect(root.style.getPropertyValue("--quorv-header")).toBe("");
  },
);

test("a theme is taken only where the project allows it, and only once a page", () => {
  const start = (color: string) => {
    const shared = { theme: { datesColor: color } };
    startTheme({ ...shared }, shared);
    return [shared.theme, added().map(({ cssRules }) => cssRules[0]?.cssText.includes(color))];
  };
  settings.setConfig({ allowExternalTheme: false });
  expect(start("red")).toEqual([null, []]);
  settings.setConfig({ allowExternalTheme: true });
  startTheme({ theme: {} }, {});
  expect(added()).toEqual([]);
  expect(start("navy")).toEqual([{ datesColor: "navy" }, [true]]);
  expect(start("green")).toEqual([{ datesColor: "green" }, [false]]);
});
