/** Serves the built host pages on this machine, with the sample server that answers them. */
import { json } from "node:stream/consumers";
import { preview } from "vite";
import { serveExtensions } from "../extension-launcher/sample/server.js";
import { buildAll, root } from "./build.js";
import { SampleServer } from "./sample-server.js";

/** The page at "/": the web site of a bank, with a sample customer and the sample server. */
const firstPage =
  "/demo/bank.html?channel=web&userId=sample-customer&lang=en&teasersView=InboxAndStory" +
  "&pserverUrl=/quorvane/execute&isPredefined=false";

/** @returns {import("vite").Plugin} */
const hostServer = () => ({
  name: "host-server",
  configurePreviewServer({ middlewares }) {
    const samples = new SampleServer();

    // Pages can request invalid addresses, on which the next middlewares would fail.
    middlewares.use((request, response, next) => {
      if (URL.canParse(request.url ?? "", "http://localhost")) next();
      else response.writeHead(400).end();
    });

    middlewares.use("/quorvane/execute", async (request, response) => {
      try {
        const reply = samples.answer(Object(await json(request)), String(request.headers.authtoken));
        response.setHeader("Content-Type", "application/json; charset=UTF-8").end(JSON.stringify(reply));
      } catch (error) {
        response.writeHead(500, { "Content-Type": "text/plain" }).end(String(error));
      }
    });

    middlewares.use(serveExtensions);

    middlewares.use((request, response, next) => {
      if (request.url === "/") response.writeHead(302, { Location: firstPage }).end();
      else next();
    });
  },
});

/** @param {number} port the first one to try; 0 picks any */
export async function serve(port) {
  const server = await preview({
    root,
    configFile: false,
    logLevel: "warn",
    build: { outDir: "dist" },
    plugins: [hostServer()],
    preview: { port, host: "localhost" },
  });
  const { port: chosen } = /** @type {import("node:net").AddressInfo} */ (server.httpServer.address());
  return { url: `http://localhost:${chosen}/`, close: () => server.close() };
}

if (process.argv[1] === import.meta.filename) {
  await buildAll();
  const { url } = await serve(4173);
  console.log(`The host page runs at ${url}, the sign-in to the second build at ${url}demo/sign-in.html`);
}
