import { logger } from "../log";
import type { HostBridge } from "./host";
import { session } from "./session";

/** Calls a method of the host's bridge. If it is missing, the customer's tap does nothing, so that is logged. */
export function callHost<Method extends "widgetEvent" | "navigateToPage" | "sessionEnded">(
  method: Method,
  ...values: Parameters<NonNullable<HostBridge[Method]>>
) {
  const bridge = session.eventsDelegate as Record<string, (...values: unknown[]) => void> | undefined;
  if (bridge?.[method]) bridge[method](...values);
  else if (bridge) logger.error(`The host's bridge has no method '${method}'`);
}
