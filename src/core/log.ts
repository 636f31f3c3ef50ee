import { storySettings } from "./settings/story-settings";
import { hasOwn } from "./tools/own-entries";

/** The log levels. A lower level prints more. */
export const logLevels = {
  VERBOSE: { name: "VERBOSE", value: 1 },
  DEBUG: { name: "DEBUG", value: 2 },
  ALERT: { name: "ALERT", value: 3 },
  ERROR: { name: "ERROR", value: 4 },
  PRODUCTION: { name: "PRODUCTION", value: 5 },
} as const;

export interface ErrorOptions {
  shouldDisplayError?: boolean;
}

/** Exists only where a host runs the story processing without a page. */
declare const jsServerContextObj: { getLogLevel(): number } | undefined;

/** The logger of the library. Never log header values, tokens, or what a customer typed. */
export class Logger {
  mode: number =
    typeof jsServerContextObj === "undefined" ? logLevels.ERROR.value : jsServerContextObj.getLogLevel();

  /** Set by each build: an editor that previews stories wants errors thrown, not printed. */
  isInEditor = () => false;

  setDebugMode(entry?: unknown) {
    const { name, value } = Object(entry) as { name?: unknown; value?: unknown };
    if (typeof name === "string" && hasOwn(logLevels, name)) this.mode = Number(value) || this.mode;
  }

  /** Is this level printed? Code that runs often asks before it builds a message. */
  prints(level: keyof typeof logLevels) {
    return this.mode <= logLevels[level].value;
  }

  verbose(message: string) {
    if (this.prints("VERBOSE")) console.log(message);
  }

  debug(message: string) {
    if (this.prints("DEBUG")) console.log(message);
  }

  alert(message: string) {
    if (this.prints("ALERT")) console.warn(message);
    globalThis.alert?.(message);
  }

  /** Prints an error, or throws it where nobody reads the console. A given exception is always thrown. */
  error(message: string, exception?: unknown, options?: ErrorOptions | null) {
    if (!this.prints("ERROR")) return;
    if (options?.shouldDisplayError ?? true) this.display(message);
    if (exception != null) throw exception;
  }

  private display(message: string) {
    if (storySettings.configMap.isPermutations === true) {
      console.log(`<< Permutation Not Available >>: ${message}`);
    } else if (storySettings.configMap.context === "server" || this.isInEditor()) {
      throw message;
    } else {
      console.error(`<< ERROR >>: ${message}`);
    }
  }
}

export const logger = new Logger();
