import { baseSettings, type ProjectChoices } from "./base-settings";

export type Settings = typeof baseSettings;

export type SettingsLayer = Readonly<Record<string, unknown>>;

/**
 * The settings of the library in this page. They come in layers: the base, the build, the server's reply to
 * "initQuorvane", the skin, the host. A later layer replaces whole values, nested maps included.
 */
export class ProjectSettings {
  readonly agentMode = "agent";
  private readonly config: Record<string, unknown> = Object.assign(Object.create(null), baseSettings);

  setConfig(layer?: SettingsLayer | null) {
    Object.assign(this.config, layer);
  }

  /** A setting in the type of its default, which holds where no layer has one. */
  read<Key extends keyof Settings>(key: Key): Settings[Key] {
    return this.config[key] == null ? baseSettings[key] : this.verifyConfig(key, baseSettings[key]);
  }

  /** What a project has set, else what is usual where it is asked, such as for the version of a block. */
  choose<Key extends keyof ProjectChoices>(key: Key, usual: ProjectChoices[Key]) {
    return this.verifyConfig(key, usual);
  }

  /** For hosts, and for what may have any type: the value as it was given. */
  getConfig(key: string) {
    return this.config[key];
  }

  /** Has no layer above the base set this? */
  isUsual(key: keyof Settings) {
    return this.config[key] === baseSettings[key];
  }

  /** The live settings, not a copy. */
  getConfigValues() {
    return this.config;
  }

  /** The context in which the server should answer a request of this type. */
  getApiCtxId(requestType: string, override?: unknown) {
    if (override === this.agentMode) return this.agentMode;
    const chosen = typeof override === "string" && override ? override : this.config[requestType];
    return chosen || this.config.defaultCtxId;
  }

  /** A setting, if it has the type of the given default; else the default. */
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
