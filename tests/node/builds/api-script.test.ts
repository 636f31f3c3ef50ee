/*
 * Runs the API script of each build in a context of its own and checks the globals it leaves
 * there. load reads the script from dist, so both builds must exist before the tests run. What
 * differs between the builds is compared through texts, settings and one request.
 */
import { readFileSync } from "node:fs";
import { createContext, runInContext } from "node:vm";
import { expect, test, vi } from "vitest";
import type { quorvane } from "#core";
import type { apiNames } from "../../../src/builds/api-names";

interface Page {
  quorvane: typeof quorvane;
  Quorvane: typeof apiNames & { core: object };
}

/** The globals of a page that has loaded only the API script of a build. */
function load(build: string) {
  // A new context has only the globals of the language itself, so the browser functions for the
  // script are listed here. setInterval is a mock, so no timer ever fires.
  const page = createContext({
    console,
    URLSearchParams,
    btoa,
    atob,
    setInterval: vi.fn(),
  });
  runInContext(readFileSync(`dist/${build}/quorvane-api.js`, "utf8"), page);
  return page as Page;
}

// The values after the build's name are gathered in expected, in the order in which the test reads
// them.
test.each([
  ["primary", "No transactions on this month", "confirmButton", ""],
  ["second", "No transactions this month", "Confirm", "1"],
])(
  "the API script of the %s build has the settings, texts and requests of that build",
  (build, ...expected) => {
    const { quorvane, Quorvane } = load(build);
    const text = (key: string) => Quorvane.dictionary.getText(key, undefined);
    const minBudget = quorvane.getProjectConfigValue("minBudgetAmount");
    expect([text("lblPieNoTransaction"), text("confirmButton"), minBudget]).toEqual(expected);
    expect(quorvane.config).toEqual({ protocolVersion: "2.6", enableNotifyEvents: true });
    expect(Quorvane.API.quorvane).toBe(quorvane);
    expect("updateUserDataAssets" in quorvane).toBe(build === "second");
  },
);

test("the second build saves what a customer changed on a transaction", () => {
  const { quorvane } = load("second");
  const sendRequestToPServer = vi.fn();
  quorvane.initialize({ deviceType: "ios", pDelegate: { sendRequestToPServer, widgetEvent() {} } });
  quorvane.updateUserDataAssets?.([]);
  // The language and the context weren't passed to initialize, so the API fills them in.
  expect(sendRequestToPServer.mock.lastCall?.[1]).toEqual({
    protocolVersion: "2.6",
    deviceType: "ios",
    lang: "en",
    type: "updateUserDataAssets",
    eventList: [],
    ctxId: "dashboard",
  });
});
