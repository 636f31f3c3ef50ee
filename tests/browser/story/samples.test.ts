/*
 * Opens the sample stories in the languages of their titles and expects no failure, some content
 * in a dialog and readable text after clicks on the answers. The JSON files are loaded eagerly,
 * because test.each needs the whole list of cases before a test runs.
 */
import { expect, test, vi } from "vitest";
import { Story, type StoryConfig } from "#story";
import { makeStoryElement, recordFailures } from "../open-story";

interface Sample {
  story?: {
    text: { title: Record<string, unknown> };
    story: StoryConfig["flowDef"];
    expressions: Record<string, string>;
    facts: Record<string, unknown>;
  };
}

const samples = import.meta.glob<Sample>("../../../samples/insights/*.json", {
  eager: true,
  import: "default",
});

/**
 * A file without a story object gives no case, and one with titles in "en" and "he" gives two.
 * Folders and ending are cut off, so "../a/rent.json" becomes "rent".
 */
const stories = Object.entries(samples).flatMap(([file, { story }]) => {
  if (typeof story !== "object") return [];
  const name = file.replace(/.*\/|\.json$/g, "");
  return Object.keys(story.text.title).map((lang) => ({ name, lang, story }));
});

test.each(stories)("the sample $name opens in $lang without errors", ({ lang, story }) => {
  const failures = recordFailures();
  // Logged errors land in the same mock as the recorded failures, so one assertion covers both.
  vi.spyOn(console, "error").mockImplementation(failures);
  const element = makeStoryElement();
  // Cases of one file share its story object, so the story gets a copy that it may change.
  const { text: texts, story: flowDef, expressions, facts: data } = structuredClone(story);
  new Story({ flowDef, texts: texts as StoryConfig["texts"], expressions, data, lang }).start(element);
  expect(failures.mock.calls).toEqual([]);
  expect(element.querySelector(".pstory-dialog-content > *")).not.toBeNull();
  for (const answer of element.querySelectorAll<HTMLElement>(".pstory-regular-button")) {
    answer.click();
    expect(element.textContent).not.toContain("[object");
  }
});
