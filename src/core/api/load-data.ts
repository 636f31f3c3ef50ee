import { logger } from "../log";
import { html } from "../markup/html";
import { append } from "../page/elements";
import type { StartConfig } from "../session/host";
import type { WidgetConfig } from "../session/widgets";
import { settings } from "../settings/project-settings";
import { decodeBase64 } from "../tools/base64";
import { isOn } from "../tools/flags";
import { unlessAborted } from "../tools/unless-aborted";

/** How a widget gets its data from the server, if the host has not passed them in the start. */
export interface DataSource<Data> {
  request(onSuccess: (reply: unknown) => void, onFailure: () => void): void;
  /** Returns nothing if the data can't be shown. */
  read(reply: unknown): Data | undefined;
  /** For the log: the name of the data, and of the list in them that is shown. */
  name: string;
  list: string;
}

/**
 * The data that the host has passed in the start. They may be JSON in Base64; if they can't be read, there are none.
 */
function readPayload({ payload, isPayloadEncoded }: StartConfig) {
  if (!isOn(isPayloadEncoded)) return payload;
  try {
    return JSON.parse(decodeBase64(String(payload))) as unknown;
  } catch {
    return undefined;
  }
}

/**
 * Loads what a widget shows: the host's payload, else the server's reply. `onEnd` gets nothing if there is nothing to
 * show, or if reading or drawing has failed. A reply after the signal was aborted is ignored. The loading screen is
 * removed before `onEnd` is called.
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
    try {
      logger.error(`The data of ${name} ${reason}`);
    } catch (message) {
      // In an editor the logger throws, but the start has shown its error, and returns.
      console.error(message);
    }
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
 * Shows the loading animation at the end of an element, if the project's settings want it. Only `closeLoading` of the
 * controller may remove it: a host may show a loading screen of its own anywhere on the page.
 */
export function showLoading(container: Element, { parentCtrl }: WidgetConfig) {
  if (!settings.read("showLoadingAnimation")) return;
  parentCtrl?.closeLoading();
  const el = append(container, html`<div class="quorv-loading-container"></div>`) ?? undefined;
  parentCtrl?.startWidget("loading-animation", { el });
}
