/*
 * Sends requests with `data:` addresses in place of a server, so that each reply is part of the
 * address and no network is needed. `request` turns the two callbacks of `doAjaxGet` into one
 * promise. The later tests go through a whole `quorvane` set-up with the HTTP proxy, and through a
 * form that is posted inside a frame.
 */
import { expect, test, vi } from "vitest";
import { encodeBase64, HttpServerProxy, type NetworkOptions, quorvane } from "#core";
import { apiNames } from "../../../src/builds/api-names";

const { network } = apiNames.utils;

/** The result of a request: a reply, or the status of a failure. */
const request = (url: string, options: NetworkOptions = {}) =>
  new Promise((resolve) => {
    // The callbacks come after the given options, so a case cannot replace them and leave the
    // promise open.
    network.doAjaxGet(url, null, {
      ...options,
      onSuccess: (reply) => resolve({ reply }),
      onFailure: (_request, status) => resolve({ status }),
    });
  });

/**
 * The emoji lies outside Latin-1, so the Base64 case also shows that the text is encoded and
 * decoded as UTF-8.
 */
const reply = { text: "é 👍" };

test.each<[string, string, NetworkOptions, unknown]>([
  ["JSON", JSON.stringify(reply), { dataType: null }, { reply }],
  ["text", "plain", { dataType: "text" }, { reply: "plain" }],
  ["Base64", `"${encodeBase64(JSON.stringify(reply))}"`, { base64EncodeResponse: 1 }, { reply }],
  ["broken JSON", "{", {}, { status: "parsererror" }],
  ["broken Base64", '"%%%"', { base64EncodeResponse: true }, { status: "parsererror" }],
])("a reply of %s is read, or is a failure", async (_kind, body, options, expected) => {
  expect(await request(`data:text/plain;charset=utf-8,${encodeURIComponent(body)}`, options)).toEqual(
    expected,
  );
});

test("a server that cannot be reached is a failure", async () => {
  // Nothing is expected to listen on port 1, so the connection itself fails and the status is
  // "error", not "parsererror".
  expect(await request("http://localhost:1/")).toEqual({ status: "error" });
});

test.each([
  ['data:text/plain,{"ok":true}', "reply"],
  ['data:text/plain,{"ok":false}', "failure", { ok: false }],
  ["http://localhost:1/", "failure", "error"],
  ["http://", "failure", "error"],
])("a host that asks %s by HTTP gets a %s", async (pserverUrl, expected, error?: unknown) => {
  vi.spyOn(console, "error").mockReturnValue();
  const sessionError = vi.fn();
  // All cases share one `quorvane` object, so it is marked as not started before each new
  // `initialize`.
  quorvane.isInitialized = false;
  quorvane.pserverProxyClassName = HttpServerProxy;
  quorvane.initialize({
    pserverUrl,
    base64EncodeResponse: false,
    pDelegate: { widgetEvent() {}, sessionError },
  });
  const result = await new Promise((resolve) => {
    quorvane.getInboxInsights(
      null,
      () => resolve("reply"),
      () => resolve("failure"),
    );
  });
  expect(result).toBe(expected);
  // A failure is reported once to the delegate: with the reply itself if it says `ok: false`, and
  // with "error" if no reply came.
  expect(sessionError.mock.calls).toEqual(expected === "reply" ? [] : [[error]]);
});

test("a form sends parameters with any name", async () => {
  const frame = document.createElement("iframe");
  document.body.append(frame);
  // The form belongs to the page in the frame, so sending it loads a new address there and leaves
  // the test page alone.
  const page = frame.contentDocument ?? document;
  const sent = new Promise((resolve) => {
    page.addEventListener("formdata", (event) => resolve([...event.formData]));
  });
  // A field named "submit" hides the form's own `submit` method, and the other name would break
  // out of its attribute if it were written as plain markup.
  network.createPostform({ submit: "1", '"><b>': "<i>" }, "about:blank", page);
  expect(await sent).toEqual([
    ["submit", "1"],
    ['"><b>', "<i>"],
  ]);
  expect(page.querySelector("form")).toBeNull();
  frame.remove();
});
