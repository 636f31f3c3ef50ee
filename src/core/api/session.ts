import type { ReportQueue } from "../reports/report-message";
import type { HostBridge, StartConfig } from "./host";
import type { ServerProxy } from "./server-messages";
import type { SkinController } from "./widgets";

/**
 * What all starts of the page share. The first start creates server proxy, bridge, event buffer and skin controller.
 * Every start adds to the configuration.
 */
export class Session {
  /** True after the first start has succeeded. */
  isInitialized = false;
  /** Hosts may set their own class before the first start. */
  pserverProxyClassName: (new () => ServerProxy) | null = null;
  /** The merged configuration of all starts so far. */
  readonly config: StartConfig = {};
  pserverProxy?: ServerProxy;
  eventsDelegate?: HostBridge;
  eventBuffer?: ReportQueue;
  skinController?: SkinController;
}

export const session = new Session();

/** Is the page an editor that previews stories? */
export const isInEditor = () => Boolean(session.config.quorvEBMode);
