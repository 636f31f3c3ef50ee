import { blockFamilies } from "#blocks";
import { storySettings } from "#core";
import { addFamilies } from "#story";

addFamilies(blockFamilies);

const defaults = { ...storySettings.configMap };

/** Each story writes its settings over those of the previous one, so a test starts with the defaults. */
export const resetStorySettings = () => Object.assign(storySettings.configMap, defaults);
