import { vi } from "vitest";
import { type HostBridge, quorvane, type StartConfig } from "#core";
import type { InsightRecord } from "#teasers";
import "../load-build";

/** The app around the page. It records every call, and replies only when a test calls `answer`. */
export const app = {
  sendRequestToPServer: vi.fn<NonNullable<HostBridge["sendRequestToPServer"]>>(),
  widgetEvent: vi.fn(),
  sessionEnded: vi.fn(),
};

/** Starts a widget in an element as high as a phone, as its first and only one. */
export function start(config: StartConfig) {
  // The previous list may have something to save. In Safari, a field that is removed doesn't tell that the focus is gone.
  (document.activeElement as HTMLElement).blur();
  document.body.innerHTML = `<main style="width: 375px; height: 600px"></main>`;
  app.sendRequestToPServer.mockClear();
  quorvane.startWidget({
    el: "main",
    deviceType: "ios",
    userId: "ann",
    lang: "en",
    pDelegate: app,
    ...config,
  });
}

/** The types of all requests since the start. */
export const requests = () =>
  app.sendRequestToPServer.mock.calls.map(([, request]) => (request as { type: string }).type);

/** The app replies to one of these requests, by default to the latest. */
export function answer(reply: object, index = requests().length - 1) {
  quorvane.handlePServerResponse({ ok: true, ...reply }, app.sendRequestToPServer.mock.calls[index]?.[2]);
}

export const insight = (id: string | number, more: Partial<InsightRecord> = {}): InsightRecord => ({
  id,
  status: "read",
  text: `About ${id}.`,
  ...more,
});
