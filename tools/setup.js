/**
 * Prepares a fresh clone: installs the npm packages when they are missing or older than the lock file, and,
 * with --browser, Chromium and WebKit when they are not found. Uses Node.js alone, since no package may be there yet.
 */
import { spawnSync } from "node:child_process";
import { accessSync, constants, existsSync, readFileSync, writeFileSync } from "node:fs";
import { delimiter, join } from "node:path";

// This check comes first, since older versions lack functions that are used below.
const { engines } = JSON.parse(readFileSync(new URL("../package.json", import.meta.url), "utf8"));
const oldest = engines.node.replace(">=", "");
if (process.versions.node.localeCompare(oldest, "en", { numeric: true }) < 0) {
  console.error(`Node.js ${oldest} or newer is needed, and this is ${process.versions.node}.`);
  process.exit(1);
}

const root = join(import.meta.dirname, "..");

/** The path of the browser for the tests: CHROMIUM_PATH, or the first Chromium on PATH. */
export const findChromium = () =>
  process.env.CHROMIUM_PATH ||
  findProgram("chromium", "chromium-browser", "google-chrome-stable", "google-chrome");

/** Is WebKit there, the engine of Safari, and a screen on which it can draw unseen? */
export const hasWebKit = () => Boolean(findProgram("WebKitWebDriver") && findProgram("Xvfb"));

/** @param {string[]} names */
function findProgram(...names) {
  const folders = (process.env.PATH ?? "").split(delimiter);
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(isExecutable);
}

/** @param {string} file */
function isExecutable(file) {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** Has the command done its work? If not, it has printed the reason. @param {string} command @param {string[]} args */
function run(command, ...args) {
  console.log(`> ${command} ${args.join(" ")}`);
  const { error, status } = spawnSync(command, args, {
    cwd: root,
    stdio: ["ignore", "inherit", "inherit"],
    env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" },
  });
  if (error) throw error;
  return status === 0;
}

function installPackages() {
  const lock = readFileSync(join(root, "package-lock.json"), "utf8");
  const installed = join(root, "node_modules/.installed-lock.json");
  if (existsSync(installed) && readFileSync(installed, "utf8") === lock) return;
  if (!run("npm", "ci")) process.exit(1);
  writeFileSync(installed, lock);
}

/** Nothing can be tested without Chromium. Without WebKit, a few tests are left out. */
function installBrowsers() {
  const missing = findChromium() ? [] : ["chromium"];
  if (!hasWebKit()) missing.push("webkit2gtk-driver", "xvfb");
  if (missing.length > 0 && process.getuid?.() === 0 && existsSync("/usr/bin/apt-get")) {
    run("apt-get", "update", "-q");
    for (const name of missing) run("apt-get", "install", "-qy", "--no-install-recommends", name);
  }
  if (!findChromium()) {
    console.error(
      "The tests need Chromium, and none is on PATH. Install it (on Debian: sudo apt-get install chromium)\n" +
        "or set CHROMIUM_PATH to the browser's program, then run the command again.",
    );
    process.exit(1);
  }
}

if (process.argv[1] === import.meta.filename) {
  installPackages();
  if (process.argv.includes("--browser")) installBrowsers();
}
