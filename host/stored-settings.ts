/** The settings that the browser stores for the host pages, in groups. */
export type StoredSettings = Record<string, Record<string, unknown>>;

const storageKey = "quorvStorage";

export const createDefaultSettings = (): StoredSettings => ({
  "remote-assets": { baseUrl: "../quorvane-zev/resources/assets", useRemoteAssets: true },
  "context-id": { ctxId: "dashboard" },
  theme: { adjustableColoring: false },
});

/**
 * Calls a function that uses the browser's storage. Returns undefined if the browser refuses access, or if the stored
 * text is not JSON.
 */
function tryStorage<T>(use: () => T) {
  try {
    return use();
  } catch (error) {
    console.log("Error: ", error);
  }
}

/** The stored settings. Missing groups have their defaults. */
export function readSettings(openStorage: () => Storage): StoredSettings {
  const stored = tryStorage(() => JSON.parse(openStorage().getItem(storageKey) ?? "{}"));
  return { ...createDefaultSettings(), ...stored };
}

export function writeSettings(openStorage: () => Storage, settings: StoredSettings) {
  tryStorage(() => openStorage().setItem(storageKey, JSON.stringify(settings)));
}

/** Makes the inbox start with the tab for all insights. */
export function forgetSelectedTab() {
  tryStorage(() => localStorage.removeItem("teaserTabSelected"));
}
