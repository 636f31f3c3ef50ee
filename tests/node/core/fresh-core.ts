import { vi } from "vitest";
import type * as Core from "#core";

/** Core as it is after the scripts have loaded, with an app that records all messages. */
export async function loadCore() {
  vi.resetModules();
  const core: typeof Core = await import("#core");
  core.setUpBuild({ settings: {}, texts: {} });
  const app = {
    sendRequestToPServer: vi.fn<NonNullable<Core.HostBridge["sendRequestToPServer"]>>(),
    widgetEvent: vi.fn(),
    sessionError: vi.fn(),
  };
  const { quorvane } = core;
  return {
    ...core,
    app,
    start: (config: Core.StartConfig, ...callbacks: [Core.ReplyCallback?, Core.FailureCallback?]) =>
      quorvane.initialize({ pDelegate: app, base64EncodeResponse: false, ...config }, ...callbacks),
    /** The requests that reached the app, without their headers and ids. */
    requests: () => app.sendRequestToPServer.mock.calls.map(([, request]) => request as Core.ServerRequest),
    /** The app answers a request, by default the latest one. */
    answer(reply: unknown, index = app.sendRequestToPServer.mock.calls.length - 1) {
      quorvane.handlePServerResponse(reply, app.sendRequestToPServer.mock.calls[index]?.[2]);
    },
  };
}
