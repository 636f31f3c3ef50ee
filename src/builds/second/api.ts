import { publishCore } from "../publish";
import { settings } from "./settings";
import { english } from "./texts";

publishCore({
  settings,
  texts: { en: english },
  requests: { updateUserDataAssets: { type: "updateUserDataAssets", field: "eventList" } },
  urls: { UPDATE_USER_DATA_ASSETS: "updateUserDataAssets" },
});
