import { expect, test, vi } from "vitest";
import { loadData } from "#core";

test.each(["read", "drawn"])(
  "data that fail while they are %s are not shown, and the next attempt asks the server",
  (moment) => {
    const log = vi.spyOn(console, "error").mockReturnValue();
    const fail = () => {
      throw new Error("odd");
    };
    const shown: unknown[] = [];
    const onEnd = (data?: string) => (data && moment === "drawn" ? fail() : shown.push(data));
    const request = vi.fn((onSuccess: (reply: unknown) => void) => onSuccess("from the server"));
    const config = { payload: "from the host" };
    const source = { name: "a story", list: "dialogs", request, read: moment === "read" ? fail : String };
    loadData(config, source, new AbortController().signal, onEnd);
    expect(request).not.toHaveBeenCalled();
    loadData(config, source, new AbortController().signal, onEnd);
    expect(request).toHaveBeenCalledOnce();
    expect(shown).toEqual([undefined, undefined]);
    expect(log.mock.calls).toEqual([[expect.stringContaining("odd")], [expect.stringContaining("odd")]]);
  },
);
