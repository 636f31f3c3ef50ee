import { storySettings } from "#core";

const defaults = { ...storySettings.configMap };

/** Each story writes its settings over those of the one before, so a test begins with those that nobody has set. */
export const resetStorySettings = () => Object.assign(storySettings.configMap, defaults);
