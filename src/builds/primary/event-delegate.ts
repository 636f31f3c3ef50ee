/*
 * Puts the shared `EventDelegate` on the global object, without changes.
 */
import { EventDelegate } from "../../../host/event-delegate";

Object.assign(globalThis, { EventDelegate });
