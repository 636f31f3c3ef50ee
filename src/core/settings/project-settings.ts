import { baseSettings, type ProjectOnlySettings } from "./base-settings";

export type Settings = typeof baseSettings;

export type SettingsLayer = Readonly<Record<string, unknown>>;

/**
 * The settings of the library. They come in layers: default, build, the server's reply to "initQuorvane", skin, host. A
 * later layer replaces whole values, also nested maps.
 */
export class ProjectSettings {
  readonly agentMode = "agent";
  private readonly config: Record<string, unknown> = Object.assign(Object.create(null), baseSettings);

  setConfig(layer?: SettingsLayer | null) {
    Object.assign(this.config, layer);
  }

  /** A setting. If no layer has one of the right type, it is the default. */
  read<Key extends keyof Settings>(key: Key): Settings[Key] {
    return this.config[key] == null ? baseSettings[key] : this.verifyConfig(key, baseSettings[key]);
  }

  /** A setting that only projects set. The default depends on the caller, for example on the version of a block. */
  readOr<Key extends keyof ProjectOnlySettings>(key: Key, defaultValue: ProjectOnlySettings[Key]) {
    return this.verifyConfig(key, defaultValue);
  }

  /** A setting of any type, as it was set. */
  getConfig(key: string) {
    return this.config[key];
  }

  /** Does the setting still have its default value? */
  isDefault(key: keyof Settings) {
    return this.config[key] === baseSettings[key];
  }

  /** The map of all settings itself, not a copy. */
  getConfigValues() {
    return this.config;
  }

  /** The `ctxId` for a request of this type. */
  getApiCtxId(requestType: string, override?: unknown) {
    if (override === this.agentMode) return this.agentMode;
    const chosen = typeof override === "string" && override ? override : this.config[requestType];
    return chosen || this.config.defaultCtxId;
  }

  /** A setting, or the given default if the setting has another type. */
  verifyConfig<T>(key: string, defaultValue: T): T {
    const value = this.config[key];
    const expected = typeof defaultValue;
    if (typeof value === expected) return value as T;
    if (value !== undefined) {
      console.error(
        `Wrong assignment in projectConfiguration.setConfig to the config ${key}, value must be a ${expected} type.`,
      );
    }
    return defaultValue;
  }
}

export const settings = new ProjectSettings();
