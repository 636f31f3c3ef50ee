/*
 * Listeners get the event and its data in the order in which they were added, and only for the
 * type they listen to.
 */
import { expect, test } from "vitest";
import { Messenger } from "#core";

test("a message reaches all listeners in order, but no removed ones", () => {
  const messenger = new Messenger();
  const heard: string[] = [];
  const listeners = ["first", "second"].map((name) => (event: { type: string }, data?: unknown) => {
    heard.push(`${name} hears ${event.type} ${data}`);
    // Both listeners remove the first one, during the dispatch itself; the second must still hear
    // event 1 and not be skipped.
    messenger.removeListener("rendered", listeners[0] ?? (() => {}));
  });
  for (const listener of listeners) messenger.listen("rendered", listener);
  messenger.dispatch("rendered", 1);
  messenger.dispatch("closed", 2);
  messenger.dispatch("rendered", 3);
  expect(heard).toEqual(["first hears rendered 1", "second hears rendered 1", "second hears rendered 3"]);
});
