/*
 * Checks what a story does with replies that arrive late, in the wrong order, after its end or not
 * at all. The server is replaced by an object that only collects the requests, and each test
 * decides when and in which order to answer them. Opening the story makes request 0, and each
 * press of "May" or "Try Again" makes the next one. The expectations compare the texts in the
 * order of the page, so they also cover the position of the payments.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { quorvane, type ReplyCallback, type ServerProxy } from "#core";
import { Block } from "#story";
import { choice } from "../choice-block";
import { openStory } from "../open-story";
import { find, read } from "../read-page";

/** Opens a story whose list of payments comes from the server, in a column beside a question. */
function openWithQuery() {
  // The requests in the order in which they were made, so a test can answer an older one after a
  // newer one.
  const asked: { answer: ReplyCallback; refuse: (reason: string) => void }[] = [];
  const getData = (_request: unknown, answer: ReplyCallback, refuse: () => void) =>
    asked.push({ answer, refuse });
  quorvane.pserverProxy = { getData, notifyEvent() {} } as unknown as ServerProxy;
  onTestFinished(() => {
    quorvane.pserverProxy = undefined;
  });
  // The reply has to contain its table under the name in src, as payment builds it.
  const list = { type: "tranList", src: "query", queryName: "payments" };
  const columns = [
    { width: 6, blocks: [{ type: "txt", txt: "before" }, list, { type: "txt", txt: "after" }] },
    { width: 6, blocks: [choice("rent")] },
  ];
  const { story, element } = openStory(
    [
      { id: "ask", next: { target: "payments" }, blocks: [{ ...choice("May"), var: "month" }] },
      { id: "payments", blocks: [{ type: "h-box", columns }] },
    ],
    { before: "Before", after: "After" },
  );
  return {
    story,
    asked,
    shown: () =>
      [...element.querySelectorAll(".pstory-block-text, .quorv-tx-name, .quorv-block-failure")]
        .map(({ textContent }) => textContent?.trim().split(/\s+/).join(" "))
        .join(" "),
    press: (label: string) =>
      [...element.querySelectorAll<HTMLElement>("button, [role=button]")]
        .find(({ textContent }) => textContent?.trim() === label)
        ?.click(),
  };
}

const payment = (name: string) => ({
  type: "PTable",
  story: { facts: { query: { cols: ["id", "transaction"], rows: [["t1", name]] } } },
});

test("late payments are drawn at their position, and no other block is redrawn", () => {
  const drawn = vi.spyOn(Block.prototype, "draw");
  const { asked, shown } = openWithQuery();
  // Counted after opening, so the one further draw is that of the list alone.
  const count = drawn.mock.calls.length;
  expect(shown()).toBe("Before After");
  asked[0]?.answer(payment("Rent"));
  expect(shown()).toBe("Before Rent After");
  expect(drawn).toHaveBeenCalledTimes(count + 1);
});

test("a late reply does not replace the payments of a later choice, and changes nothing in a closed story", () => {
  const { asked, shown, press, story } = openWithQuery();
  press("May");
  asked[1]?.answer(payment("May"));
  // The reply to the first request comes last and has to be dropped, or "April" would replace
  // "May".
  asked[0]?.answer(payment("April"));
  expect(shown()).toBe("Before May After");
  press("May");
  story.end();
  asked[2]?.answer(payment("June"));
  // The new choice has removed the payments of May, and the reply after the end adds none.
  expect(shown()).toBe("Before After");
});

test("payments that come late after a choice are announced to screen readers", () => {
  // Has to come before the story is opened, so that its timers run on the clock that the test
  // moves.
  vi.useFakeTimers();
  onTestFinished(() => {
    vi.useRealTimers();
  });
  const { asked, press } = openWithQuery();
  press("May");
  vi.advanceTimersByTime(1000);
  // While the reply is missing, there is nothing to announce, even after a second.
  expect(read(find("[aria-live=polite]"))).toBe("");
  asked[1]?.answer(payment("Rent"));
  vi.advanceTimersByTime(1000);
  expect(read(find("[aria-live=polite]"))).toContain("transactions");
});

test("after a failed request, a message with a button to try again replaces the payments", async () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  const { asked, shown, press } = openWithQuery();
  asked[0]?.refuse("no connection");
  await expect.poll(shown).toMatch(/^Before Oh No!.* Try Again After$/);
  expect(log.mock.lastCall?.[0]).toContain("no connection");
  press("Try Again");
  // Request 1 exists only because the button has asked the server again.
  asked[1]?.answer(payment("Rent"));
  expect(shown()).toBe("Before Rent After");
});
