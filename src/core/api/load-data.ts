import { logger } from "../log";
import { html } from "../markup/html";
import { append } from "../page/elements";
import { settings } from "../settings/project-settings";
import { decodeBase64 } from "../tools/base64";
import { isOn } from "../tools/flags";
import { unlessAborted } from "../tools/unless-aborted";
import type { StartConfig } from "./host";
import type { WidgetConfig } from "./widgets";

/** Where a widget's data come from when the host has handed over none, and what of them can be shown. */
export interface DataSource<Data> {
  request(onSuccess: (reply: unknown) => void, onFailure: () => void): void;
  /** Gives nothing for what can't be shown, however well it has arrived. */
  read(reply: unknown): Data | undefined;
  /** For the log: what is loaded, and the list in its data that is shown. */
  name: string;
  list: string;
}

/** What a host has handed over to be shown. It may come as JSON in Base64 text; one that can't be read is nothing. */
function readPayload({ payload, isPayloadEncoded }: StartConfig) {
  if (!isOn(isPayloadEncoded)) return payload;
  try {
    return JSON.parse(decodeBase64(String(payload))) as unknown;
  } catch {
    return undefined;
  }
}

/**
 * Loads what a widget shows: the host's payload, else the server's reply. Nothing comes back where there is nothing to
 * show, also after a failure while it was read or drawn. Once the signal has ended, a late reply does nothing. The waiting
 * screen is removed before anything else is shown.
 */
export function loadData<Data>(
  config: WidgetConfig,
  { request, read, name, list }: DataSource<Data>,
  signal: AbortSignal,
  onEnd: (data?: Data) => void,
) {
  const finish = (data?: Data) => {
    config.parentCtrl?.closeLoading();
    onEnd(data);
  };
  const show = (received: unknown) => {
    let reason = `have no '${list}' that can be shown`;
    try {
      const data = read(received);
      if (data) {
        finish(data);
        return;
      }
    } catch (failure) {
      reason = `can't be shown: ${failure}`;
    }
    // A host's payload would fail again, so the customer's next try asks the server.
    delete config.payload;
    finish();
    // Last, because in an editor the logger throws.
    logger.error(`The data of ${name} ${reason}`);
  };
  const { payload, isServerSilent } = config;
  delete config.isServerSilent;
  if (payload) show(readPayload(config));
  else if (isServerSilent) finish();
  else {
    request(
      unlessAborted(signal, show),
      unlessAborted(signal, () => finish()),
    );
  }
}

/**
 * Draws a turning ring at the end of an element, in projects that want one. A host's own waiting screen may be anywhere on
 * the page, so it is never enough to fill the element anew: `closeLoading` of the controller removes it.
 */
export function showWaiting(container: Element, { parentCtrl }: WidgetConfig) {
  if (!settings.read("showLoadingAnimation")) return;
  parentCtrl?.closeLoading();
  const el = append(container, html`<div class="quorv-loading-container"></div>`) ?? undefined;
  parentCtrl?.startWidget("loading-animation", { el });
}
