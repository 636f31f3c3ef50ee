/*
 * Sets a Logger's mode and surroundings and checks whether an error is printed, thrown or dropped.
 * The console is replaced by spies, and the context lives in storySettings, which all tests share.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Logger, logLevels, storySettings } from "#core";

const written = { log: vi.fn(), error: vi.fn() };

beforeEach(() => {
  vi.spyOn(console, "log").mockImplementation(written.log);
  vi.spyOn(console, "error").mockImplementation(written.error);
  // Vitest runs the returned function after each test; without it the "server" context would carry
  // over to the next one.
  return () => storySettings.setConfig("context", "");
});

test("errors are always printed, debug messages only on request", () => {
  const logger = new Logger();
  logger.debug("too fine");
  logger.error("broken");
  expect(written.log).not.toHaveBeenCalled();
  expect(written.error).toHaveBeenCalledWith("<< ERROR >>: broken");
  logger.setDebugMode({ name: "LOUD", value: 1 });
  logger.setDebugMode({ name: "DEBUG" });
  // An unknown name and a level without a value have both been passed in, and neither moved the
  // mode.
  expect(logger.mode).toBe(4);
  logger.setDebugMode(logLevels.DEBUG);
  logger.debug("now shown");
  expect(written.log).toHaveBeenCalledWith("now shown");
});

test("an exception reaches the caller, except in production", () => {
  const logger = new Logger();
  const failure = new Error("no table");
  // The caller gets the very same error object, and shouldDisplayError: false keeps the message
  // off the console.
  expect(() => logger.error("broken", failure, { shouldDisplayError: false })).toThrow(failure);
  expect(written.error).not.toHaveBeenCalled();
  logger.setDebugMode(logLevels.PRODUCTION);
  expect(() => logger.error("broken", failure)).not.toThrow();
  expect(written.error).not.toHaveBeenCalled();
});

test.each(["on a server", "in an editor"])(
  "%s nobody reads the console, so the message is thrown",
  (context) => {
    const logger = new Logger();
    if (context === "on a server") storySettings.setConfig("context", "server");
    else logger.isInEditor = () => true;
    // The message is thrown before the exception gets its turn, so the caller sees "broken" and
    // not the error passed in.
    expect(() => logger.error("broken", new Error("never reached"))).toThrow("broken");
  },
);
