/*
 * Checks that a callback wrapped by unlessAborted stops working when its signal is aborted, and
 * then also lets go of what it captured.
 */
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import { expect, test } from "vitest";
import { unlessAborted } from "../../../src/core/tools/unless-aborted";

// The flag must come before the new context, because gc is added to a context when it is created.
setFlagsFromString("--expose-gc");
const collectGarbage = runInNewContext("gc") as () => void;

test("a request without a reply does not keep a closed widget in memory", async () => {
  const controller = new AbortController();
  const replies: string[] = [];
  const open = () => {
    const widget = { show: (reply: string) => replies.push(reply) };
    return {
      waiting: unlessAborted(controller.signal, (reply: string) => widget.show(reply)),
      widget: new WeakRef(widget),
    };
  };
  const { waiting, widget } = open();
  waiting("in time");
  controller.abort();
  waiting("too late");
  expect(replies).toEqual(["in time"]);
  // The target of a new WeakRef is kept alive until the current job ends, so the collection has to
  // wait for a later task.
  await new Promise((resolve) => setTimeout(resolve));
  collectGarbage();
  expect(widget.deref()).toBeUndefined();
});
