import { logger } from "../log";
import { reporter } from "../reports/reporter";
import { settings } from "../settings/project-settings";
import { texts } from "../texts/texts";
import type { BuildProfile } from "./contracts";
import { quorvane } from "./quorvane";
import { createRequestOperations, urls } from "./requests";

/** Makes core the one of a build. It comes before everything else, since session and reporter copy settings. */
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
