import { getUrlParameter, showFailure } from "#core";
import { readSettings } from "../stored-settings";
import { findWidgetContainer } from "../web-host";
import { appendRoot, Home } from "./home";
import { HomeWeb } from "./home-web";

if (!window.SkinSetup) {
  // quorvane-widgets.js has not arrived.
  const container = findWidgetContainer();
  container.replaceChildren();
  showFailure(appendRoot(container), () => location.reload());
} else if (getUrlParameter("channel") === "web") {
  // On the web channel the page is its own host.
  const home = new HomeWeb(readSettings(() => localStorage));
  Object.assign(globalThis, { homeApp: home });
  home.onDocumentReady();
} else {
  // An app has opened the page and starts the widgets.
  Object.assign(globalThis, { homeApp: new Home() });
}
