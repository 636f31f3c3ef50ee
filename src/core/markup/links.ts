import { settings } from "../settings/project-settings";
import { html, when } from "./html";

/** The `href` attribute of a link. A build can leave it out. */
export const linkAddress = () => when(settings.read("linkAddress"), (address) => html` href="${address}"`);
