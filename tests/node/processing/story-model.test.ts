/*
 * Evaluates expressions against story models built from small sets of facts, and checks where a
 * name gets its value, how long a value is kept and when a listener hears of a change. The later
 * tests put a fake server behind the model: a block asks through `fetchFromSrc`, and the reply
 * comes back as the return value or through the handlers given to the constructor. In those tests
 * the proxy has to be in place before a block can get data.
 */
import { afterEach, expect, test, vi } from "vitest";
import { type PlainMap, quorvane, type ReplyCallback, type ServerProxy, storySettings } from "#core";
import { Expression, lateData, OptionModel, StoryModel, withoutLog } from "#processing";

// The proxy and the settings are shared by all models in the process, so a value left here would
// reach the next test.
afterEach(() => {
  quorvane.pserverProxy = undefined;
  storySettings.configMap.isPermutations = undefined;
});

const evaluate = (text: string, model: StoryModel) => new Expression(text).eval(model);

test("a choice changes what depends on it, and for an empty choice the fact with that name is used", () => {
  const model = new StoryModel(null, {
    facts: { account: "all" },
    expressions: { title: "'For ' + account" },
  });
  const onChange = vi.fn();
  model.addListener("listener", onChange);
  expect(evaluate("title", model)).toBe("For all");

  model.setVarValue("account", "savings");
  expect(evaluate("title", model)).toBe("For savings");

  // Zero counts as an empty choice. It is stored as null, so the name falls back to the fact
  // "all", and listeners get null instead of 0.
  model.setVarValue("account", 0);
  expect(evaluate("title", model)).toBe("For all");
  expect(model.getVarValue("account")).toBeNull();
  expect(onChange).toHaveBeenCalledTimes(2);
  expect(onChange).toHaveBeenLastCalledWith({ account: null });
});

test("an unknown name is null, and logged unless the caller has a fallback", () => {
  const print = vi.spyOn(console, "error").mockReturnValue();
  const model = new StoryModel(null);
  expect(model.get("nowhere", { shouldDisplayError: false })).toBeNull();
  expect(print).not.toHaveBeenCalled();
  expect(model.get("nowhere")).toBeNull();
  expect(print).toHaveBeenCalledTimes(1);
  // A source that names nothing gives null even without a query, and the message quotes the whole
  // expression, not just the unknown name.
  expect(model.fetchFromSrc({ config: { type: "tranList" } }, "nowhere.rows()")).toBeNull();
  expect(print.mock.lastCall?.[0]).toContain("fetchFromSrc('nowhere.rows()')");
});

// Each expression names the next one twice, so without reuse the work would double at each level:
// 1 + 2 + 4 up to 4096 makes 8191 evaluations, while the limit here is 36. Ending in `nowhere`
// shows that a null result has to be remembered as well.
test.each(["0", "nowhere"])("expressions that refer to each other down to %s are evaluated once", (last) => {
  const count = 12;
  const names = Array.from({ length: count }, (_, i) => [`e${i}`, `e${i + 1} + e${i + 1}`]);
  const model = new StoryModel(null, { expressions: Object.fromEntries([...names, [`e${count}`, last]]) });
  const work = vi.spyOn(Expression.prototype, "eval");
  new Expression("e0").eval(model, null, withoutLog);
  expect(work.mock.calls.length).toBeLessThan(count * 3);
});

test("the texts of an option use its own allowed fields, then those of the story", () => {
  const model = new StoryModel(null, {
    facts: { bank: "ours", name: "the story's", get: "gotten ", getType: "typed" },
  });
  const option = new OptionModel({ name: "Tom" }, model);
  // The option's own `name` hides the fact of that name, while `bank` is found only in the story.
  expect(new Expression("name + ', ' + bank").eval(option, model)).toBe("Tom, ours");

  const whiteListFields = { amount: "total" };
  // `get` is also a method of the model, yet in a text it has to mean the fact.
  expect(new Expression("get + getType").eval(new OptionModel({}, model), model)).toBe("gotten typed");

  // The list maps the name in a text to a field of the option, so `amount` reads `total`. Names
  // outside the list give NOPE: `secret` although the option has it, and `bank` although the story
  // has it.
  const limited = new OptionModel({ total: 5, secret: 1, whiteListFields }, model);
  expect(new Expression("amount + secret + bank").eval(limited, model)).toBe("5NOPENOPE");
});

test("a changed cell of a fact is shown at the next rendering", () => {
  const shops = { type: "PTable", cols: ["shop", "group"], rows: [["Baker", "Food"]] };
  const story = {
    facts: { shops },
    expressions: { groups: "shops.filter('shop', 'Baker').first('group')" },
  };
  const model = new StoryModel(null, story);
  expect(evaluate("groups", model)).toBe("Food");

  // The row is replaced inside the object that the model was given, without telling the model.
  // `forgetValues` makes the next evaluation read it again.
  shops.rows[0] = ["Baker", "Sweets"];
  model.forgetValues();
  expect(evaluate("groups", model)).toBe("Sweets");
});

test("a table caches its latest result until a choice, and with `isPermutations` all results of the story", () => {
  const total = (amount: number) => {
    const amounts = { type: "PTable", cols: ["id", "amount"], rows: [[1, amount]] };
    const model = new StoryModel(null, { facts: { amounts } });
    const filter = () => evaluate("amounts.filter('id', 1)", model);
    const filtered = filter();
    // The comparison is by identity: true means that the very same result object came back.
    const isKept = [filter() === filtered];
    // The filter does not use `month`, but by default any choice drops the kept result.
    model.setVarValue("month", amount);
    isKept.push(filter() === filtered);
    return { amount: evaluate("amounts.filter('id', 1).sum('amount')", model), isKept };
  };
  expect(total(5)).toEqual({ amount: 5, isKept: [true, false] });
  storySettings.configMap.isPermutations = true;
  expect(total(5)).toEqual({ amount: 5, isKept: [true, true] });
  // Same table name, columns and filter, but another cell: 7 shows that results kept in this mode
  // do not leak from one story into the next.
  expect(total(7)).toEqual({ amount: 7, isKept: [true, true] });
});

/** Replaces the server. The test decides when it replies. */
function answerRequests(handle: (request: PlainMap, answer: ReplyCallback) => void) {
  quorvane.pserverProxy = {
    // A handler that calls `answer` at once replies before `getData` returns. One that stores it
    // replies later.
    getData: ({ postData }: { postData: PlainMap }, answer: ReplyCallback) => handle(postData, answer),
  } as Partial<ServerProxy> as ServerProxy;
}

const block = (queryName: string, queryParams?: unknown) => ({
  config: { type: "tranList", queryName, queryParams },
});
/**
 * The data arrives as a small story whose fact `query` is the table, the same name that the blocks
 * ask for.
 */
const reply = (amount: number) => ({
  type: "PTable",
  story: { facts: { query: { cols: ["amount"], rows: [[amount]] } } },
});

test("each of two replies reaches the block that sent the query", () => {
  const requests: PlainMap[] = [];
  const answers: ReplyCallback[] = [];
  answerRequests((request, answer) => {
    requests.push(request);
    answers.push(answer);
  });
  const [handleQueryData, handleQueryFailure] = [vi.fn(), vi.fn()];
  const model = new StoryModel(
    { handleQueryData, handleQueryFailure },
    { insightId: "i7", facts: { five: 5, none: 0 } },
  );
  const first = block("first", [
    { paramName: "five", varName: "five" },
    { paramName: "none", varName: "none" },
  ]);
  const second = block("second");
  expect([model.fetchFromSrc(first, "query"), model.fetchFromSrc(second, "query")]).toEqual([
    lateData,
    lateData,
  ]);
  expect(requests[0]).toMatchObject({ id: "i7", queryName: "first", queryParams: { five: 5 } });

  // The replies come in reverse order. The name `query` means the table that arrived last, first 2
  // and then 1, while each handler call still gets the block that asked.
  answers[1]?.(reply(2));
  expect(evaluate("query.sum('amount')", model)).toBe(2);
  const latest = reply(1);
  answers[0]?.(latest);
  expect(evaluate("query.filter('amount', 1).sum('amount')", model)).toBe(1);
  // The only row changes from 1 to 5, so the filter for 1 finds nothing and the sum is 0.
  latest.story.facts.query.rows[0] = [5];
  model.forgetValues();
  expect(evaluate("query.filter('amount', 1).sum('amount')", model)).toBe(0);
  expect(handleQueryData.mock.calls.map(([, asker]) => asker)).toEqual([second, first]);
  // The sums are taken now, after the cell was changed, which is why the first block's table gives
  // 5 and not 1.
  expect(handleQueryData.mock.calls.map(([table]) => table.sum("amount"))).toEqual([2, 5]);
});

test("stored replies are used at once, and after a reply without data the customer can try again", async () => {
  const handleQueryData = vi.fn();
  const handleQueryFailure = vi.fn();
  const model = new StoryModel({ handleQueryData, handleQueryFailure });
  // Without a proxy there is nothing to wait for, so the result is null and not `lateData`.
  expect(model.fetchFromSrc(block("before the start"), "query")).toBeNull();

  answerRequests((_request, answer) => answer(reply(3)));
  expect(model.fetchFromSrc(block("canned"), "query")).toMatchObject({ data: { rows: [[3]] } });
  answerRequests((_request, answer) => answer({ status: "empty" }));
  expect(model.fetchFromSrc(block("empty"), "query")).toBe(lateData);
  // The failure is reported after `fetchFromSrc` has returned, even though the server replied at
  // once.
  await vi.waitFor(() => expect(handleQueryFailure).toHaveBeenCalledOnce());
  expect(handleQueryFailure.mock.lastCall?.[0]).toContain('{"status":"empty"}');
  // A failed query leaves the table of the last good reply in place.
  expect(evaluate("query.sum('amount')", model)).toBe(3);
  expect(handleQueryData).not.toHaveBeenCalled();

  answerRequests((_request, answer) => answer(reply(4)));
  // The third argument repeats the query. Nobody is waiting for a return value by then, so even an
  // immediate reply goes to `handleQueryData`.
  handleQueryFailure.mock.lastCall?.[2]();
  expect(handleQueryData.mock.lastCall?.[0].sum("amount")).toBe(4);
});
