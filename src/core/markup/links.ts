import { settings } from "../settings/project-settings";
import { html, when } from "./html";

/** The address of a link, as an attribute. Scripts follow all links, so a build may leave it out. */
export const linkAddress = () => when(settings.read("linkAddress"), (address) => html` href="${address}"`);
