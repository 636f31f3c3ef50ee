import type { ExtensionScript } from "./bridge";

/** What an extension is made of, as its service sends it. */
export interface ExtensionContent {
  inlineCss?: string | null;
  remoteCss?: string[] | null;
  pageFragments?: string[] | null;
  inlineJavaScript?: string | null;
  remoteJavaScript?: ExtensionScript[] | null;
}

/** Puts everything but the remote scripts into the page. Running what the service sends is what a launch page is for. */
export function placeContent(content: ExtensionContent) {
  const { $, zintx } = window;
  if (content.inlineCss) {
    zintx.info("adding inline css");
    const style = document.getElementById("zintxStyle");
    if (style) style.textContent = content.inlineCss;
  }
  if (content.remoteCss) {
    zintx.info("adding remote css");
    for (const address of content.remoteCss) {
      document.head.append(
        Object.assign(document.createElement("link"), { rel: "stylesheet", type: "text/css", href: address }),
      );
    }
  }
  if (content.pageFragments) {
    zintx.info("adding page fragments");
    for (const fragment of content.pageFragments) {
      zintx.info(`page fragment: ${fragment.length} characters`);
      // Unlike innerHTML, this way runs the scripts of a fragment.
      document.body.append(document.createRange().createContextualFragment(fragment));
    }
    $.mobile.initializePage();
  }
  if (content.inlineJavaScript) {
    zintx.info("running inline javascript");
    document.head.append(Object.assign(document.createElement("script"), { text: content.inlineJavaScript }));
  }
}

/** Loads a script of the extension. It runs after those requested before it, however long they take. */
export function requestScript({ source }: ExtensionScript) {
  document.head.append(
    Object.assign(document.createElement("script"), { type: "text/javascript", async: false, src: source }),
  );
}

/** Does a script's verification hold? One that fails, say on a name that is still to come, does not. */
export function isLoaded(verification: string) {
  try {
    // biome-ignore lint/security/noGlobalEval: the expression comes with the scripts that it watches
    return Boolean(globalThis.eval(verification));
  } catch {
    return false;
  }
}
