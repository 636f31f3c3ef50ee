import type { EventBuffer } from "../reports/event-buffer";
import type { HostBridge, ServerProxy, SkinController, StartConfig } from "./contracts";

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
  eventBuffer?: EventBuffer;
  skinController?: SkinController;
}

export const session = new Session();
