/**
 * Plays the host app for the client: in the sample's page, and in the tests.
 *
 * @typedef {import("../client/host-runtime").HostRuntime} HostRuntime
 * @typedef {import("../client/host-runtime").XmlElement} XmlElement
 */

/** @param {string} text */
const escapeXml = (text) => text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);

/** @param {XmlElement} element @returns {string} */
function toXml({ name, attributes = {}, content }) {
  const start = Object.entries(attributes).map(([key, value]) => ` ${key}="${escapeXml(value)}"`);
  const inside = typeof content === "string" ? escapeXml(content) : content.map(toXml).join("");
  return `<${name}${start.join("")}>${inside}</${name}>`;
}

/** @type {Record<string, string>} */
const values = {
  zintServiceUrl: "/extension-services/",
  resourceUrl: "/extension-resources/",
  serverAlias: "sample",
  msid: "session-of-dana",
  mkodingUrl: "/app-service/",
  "mkoding.appconfig.useragent": "Sample app",
  ZINT_CLIENT_LIMIT_CALLS: "50",
  BACKGROUND_COLOR: "#ffffff",
  lang_zintx_error_javascript: "Something went wrong: {MESSAGE} (line {LINENUM}, {SERVICEID}, {URLHASH})",
};

const findValue = (/** @type {string} */ name) => values[name] ?? "";

/** @param {(message: string) => void} log @returns {HostRuntime} */
export function createHostRuntime(log) {
  /** @type {Map<string, ((event?: Record<string, unknown>) => void)[]>} */
  const listeners = new Map();
  return {
    events: {
      listen: (name, listener) => listeners.set(name, [...(listeners.get(name) ?? []), listener]),
      fire(name, event) {
        log(`event ${name}`);
        for (const listener of listeners.get(name) ?? []) listener(event);
      },
    },
    timerEvents: { TIMER_TICKLE_REQUEST: "timer:tickle" },
    log: { debug: log, info: log, warn: log },
    createWebRequest: () => new XMLHttpRequest(),
    requestHooks: { beforeOpen() {}, afterOpen() {} },
    openInBrowser: (address) => log(`opened in the browser: ${address}`),
    value: findValue,
    configurationProperty: findValue,
    appProperty: findValue,
    style: findValue,
    text: findValue,
    display: { dpi: 320, height: 1280, width: 720, density: 2 },
    device: {
      id: "device-1",
      model: "Sample phone",
      osName: "Android",
      osVersion: "14",
      formFactor: "phone",
    },
    app: { version: "1.0", platformName: "android" },
    toPixels: (independentPixels) => independentPixels * 2,
    toXml,
  };
}
