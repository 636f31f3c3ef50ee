/** A sample host app for extensions: its navigation bar, its web view, and the native side of the bridge. */
import { createHostRuntime } from "./host-runtime.js";

/** @type {typeof import("../client/zint-client")} */
const { ZintClient } = await import(`${location.origin}/shared/mkoding/zintX/zint-client.js`);

const frame = /** @type {HTMLIFrameElement} */ (document.querySelector("#web-view"));
const title = /** @type {HTMLElement} */ (document.querySelector("#title"));
const action = /** @type {HTMLButtonElement} */ (document.querySelector("#action"));
const lines = /** @type {HTMLElement} */ (document.querySelector("#log"));

/** @param {string} message */
function log(message) {
  lines.textContent += `${message}\n`;
  lines.scrollTop = lines.scrollHeight;
}

const host = createHostRuntime(log);
const client = new ZintClient(host);

const webView = {
  get address() {
    return frame.src;
  },
  set address(address) {
    frame.src = address;
  },
  /** @param {string} script */
  evaluate(script) {
    const { eval: run } = /** @type {typeof globalThis} */ (/** @type {unknown} */ (frame.contentWindow));
    return String(run(script));
  },
};

/** Shows or removes the bar's one button. @param {string} [label] @param {string} [handler] */
function setButton(label = "", handler = "") {
  action.hidden = !label;
  action.textContent = label;
  action.onclick = () => webView.evaluate(`${handler}()`);
}

/** @type {Record<string, (...texts: string[]) => void>} */
const bridge = {
  info: log,
  error: log,
  fireEvent(text) {
    const [name = "", argument] = text.split(/,(.*)/s);
    host.events.fire(name, { argument });
  },
  showError(message) {
    const container = frame.contentDocument?.querySelector("#errorContent");
    if (!container) return;
    container.innerHTML = '<div class="errorContainer"><div class="errorMsg"></div></div>';
    /** @type {HTMLElement} */ (container.querySelector(".errorMsg")).textContent = message;
    webView.evaluate('$.mobile.changePage("#zintx_error_scr")');
  },
  setTitle: (text) => {
    title.textContent = text;
  },
  setActionButton: setButton,
  openURL: (text) => host.openInBrowser(text.slice("{url :".length, -1)),
};
Object.assign(window, { zintxBridgeMessage: bridge });

document.addEventListener("click", (event) => {
  const link = event.target instanceof Element && event.target.closest("a")?.getAttribute("href");
  if (!link || !client.isZintX(link)) return;
  event.preventDefault();
  title.textContent = "Extensions";
  setButton();
  const data = { url: link, bankCode: "10", locale: "en", region: 'left "drawer"', drawer: "closed" };
  client.launch(
    data,
    webView,
    () => log("opened"),
    (message) => log(`failed: ${message}`),
  );
});
