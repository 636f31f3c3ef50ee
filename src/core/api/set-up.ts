import { logger } from "../log";
import { reporter } from "../reports/reporter";
import { type SettingsLayer, settings } from "../settings/project-settings";
import { texts } from "../texts/texts";
import { quorvane } from "./quorvane";
import { createRequestOperations, type RequestRow, urls } from "./requests";

/** What differs between the builds. */
export interface BuildProfile {
  settings: SettingsLayer;
  /** Texts by language. */
  texts: Record<string, Record<string, string>>;
  /** Requests that only this build sends: operations of `quorvane`, and their types in its `urls`. */
  requests?: Record<string, RequestRow>;
  urls?: Record<string, string>;
}

/** Applies the profile of a build. Called before everything else, since session and reporter copy settings. */
export function setUpBuild(profile: BuildProfile) {
  settings.setConfig(profile.settings);
  for (const [lang, table] of Object.entries(profile.texts)) texts.overrideLanguageTexts(lang, table);
  Object.assign(quorvane, createRequestOperations(profile.requests ?? {}));
  Object.assign(urls, profile.urls);
  const { protocolVersion, enableNotifyEvents } = settings.getConfigValues();
  Object.assign(quorvane.config, { protocolVersion, enableNotifyEvents });
  reporter.setValue({ protocolVersion: String(protocolVersion) });
  logger.isInEditor = () => quorvane.config.quorvEBMode === true;
}
