import type { ReportQueue } from "../reports/report-message";
import type { HostBridge, StartConfig } from "./host";
import type { ServerProxy } from "./server-messages";
import type { SkinController } from "./widgets";

/**
 * What the starts of this page have made. The first one makes server proxy, bridge, buffer and skin, and they stay;
 * every start writes into the configuration.
 */
export class Session {
  /** True once the first start is through. */
  isInitialized = false;
  /** A host may name a class of its own before the first start. */
  pserverProxyClassName: (new () => ServerProxy) | null = null;
  /** All that starts have said so far. */
  readonly config: StartConfig = {};
  pserverProxy?: ServerProxy;
  eventsDelegate?: HostBridge;
  eventBuffer?: ReportQueue;
  skinController?: SkinController;
}

export const session = new Session();

/** Is the page an editor that previews stories? */
export const isInEditor = () => Boolean(session.config.quorvEBMode);
