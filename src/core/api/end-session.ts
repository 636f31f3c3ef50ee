import { logger } from "../log";
import { deepMerge } from "../tools/merge";
import type { StartConfig } from "./host";
import { session } from "./session";

/** Gives the page back to the host, which decides what comes next. It gets a copy of the widget's configuration. */
export function endSession(config?: StartConfig) {
  const bridge = session.eventsDelegate;
  if (!bridge?.sessionEnded) {
    logger.debug("Events Delegate not defined");
    return;
  }
  const { eventType: _opening, ...copy } = deepMerge<StartConfig>({}, config);
  bridge.sessionEnded(config && copy);
}
