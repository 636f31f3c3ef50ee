/*
 * Starts the first script with this build's settings, English texts and one additional request
 * with its address entry.
 */
import { publishApi } from "../publish-api";
import { settings } from "./settings";
import { english } from "./texts";

publishApi({
  settings,
  texts: { en: english },
  requests: { updateUserDataAssets: { type: "updateUserDataAssets", field: "eventList" } },
  urls: { UPDATE_USER_DATA_ASSETS: "updateUserDataAssets" },
});
