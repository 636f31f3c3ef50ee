/*
 * Gathers the public parts of core into one object, with nested groups for utilities, widgets and
 * stories. Settings, texts, messenger and logger are the same objects that core uses, so a change
 * made through this map takes effect inside too. Where spread maps share a key, the later one
 * wins.
 */
import { apiPublicNames, apiUtilities, widgetPublicNames } from "./api/public-names";
import { logger, logLevels } from "./log";
import { isXssScriptDetected } from "./markup/script-check";
import { templates } from "./markup/templates";
import { messenger } from "./messenger";
import { pagePublicNames, pageUtilities } from "./page/public-names";
import { settings } from "./settings/project-settings";
import { storySettings } from "./settings/story-settings";
import { monthNames, weekDays } from "./texts/name-tables";
import { texts } from "./texts/texts";
import { toolNames } from "./tools/public-names";

/**
 * The names under which hosts and older scripts find core on the page global `Quorvane`. Only the builds put
 * them there; inside, modules import each other.
 */
export const corePublicNames = {
  ...apiPublicNames,
  ...pagePublicNames,
  projectConfiguration: settings,
  dictionary: texts,
  pstoryDictionary: { monthNames, weekDays },
  messenger,
  PLoggerModes: logLevels,
  // The arrow functions call through `logger`, so they keep working when a caller detaches them
  // from this object.
  verbose: (message: string) => logger.verbose(message),
  log: (message: string) => logger.debug(message),
  debug: (message: string) => logger.debug(message),
  // Passes on all arguments, while its neighbours pass only the message.
  error: (...args: Parameters<typeof logger.error>) => logger.error(...args),
  alert: (message: string) => logger.alert(message),
  utils: {
    ...apiUtilities,
    ...pageUtilities,
    ...toolNames,
    PLogger: logger,
    projectConf: { verifyConfig: settings.verifyConfig.bind(settings) },
    quorvValidator: { isXssScriptDetected },
  },
  UI: {
    ...widgetPublicNames,
    TemplateEngine: { templates },
  },
  processor: {
    PStoryConfig: storySettings,
  },
};
