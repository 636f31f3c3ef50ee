import { logger } from "../log";
import { PEventReporting } from "../reports/reporter";
import { settings } from "../settings/project-settings";
import { texts } from "../texts/texts";
import type { BuildProfile } from "./contracts";
import { session } from "./session";

/** Makes core the one of a build. It comes before everything else, since session and reporter copy settings. */
export function setUpBuild(profile: BuildProfile) {
  settings.setConfig(profile.settings);
  for (const [lang, table] of Object.entries(profile.texts)) texts.overrideLanguageTexts(lang, table);
  const { protocolVersion, enableNotifyEvents } = settings.getConfigValues();
  Object.assign(session.config, { protocolVersion, enableNotifyEvents });
  PEventReporting.setValue({ protocolVersion: String(protocolVersion) });
  logger.isInEditor = () => session.config.quorvEBMode === true;
}
