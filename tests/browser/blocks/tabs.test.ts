import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { openStory } from "../open-story";
import { find, findAll, nextFrames, read } from "../read-page";
import { recordCalls } from "./record-calls";

const texts = { week: "<b>Week</b>", month: "Month", year: "Year", chosen: "Story of {{period.id}}" };

const open = (lang = "en", chosen = "'m'") =>
  openStory(
    [
      {
        id: "tabs",
        blocks: [
          {
            type: "tabs",
            id: "periods",
            var: "period",
            default: chosen,
            tabs: ["week", "month", "year"].map((txt) => ({ id: txt.slice(0, 1), txt })),
          },
        ],
        next: [{ target: "chosen" }],
      },
      { id: "chosen", blocks: [{ type: "txt", txt: "chosen" }] },
    ],
    texts,
    { lang, texts: { tabs: { en: texts }, chosen: { en: texts } } },
  );

const story = () => read(find(".pstory-dialog-frame:last-child"));

/** The distance between the edges of the line and those of the chosen tab, in pixels. */
function missedBy() {
  const [line, tab] = [".pstory-tab-animated-border-bottom", "[role=tab].quorv-selected"].map((selector) =>
    find(selector).getBoundingClientRect(),
  );
  return Math.abs((line?.left ?? 0) - (tab?.left ?? 0)) + Math.abs((line?.right ?? 0) - (tab?.right ?? 0));
}

test.each(["en", "he"])(
  "the story and the line follow the chosen tab, by touch and keyboard, in %s",
  async (lang) => {
    const { reports } = recordCalls();
    open(lang);
    expect(story()).toBe("Story of m");
    expect(missedBy()).toBeLessThan(1);
    const [week, month, year] = findAll("[role=tab]");
    year?.click();
    year?.click();
    expect(story()).toBe("Story of y");
    year?.focus();
    await userEvent.keyboard("{ArrowLeft}{ArrowLeft}{Enter}");
    expect(story()).toBe("Story of w");
    expect([week, month, year].map((tab) => tab?.ariaSelected)).toEqual(["true", "false", "false"]);
    expect(reports).toEqual([
      ["tabs", "Tab Year"],
      ["tabs", "Tab Week"],
    ]);
    await nextFrames();
    await expect.poll(missedBy).toBeLessThan(1);
  },
);

test.each(["en", "he"])("until a tab is chosen there is no line, in %s", (lang) => {
  open(lang, "''");
  expect(find(".pstory-tab-animated-border-bottom").checkVisibility()).toBe(false);
  findAll("[role=tab]")[1]?.click();
  expect(missedBy()).toBeLessThan(1);
});
