import { blockFamilies } from "#blocks";
import { storySettings } from "#core";
import { addFamilies } from "#story";

addFamilies(blockFamilies);

const defaults = { ...storySettings.configMap };

/** Makes every write into a story's data fail. */
export function freeze<Data>(data: Data): Data {
  if (typeof data === "object" && data) Object.values(data).forEach(freeze);
  return Object.freeze(data);
}

/** Each story overrides the settings of the previous one, so every test starts with the defaults. */
export const resetStorySettings = () => Object.assign(storySettings.configMap, defaults);
