/** Serves what the launcher needs: the files of the host app, and a sample extension service. */
import { readFile } from "node:fs/promises";
import { basename, extname, join } from "node:path";
import { extensions } from "./extensions.js";

const here = import.meta.dirname;
const launcher = join(here, "../../dist/extension-launcher");

/** @type {Record<string, string>} */
const contentTypes = { ".html": "text/html", ".js": "text/javascript", ".css": "text/css" };

/** The native app adds its object to a web view before the first script runs. Here the host page provides it. */
const bridge = "<script>window.zintxBridgeMessage = parent.zintxBridgeMessage;</script>";

/** The file for an address of the host app, for any version of the framework. @param {string} path */
function findFile(path) {
  const file = basename(path);
  if (path.startsWith("/extensions/")) return join(here, file);
  if (!path.startsWith("/shared/mkoding/zintX/")) return undefined;
  if (file.startsWith("jquery.mobile-")) return join(here, `framework/page-framework${extname(file)}`);
  if (file.startsWith("jquery-")) return join(here, "framework/dom-library.js");
  return join(launcher, file);
}

/** The reply of the extension service to a post. @param {string} path */
function answerPost(path) {
  const [, id = "", step] = /^\/extension-services\/\w+\/\w+\/(\w+)(?:\/(launch|init))?$/.exec(path) ?? [];
  const extension = extensions[id];
  if (!extension) return { status: 404, body: {} };
  const { launchStatus = 200, launchVersion, initStatus = 200, content = {}, answerPage = "" } = extension;
  if (step === "launch")
    return { status: launchStatus, body: { launchVersion, fsid: `${id}-${Date.now()}` } };
  return step === "init" ? { status: initStatus, body: content } : { status: 200, body: answerPage };
}

/**
 * A middleware for any server: what it does not know goes on to the next.
 * @param {import("node:http").IncomingMessage} request
 * @param {import("node:http").ServerResponse} response
 * @param {() => void} next
 */
export async function serveExtensions(request, response, next) {
  const { pathname } = new URL(request.url ?? "/", "http://localhost");
  if (request.method === "POST" && pathname.startsWith("/extension-services/")) {
    const { status, body } = answerPost(pathname);
    const isPage = typeof body === "string";
    response.writeHead(status, { "Content-Type": isPage ? "text/html" : "application/json" });
    response.end(isPage ? body : JSON.stringify(body));
    return;
  }
  const file = findFile(pathname);
  const text = file && (await readFile(file, "utf8").catch(() => undefined));
  if (file === undefined || text === undefined) return next();
  response.setHeader("Content-Type", contentTypes[extname(file)] ?? "text/plain");
  response.end(text.replace("<head>", () => `<head>${bridge}`));
}
