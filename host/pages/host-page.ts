import { getUrlParameter } from "#core";
import { readSettings } from "../stored-settings";
import { Home } from "./home";
import { HomeWeb } from "./home-web";

/** On the web channel the page is its own host. Otherwise an app has opened it and starts the widgets. */
if (getUrlParameter("channel") === "web") {
  const home = new HomeWeb(readSettings(() => localStorage));
  Object.assign(globalThis, { homeApp: home });
  home.onDocumentReady();
} else {
  Object.assign(globalThis, { homeApp: new Home() });
}
