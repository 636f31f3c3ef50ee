import { blockFamilies } from "#blocks";
import { storySettings } from "#core";
import { addFamilies } from "#story";

addFamilies(blockFamilies);

const defaults = { ...storySettings.configMap };

/** Each story overrides the settings of the previous one, so every test starts with the defaults. */
export const resetStorySettings = () => Object.assign(storySettings.configMap, defaults);
