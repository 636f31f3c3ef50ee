import type { ExtensionScript } from "./bridge";

/** The parts of an extension, as its service sends them. */
export interface ExtensionContent {
  inlineCss?: string | null;
  remoteCss?: string[] | null;
  pageFragments?: string[] | null;
  inlineJavaScript?: string | null;
  remoteJavaScript?: ExtensionScript[] | null;
}

/** Adds everything except the remote scripts to the page. A launch page exists to run what the service sends. */
export function addContent(content: ExtensionContent) {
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

/** Loads a script of the extension. Scripts run in the order in which they were requested. */
export function requestScript({ source }: ExtensionScript) {
  document.head.append(
    Object.assign(document.createElement("script"), { type: "text/javascript", async: false, src: source }),
  );
}

/** Is the verification expression of a script true? An error counts as false: a name may not be defined yet. */
export function isLoaded(verification: string) {
  try {
    // biome-ignore lint/security/noGlobalEval: the expression comes from the same service as the scripts
    return Boolean(globalThis.eval(verification));
  } catch {
    return false;
  }
}
