import { logger } from "../log";
import { html } from "../markup/html";
import { append } from "../page/elements";
import type { WidgetConfig } from "../session/widgets";
import { settings } from "../settings/project-settings";
import { decodeBase64 } from "../tools/base64";
import { isOn } from "../tools/flags";
import { unlessAborted } from "../tools/unless-aborted";

/** How a widget gets its data from the server, if the host has not passed them in the start. */
export interface WidgetSource<Data> {
  request(onSuccess: (reply: unknown) => void, onFailure: () => void): void;
  /** Returns nothing if the data can't be shown. */
  read(reply: unknown): Data | undefined;
  /** For the log: the name of the data, and of the list in them that is shown. */
  name: string;
  list: string;
}

/** JSON of a host in Base64. If it can't be read, there are no data. */
function decode(payload: unknown): unknown {
  try {
    return JSON.parse(decodeBase64(String(payload)));
  } catch {
    return undefined;
  }
}

/** Loads what a widget shows: the data that the host has passed in the start, else the reply of the server. */
export class DataLoader<Data> {
  private payload: unknown;
  private isServerSilent: unknown;

  constructor(
    private readonly config: WidgetConfig,
    private readonly source: WidgetSource<Data>,
  ) {
    this.payload = config.payload;
    this.isServerSilent = config.isServerSilent;
  }

  /** From now on the server is asked, since the host's data are outdated or can't be shown. */
  dropPayload() {
    this.payload = undefined;
  }

  /**
   * `onEnd` gets nothing if there is nothing to show, or if reading or drawing has failed. A reply after the signal was
   * aborted is ignored. The loading screen is removed before `onEnd` is called.
   */
  load(signal: AbortSignal, onEnd: (data?: Data) => void) {
    const { payload, isServerSilent, config, source } = this;
    this.isServerSilent = false;
    const finish = (data?: Data) => {
      config.parentCtrl?.closeLoading();
      onEnd(data);
    };
    const show = (received: unknown) => this.show(received, finish);
    if (payload) show(isOn(config.isPayloadEncoded) ? decode(payload) : payload);
    else if (isServerSilent) finish();
    else {
      source.request(
        unlessAborted(signal, show),
        unlessAborted(signal, () => finish()),
      );
    }
  }

  private show(received: unknown, finish: (data?: Data) => void) {
    const { read, name, list } = this.source;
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
    this.dropPayload();
    finish();
    try {
      logger.error(`The data of ${name} ${reason}`);
    } catch (message) {
      // In an editor the logger throws, but the start has shown its error, and returns.
      console.error(message);
    }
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
