import { storySettings } from "#core";

const defaults = { ...storySettings.configMap };

/** Each story writes its settings over those of the previous one, so a test starts with the defaults. */
export const resetStorySettings = () => Object.assign(storySettings.configMap, defaults);
