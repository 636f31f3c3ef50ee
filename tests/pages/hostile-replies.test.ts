/*
 * Puts texts that contain scripts into the sample replies and checks that the widgets show them
 * only as text. The samples give the insights and stories, and showHostile draws them again and
 * again inside the page, with one key changed at a time. It returns what ran or became an element,
 * and how much was drawn. It runs in the browser, so everything it needs from here is passed as an
 * argument.
 */
import { expect, test } from "vitest";
import { openInAndroid } from "./android-app";
import { useHost } from "./host";

const host = useHost();

const samples = import.meta.glob<{ lang?: string; insight: object; story: object | string }>(
  "../../samples/insights/*.json",
  { eager: true, import: "default" },
);
const insights = Object.values(samples).map(({ insight }) => insight);
/**
 * A story may also be a plain string, which is no reply to draw and is left out.
 */
const stories = Object.values(samples).flatMap(({ story }) => (typeof story === "object" ? story : []));

/**
 * Texts that would run a script if they were not escaped: as markup, as markup that is parsed twice, as an expression,
 * or as an attribute. The check for scripts does not detect them.
 */
const attacks = [
  "'\"><details open ontoggle=attack()>&lt;svg onfocus=attack()&gt;{{''.constructor.constructor('attack()')()}}",
  '" onfocus="attack()" tabindex="0" autofocus x="',
];

/** Shows each reply several times, each time with an attack instead of all values of one key. */
function showHostile({ start, replies, attacks }: { start: object; replies: object[]; attacks: string[] }) {
  // This is the window itself, but without its type, so that the function that the texts call can
  // be added as a global.
  const page = Object(window);
  const found = new Set<string>();
  const ownDrawing = ".quorv-drawing, .quorv-drawing *";
  let present = "";
  page.attack = () => found.add(`${present}: ran`);

  // Names below these keys are not told apart: with facts of { a: "x", b: "y" }, both texts count
  // as "facts" and are replaced together. This keeps the number of rounds down.
  const textsBelow = ["text", "facts", "expressions"];
  // Returns a copy in which each string went through the given function. Other values stay as they
  // are, and the entries of a list count under the key of the list.
  const visit = (value: unknown, change: (text: string, key: string) => string, key = ""): unknown => {
    if (typeof value === "string") return change(value, key);
    if (typeof value !== "object" || value === null) return value;
    if (Array.isArray(value)) return value.map((entry) => visit(entry, change, key));
    const entries = Object.entries(value).map(([name, entry]) => {
      return [name, visit(entry, change, textsBelow.includes(key) ? key : name)];
    });
    return Object.fromEntries(entries);
  };

  let shown = 0;
  for (const reply of replies) {
    const keys = new Set<string>();
    // This first pass changes nothing and only collects the keys that hold texts.
    visit(reply, (text, key) => {
      keys.add(key);
      return text;
    });
    for (const key of keys) {
      for (const attack of attacks) {
        present = `${key} = ${attack}`;
        const payload = visit(reply, (text, name) => (name === key ? attack : text));
        page.quorvane.startWidget({ deviceType: "android", ...start, payload });
        shown += document.querySelectorAll(".quorv-teaser-template, .pstory-block-frame").length;
        // The loop never pauses, so an event such as toggle may come too late to be noticed.
        // Elements and handlers that came from a text are therefore searched for directly.
        // Drawings of the library are allowed to be svg elements.
        for (const element of document.querySelectorAll("#quorv-responsive-container *")) {
          const hasHandler = element.getAttributeNames().some((name) => name.startsWith("on"));
          if (hasHandler || element.matches(`details, svg:not(${ownDrawing})`))
            found.add(`${present}: became ${element.localName}`);
        }
      }
    }
  }
  return { found: [...found], shown };
}

test.each([
  ["insights", {}, [{ insights }]],
  ["stories", { widgetType: "story-widget" }, stories],
])("scripts in %s from the server do not run", async (_what, start, replies) => {
  // A content security policy could stop a handler that was not escaped, and so hide it from this
  // test.
  const page = await host.newPage({ bypassCSP: true });
  await openInAndroid(page);
  const { found, shown } = await page.evaluate(showHostile, { start, replies, attacks });
  expect(found).toEqual([]);
  // Without this, a page that draws nothing would pass.
  expect(shown).toBeGreaterThan(1000);
});
