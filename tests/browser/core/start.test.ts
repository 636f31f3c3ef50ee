import { expect, test, vi } from "vitest";
import {
  decodeBase64,
  type HostBridge,
  quorvane,
  type StartConfig,
  setUpBuild,
  setUpWidgets,
  widgetFactory,
} from "#core";

const started: { config: StartConfig; place: Element }[] = [];

class Master {
  constructor(readonly config: StartConfig) {}
  start(place: Element) {
    started.push({ config: this.config, place });
  }
}

setUpBuild({ settings: {}, texts: {} });
setUpWidgets({
  setUpTeasers() {},
  createSkinController: () => ({
    registerWidgets: () => widgetFactory.registerWidget("master", { widgetClass: Master }),
  }),
});

test("a host starts a widget, which asks the server over the host's bridge and gets the reply", () => {
  const bridge = { sendRequestToPServer: vi.fn(), widgetEvent: vi.fn() } satisfies HostBridge;
  quorvane.startWidget({ deviceType: "android", userId: "u1", lang: "en", pDelegate: bridge });
  expect(started).toMatchObject([{ place: document.body, config: { filter: true } }]);

  const onSuccess = vi.fn();
  quorvane.getInboxInsights({ bank: 1 }, onSuccess);
  const [headers, request, id] = bridge.sendRequestToPServer.mock.lastCall ?? [];
  expect(headers).toMatchObject({ authToken: "u1" });
  expect(request).toEqual({
    protocolVersion: "2.6",
    lang: "en",
    deviceType: "android",
    type: "getInboxInsights",
    bankInfo: { bank: 1 },
    ctxId: "dashboard",
  });
  expect(decodeBase64(id)).toMatch(/^reqQuorvanegetInboxInsights\d+$/);

  quorvane.handlePServerResponse({ ok: true, insights: [] }, id);
  expect(onSuccess).toHaveBeenCalledWith({ ok: true, insights: [] });
});
