import { logger } from "../log";
import type { ElementLike } from "../session/host";

export interface PrintConfig {
  /** What is printed. */
  parent: ElementLike;
  /** A cover page: an element, which is removed from the page after printing, or markup with its width. */
  page?: { el?: ElementLike; html?: string; width?: string; internalScaleFactor?: number };
  /** Called before drawing, with all elements inside the parent. */
  beforeExportCallback?: (elements: NodeListOf<Element>) => void;
  internalScaleFactor?: number;
  x?: number;
  y?: number;
  /** Full height of the content in CSS pixels, including what is scrolled out of view. */
  height?: number;
  fileName: string;
  /** The extension of the file, with its dot. */
  format: string;
  callback?: () => void;
}

/** Draws what is printed, and saves it as a PDF file. */
type Print = (config: PrintConfig) => Promise<void>;
export type Printer = Record<"printElement" | "printStory", Print>;

let printer: Printer | undefined;

/** Called by the script `quorvane-print.js` when it has loaded. */
export function setPrinter(loaded: Printer) {
  printer = loaded;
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

/**
 * The code for printing is several times larger than the rest of core, so it is loaded for the first print, from the
 * folder of this script.
 */
async function loadPrinter() {
  if (!printer) {
    const script = document.querySelector<HTMLScriptElement>('script[src*="quorvane-api"]');
    const core = new URL(script?.src ?? "quorvane-api.js", document.baseURI);
    // Hosts may add a version to the addresses of scripts, as in "quorvane-api.js?v=2".
    await loadScript(new URL(`quorvane-print.js${core.search}`, core).href);
  }
  if (!printer) throw new Error("quorvane-print.js belongs to another copy of the library");
  return printer;
}

async function print(operation: keyof Printer, config: PrintConfig) {
  try {
    const loaded = await loadPrinter();
    await loaded[operation](config);
  } catch (error) {
    logger.error(`Printing failed: ${error instanceof Error ? error.message : error}`);
    return;
  }
  config.callback?.();
}

/** Saves an element as a PDF file, after a cover page if one is given. */
export const printHtmlToPdf = (config: PrintConfig) => void print("printElement", config);

/**
 * Saves a story as a PDF file: each dialog on a page of its own, or, if a cover page is given, the whole story after
 * it.
 */
export const printHtmlToPdfWithLoop = (config: PrintConfig) => void print("printStory", config);
