/** The settings that the browser stores for the host pages, in groups. */
export type StoredSettings = Record<string, Record<string, unknown>>;

const storageKey = "quorvStorage";

export const createDefaultSettings = (): StoredSettings => ({
  "remote-assets": { baseUrl: "../quorvane-zev/resources/assets", useRemoteAssets: true },
  "context-id": { ctxId: "dashboard" },
  theme: { adjustableColoring: false },
});

/** Uses the browser's storage. Returns undefined if the browser refuses, or if the stored text is no JSON. */
function attempt<T>(use: () => T) {
  try {
    return use();
  } catch (error) {
    console.log("Error: ", error);
  }
}

/** The stored settings. Missing groups have their defaults. */
export function readSettings(openStorage: () => Storage): StoredSettings {
  const stored = attempt(() => JSON.parse(openStorage().getItem(storageKey) ?? "{}"));
  return { ...createDefaultSettings(), ...stored };
}

export function writeSettings(openStorage: () => Storage, settings: StoredSettings) {
  attempt(() => openStorage().setItem(storageKey, JSON.stringify(settings)));
}

/** Lets the inbox begin with all insights again. */
export function forgetSelectedTab() {
  attempt(() => localStorage.removeItem("teaserTabSelected"));
}
