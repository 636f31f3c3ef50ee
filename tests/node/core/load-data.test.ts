/*
 * Gives a DataLoader data from the host that fail while being read or drawn. The loader must log
 * the error, report an end without data and turn to the server on its next load, and a logger that
 * throws must not break this.
 */
import { expect, test, vi } from "vitest";
import { DataLoader, logger } from "#core";

test.each(["read", "drawn"])(
  "data that fail while they are %s are not shown, and the next attempt asks the server",
  (moment) => {
    const log = vi.spyOn(console, "error").mockReturnValue();
    const fail = () => {
      throw new Error("odd");
    };
    const shown: unknown[] = [];
    // In the "drawn" case this throws only when it is given data, so the loader's second call,
    // without data, is recorded.
    const onEnd = (data?: string) => (data && moment === "drawn" ? fail() : shown.push(data));
    const request = vi.fn((onSuccess: (reply: unknown) => void) => onSuccess("from the server"));
    const config = { payload: "from the host" };
    const source = { name: "a story", list: "dialogs", request, read: moment === "read" ? fail : String };
    const loader = new DataLoader(config, source);
    loader.load(new AbortController().signal, onEnd);
    expect(request).not.toHaveBeenCalled();
    // The host's data are not tried again. The server's reply fails in the same way, which gives
    // the second undefined and the second line in the log.
    loader.load(new AbortController().signal, onEnd);
    expect(request).toHaveBeenCalledOnce();
    expect(shown).toEqual([undefined, undefined]);
    expect(log.mock.calls).toEqual([[expect.stringContaining("odd")], [expect.stringContaining("odd")]]);
  },
);

test("an editor, for which the logger throws errors, goes on after data that can't be shown", () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  // With this the logger throws its message, and load() must still return normally.
  vi.spyOn(logger, "isInEditor").mockReturnValue(true);
  const source = { name: "a story", list: "dialogs", request() {}, read() {} };
  new DataLoader({ payload: {} }, source).load(new AbortController().signal, () => {});
  expect(log.mock.calls).toEqual([[expect.stringContaining("The data of a story")]]);
});
