import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import { afterAll, beforeAll, vi } from "vitest";
import { phone } from "./host";

const iPhone =
  "Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) " +
  "Version/18.5 Mobile/15E148 Safari/604.1";

/**
 * Opens a page in WebKit, the engine of Safari and of all web views on iPhones, for as long as the tests of a file run.
 * It is driven over WebDriver (https://www.w3.org/TR/webdriver2/) and draws on a screen that nobody sees.
 */
export function useWebKit() {
  const programs: ChildProcess[] = [];
  let session: string;

  async function post(address: string, body: object) {
    const response = await fetch(address, { method: "POST", body: JSON.stringify(body) });
    const { value } = await response.json();
    if (!response.ok) throw new Error(`${address}: ${value.error} ${value.message}`);
    return value;
  }

  beforeAll(async () => {
    const screen = spawn("Xvfb", ["-displayfd", "1"], { stdio: ["ignore", "pipe", "ignore"] });
    programs.push(screen);
    const number = Number(await once(screen.stdout, "data"));
    // No other screen has this number, so no other driver has this port.
    const port = 20_000 + number;
    const env = { ...process.env, DISPLAY: `:${number}`, GDK_BACKEND: "x11" };
    programs.push(spawn("WebKitWebDriver", [`--port=${port}`], { env, stdio: "ignore" }));

    const options = { args: ["--automation", `--user-agent=${iPhone}`] };
    const alwaysMatch = { "webkitgtk:browserOptions": options, timeouts: { script: 120_000 } };
    const sessions = `http://127.0.0.1:${port}/session`;
    const { sessionId } = await vi.waitFor(() => post(sessions, { capabilities: { alwaysMatch } }), 60_000);
    session = `${sessions}/${sessionId}`;
    await page.resize(phone.viewport);
  });
  afterAll(() => {
    for (const program of programs) program.kill();
  });

  const page = {
    goto: (url: string) => post(`${session}/url`, { url }),

    resize: (size: { width: number; height: number }) => post(`${session}/window/rect`, size),

    /** Calls a function in the page, and returns what it resolves to. */
    evaluate: (task: unknown, value: unknown = null) =>
      post(`${session}/execute/sync`, { script: `return (${task})(arguments[0])`, args: [value] }),

    /** Waits for an element with this text. */
    find: (selector: string, text = "") => page.evaluate(findElement, { selector, text }),

    async click(selector: string, text?: string) {
      const element = await page.find(selector, text);
      await post(`${session}/element/${Object.values(element)[0]}/click`, {});
    },

    async type(text: string) {
      const keys = [...text].flatMap((value) => ["keyDown", "keyUp"].map((type) => ({ type, value })));
      await post(`${session}/actions`, { actions: [{ type: "key", id: "keyboard", actions: keys }] });
    },
  };
  return page;
}

/** Finds an element as soon as it stands still, and brings it into view. */
async function findElement({ selector, text }: { selector: string; text: string }) {
  for (let place: number | undefined; ; ) {
    const elements = [...document.querySelectorAll(selector)];
    const element = elements.find(({ textContent }) => textContent?.includes(text));
    element?.scrollIntoView({ block: "center", behavior: "instant" });
    const top = element?.getBoundingClientRect().top;
    if (element && top === place) return element;
    place = top;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
}
