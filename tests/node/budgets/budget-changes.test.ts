/*
 * Checks how saves of one budget wait for each other, with a fake server that is driven by hand.
 * sendSlowly records the amounts sent and the results reported, and reply settles the oldest open
 * request. The tests enter amounts in a burst, then release replies and compare both lists.
 */
import { expect, test } from "vitest";
import { BudgetChanges } from "../../../src/budgets/budget-changes";

/** Sends to a server that answers only when it is told to. */
function sendSlowly() {
  const food = { budgetKey: "food" };
  const sent: number[] = [];
  const replies: ((isSaved: boolean) => void)[] = [];
  const ended: boolean[] = [];
  const send = (_budget: object, amount: number) => {
    sent.push(amount);
    return new Promise<boolean>((resolve) => replies.push(resolve));
  };
  const changes = new BudgetChanges(send, (_budget, isSaved) => ended.push(isSaved));
  const reply = async (isSaved: boolean) => {
    replies.shift()?.(isSaved);
    // A timer runs after the pending promise callbacks, so the reply has taken effect before the
    // next expectation.
    await new Promise((resolve) => setTimeout(resolve));
  };
  return { sent, ended, reply, changes, enter: (amount: number) => changes.save(food, amount) };
}

test("an amount waits for the one before it, and only the last one entered meanwhile is sent", async () => {
  const { sent, ended, reply, enter } = sendSlowly();
  for (const amount of [100, 200, 300]) enter(amount);
  expect(sent).toEqual([100]);
  await reply(false);
  // 300 replaced 200 while 100 was under way. The failure of 100 isn't reported, as a newer amount
  // follows.
  expect([sent, ended]).toEqual([[100, 300], []]);
  await reply(true);
  expect(ended).toEqual([true]);
});

test("when the customer leaves, what waits is sent at once", async () => {
  const { sent, ended, reply, changes, enter } = sendSlowly();
  for (const amount of [100, 200]) enter(amount);
  changes.sendCorrections();
  expect(sent).toEqual([100, 200]);
  for (const isSaved of [false, true]) await reply(isSaved);
  expect(ended).toEqual([true]);
});
