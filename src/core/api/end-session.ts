import type { StartConfig } from "../session/host";
import { callHost } from "../session/session";
import { deepMerge } from "../tools/merge";

/**
 * Tells the host that the customer has left the widget, so that it shows the next page. It gets a copy of the widget's
 * configuration.
 */
export function endSession(config?: StartConfig) {
  const { eventType: _eventType, isServerSilent: _notKept, ...copy } = deepMerge<StartConfig>({}, config);
  callHost("sessionEnded", config && copy);
}
