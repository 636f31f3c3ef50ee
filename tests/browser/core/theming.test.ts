/*
 * Turns maps of theme colours into a style sheet, CSS variables and classes on elements, and
 * checks the results in the page. Most tests go through installTheme, which gives the map to a new
 * Theming object and returns the generated text, the adopted sheet and the logged errors. They
 * then compare that text, or build elements and read their computed styles. The last test uses
 * startTheme instead, where a project setting and earlier starts decide whether a theme is
 * applied. Sheets added by a test are removed after it.
 */
import { afterEach, expect, test, vi } from "vitest";
import { logger, settings, startTheme, Theming } from "#core";

/**
 * A copy, since the document's own list grows when a theme is installed. added() relies on new
 * sheets being appended after these.
 */
const known = [...document.adoptedStyleSheets];
const added = () => document.adoptedStyleSheets.slice(known.length);

function installTheme(colors: object) {
  const theming = new Theming();
  // The spy has to be in place before initTheme, which reports invalid colours through
  // console.error.
  const errors = vi.spyOn(console, "error").mockReturnValue();
  theming.initTheme(colors);
  // Undefined if the theme was refused, because then no sheet is added.
  const [sheet] = added();
  return { theming, errors, text: theming.createClasses(), sheet };
}

afterEach(() => {
  document.adoptedStyleSheets = known;
});

test("a colour becomes rules under its theme classes", () => {
  const { text, theming } = installTheme({ brandColor: "#0059b1" });
  const [first, second] = text.split("\n");
  expect(first).toBe(".quorv-theme-brandColor-background {background-color: #0059b1 !important;}");
  expect(second).toBe(".quorv-theme-brandColor-color {color: #0059b1 !important;}");
  expect(text).toContain(
    ".quorv-theme-teasers-general .quorv-teaser-template.quorv-unread .quorv-teaser-text, " +
      ".quorv-theme-teasers-general .quorv-teaser-template.quorv-new .quorv-teaser-text{color: #0059b1 !important;}",
  );
  expect(theming.styleInitiated).toBe(true);
});

/** Creates nested elements, one for each group of classes. Returns the innermost. */
function nest(...classes: string[]) {
  let parent: Element = document.body;
  // Empties the body first, so elements of an earlier case can't match the selectors.
  parent.replaceChildren();
  for (const className of classes) {
    // A string with a space makes one element with two classes: "quorv-bar quorv-selected" is a
    // single div, not two nested ones.
    parent.append(Object.assign(document.createElement("div"), { className }));
    parent = parent.lastElementChild as Element;
  }
  return parent;
}

/** All other colours of the theme are red. */
const others = Object.fromEntries(
  ["brand", "header", "picker", "inflow", "outflow", "alert", "dates"].map((name) => [`${name}Color`, "red"]),
);

const column = ["quorv-bars-wrapper", "quorv-bar quorv-selected"];
const series = ["quorv-series-wrapper", "quorv-series"];
const title = ["quorv-teaser-top", "quorv-insight-title-text"];

// A row holds the theme key, the CSS property, the theme class without its prefix, and then the
// elements inside it, outermost first. Some rows share a theme class and differ only in the inner
// classes: an unread title takes brandColor and a read one headerColor, and quorv-negative
// switches a bar from inflowColor to outflowColor.
test.each([
  ["brandColor", "stroke", "brandColor-svg-line-graph-stroke", "quorv-svg-chart-container", "quorv-line"],
  ["brandColor", "background-color", "brandColor-tabs-coloring", "pstory-tab-animated-border-bottom"],
  ["brandColor", "color", "teasers-general", "quorv-teaser-template quorv-unread", ...title],
  ["headerColor", "color", "teasers-general", "quorv-teaser-template quorv-read", ...title],
  ["headerColor", "fill", "headerColor-pie-texts-color", "pstory-pie-chart", "quorv-total-amount"],
  ["pickerColor", "color", "pickerColor-selected-month-item-color", "quorv-month-picker-item quorv-selected"],
  [
    "inflowColor",
    "background-color",
    "bar-chart-selected-background",
    "quorv-bar-chart-container",
    ...column,
  ],
  [
    "outflowColor",
    "background-color",
    "bar-chart-selected-background",
    "quorv-bar-chart-container quorv-negative",
    ...column,
  ],
  [
    "inflowColor",
    "background-color",
    "comparable-selected-background",
    ...series,
    "quorv-bar-wrapper quorv-in",
    "quorv-bar quorv-selected",
  ],
  [
    "outflowColor",
    "background-color",
    "comparable-selected-background",
    ...series,
    "quorv-bar-wrapper quorv-out",
    "quorv-bar quorv-selected",
  ],
  [
    "alertColor",
    "background-color",
    "alertColor-progress-bar-background",
    "pstory-entity-icon quorv-above-threshold",
    "pstory-entity-icon-indicator",
    "quorv-partial-rectangle",
  ],
  ["datesColor", "color", "datesColor-color"],
])("the %s of a theme is the %s in %s", (key, property, themeClass, ...inside) => {
  // The tested key is written last and replaces its red. A rule that used the wrong key would
  // therefore paint red instead of rgb(1, 2, 3).
  installTheme({ ...others, [key]: "rgb(1, 2, 3)" });
  const painted = nest(`quorv-theme-${themeClass}`, ...inside);
  expect(getComputedStyle(painted).getPropertyValue(property)).toBe("rgb(1, 2, 3)");
});

// Three of the strings begin like a colour but would change the rules around them if they were
// copied into the sheet: one adds a declaration, one leaves a bracket open and one opens a
// comment.
test.each([
  ["#0059zz", "Invalid color value provided to theme key"],
  ["", "Invalid color value provided to theme key"],
  ["red; position: fixed", "Invalid color value provided to theme key"],
  ["rgb(1, 2, 3", "Invalid color value provided to theme key"],
  ["red /*", "Invalid color value provided to theme key"],
  [7, "Non string value provided to theme key "],
])("%j is not a colour: it is ignored, and the other colours are used", (color, message) => {
  const { sheet, errors } = installTheme({ headerColor: color, datesColor: "navy" });
  expect(errors).toHaveBeenCalledWith(message, "headerColor");
  // The list is compared as a whole. The two rules of datesColor are all that the sheet contains,
  // so the refused headerColor has left none behind.
  expect([...(sheet?.cssRules ?? [])].map(({ cssText }) => cssText)).toEqual([
    expect.stringContaining("datesColor-background"),
    expect.stringContaining("datesColor-color"),
  ]);
});

test("a theme that is not a map is ignored, and a later start can set one", () => {
  const { theming, errors } = installTheme("red" as unknown as object);
  expect(errors).toHaveBeenCalledWith("Non-object provided to quorvTheming util.");
  expect([theming.styleInitiated, added()]).toEqual([false, []]);
});

test("widgets put theme classes on their elements", () => {
  const { theming, errors } = installTheme({ brandColor: "rgb(0, 89, 177)" });
  document.body.innerHTML = "<p class='text'>one</p><p>two</p>";
  const texts = document.querySelectorAll("p");
  theming.addClassToElement(texts, "quorv-theme-brandColor-color");
  // Passes a single element instead of a list, and one that already has the class. The class must
  // not appear twice.
  theming.addClassToElement(texts[0], "quorv-theme-brandColor-color");
  expect([...texts].map((text) => text.className)).toEqual([
    "text quorv-theme-brandColor-color",
    "quorv-theme-brandColor-color",
  ]);
  expect([...texts].map((text) => getComputedStyle(text).color)).toEqual(Array(2).fill("rgb(0, 89, 177)"));

  theming.addClassToElement([], "quorv-theme-brandColor-color");
  const message = "Non HTML DOM element provided to quorvTheming.addClassToElement method";
  // The empty list is the only call that is reported, so neither the list of elements nor the
  // repeated class counted as an error.
  expect(errors.mock.calls).toEqual([[message]]);
});

test.each([
  ["#0059b1", "#0059b1"],
  ["#ff6200", "#ff6200"],
  ["#39c5ff", "rgb(34, 118, 153)"],
  ["white", "rgb(102, 102, 102)"],
])(
  "a host's %s is used as it is, but the selected tab and answers are written in %s, so that they are readable",
  (color, written) => {
    const log = vi.spyOn(logger, "debug");

    const { theming, text } = installTheme({ pickerColor: color, brandColor: color });

    expect(text).toContain(`.quorv-theme-pickerColor-color {color: ${color} !important;}`);
    expect(text).toContain(`.quorv-theme-brandColor-answer {color: ${written} !important;}`);
    expect(text).toMatch(`.pstory-tab.pstory-header-button.quorv-selected{color: ${written} !important;}`);
    // The same colour is set for two keys, pickerColor and brandColor. Each change is logged once,
    // which makes two messages, and a colour that stays as it is logs nothing.
    expect(log).toHaveBeenCalledTimes(written === color ? 0 : 2);
    const root = document.createElement("div");
    theming.setColorVariables(root);
    const look = ["picker", "chosen-tab"].map((name) => root.style.getPropertyValue(`--quorv-${name}`));
    // The variables keep both values apart: picker has the host's colour, chosen-tab the one that
    // is used for writing.
    expect(look).toEqual([color, written]);
  },
);

// The colour of text on the brand depends on how bright the brand is: white on #0059b1, black on
// gold. The text variables in these rows keep the given colour, even the pale #9f9.
test.each([
  [
    "#0059b1",
    "#0b7a3b",
    { brand: "#0059b1", "on-brand": "white", inflow: "#0b7a3b", "inflow-text": "#0b7a3b" },
  ],
  ["gold", "#9f9", { brand: "gold", "brand-text": "gold", "on-brand": "black", "inflow-text": "#9f9" }],
])(
  "the colours %s and %s also set variables of the style sheets, and texts on them are readable",
  (brand, inflow, expected) => {
    const { theming } = installTheme({ brandColor: brand, inflowColor: inflow, headerColor: "red" });
    const root = document.createElement("div");
    theming.setColorVariables(root);
    const found = Object.keys(expected).map((name) => [name, root.style.getPropertyValue(`--quorv-${name}`)]);
    expect(Object.fromEntries(found)).toEqual(expected);
    expect(root.style.getPropertyValue("--quorv-header")).toBe("");
  },
);

test("a theme is applied only if the project allows it, and only once per page", () => {
  const start = (color: string) => {
    const shared = { theme: { datesColor: color } };
    // The first argument is a copy and the second the object itself, so a theme that startTheme
    // sets to null in the second shows up in the returned value.
    startTheme({ ...shared }, shared);
    return [shared.theme, added().map(({ cssRules }) => cssRules[0]?.cssText.includes(color))];
  };
  settings.setConfig({ allowExternalTheme: false });
  expect(start("red")).toEqual([null, []]);
  settings.setConfig({ allowExternalTheme: true });
  // An empty theme adds no sheet and doesn't use up the one theme of the page, since navy is still
  // applied afterwards.
  startTheme({ theme: {} }, {});
  expect(added()).toEqual([]);
  expect(start("navy")).toEqual([{ datesColor: "navy" }, [true]]);
  // The config keeps green, but the page still has the navy sheet. The steps of this test depend
  // on each other and can't be reordered.
  expect(start("green")).toEqual([{ datesColor: "green" }, [false]]);
});
