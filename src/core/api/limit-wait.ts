import { settings } from "../settings/project-settings";

/**
 * The wait for a reply is counted in this many steps. Timers stop while a phone or laptop sleeps, so its sleep does not
 * count as waiting.
 */
const waitSteps = 10;

/**
 * Calls back when a reply is later than the setting `replyTimeout` allows. Returns the timer, which the caller stops with
 * `clearInterval` when the request has ended.
 */
export function limitWait(giveUp: () => void) {
  const limit = settings.read("replyTimeout");
  if (!limit) return undefined;
  let stepsLeft = waitSteps;
  const countStep = () => {
    stepsLeft -= 1;
    if (stepsLeft === 0) giveUp();
  };
  return setInterval(countStep, limit / waitSteps);
}
