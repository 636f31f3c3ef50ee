import { getUrlParameter } from "#core";
import { HomeWeb } from "../pages/home-web";
import { readSettings } from "../stored-settings";

/** The host page that the sign-in page opens, with the advanced settings of this browser tab. */
const settings = readSettings(() => sessionStorage);
const home = new HomeWeb(settings);
const enableTransactionModal = getUrlParameter("enableTransactionModal") === "true";
Object.assign(home.config, settings["context-id"], { enableTransactionModal });
Object.assign(globalThis, { homeApp: home });
home.onDocumentReady();
