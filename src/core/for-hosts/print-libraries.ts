import type { snapdom } from "@zumer/snapdom";
import type { jsPDF } from "jspdf";

export interface PrintLibraries {
  /** Draws an element as it looks. */
  snapdom: typeof snapdom;
  /** Writes PDF files. */
  jsPDF: typeof jsPDF;
}

let libraries: PrintLibraries | undefined;

/** The script that holds the libraries hands them over here. */
export function setPrintLibraries(loaded: PrintLibraries) {
  libraries = loaded;
}

function loadScript(address: string) {
  return new Promise((resolve, reject) => {
    const script = document.createElement("script");
    script.src = address;
    script.onload = resolve;
    script.onerror = () => reject(new Error(`Can't load ${address}`));
    document.head.append(script);
  });
}

/** They are several times larger than the rest of core, so they load with the first print, from beside this script. */
export async function loadPrintLibraries() {
  if (!libraries) {
    const script = document.querySelector<HTMLScriptElement>('script[src*="quorvane-api"]');
    const core = new URL(script?.src ?? "quorvane-api.js", document.baseURI);
    // Hosts write the version behind the name of a file.
    await loadScript(new URL(`quorvane-print.js${core.search}`, core).href);
  }
  if (!libraries) throw new Error("The print libraries came for another copy of the library");
  return libraries;
}
