import { deepMerge } from "../tools/merge";
import { callHost } from "./call-host";
import type { StartConfig } from "./host";

/** Gives the page back to the host, which decides what comes next. It gets a copy of the widget's configuration. */
export function endSession(config?: StartConfig) {
  const { eventType: _opening, ...copy } = deepMerge<StartConfig>({}, config);
  callHost("sessionEnded", config && copy);
}
