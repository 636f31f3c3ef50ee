import { logger } from "../log";
import type { ElementLike } from "../page/elements";
import { elementOf } from "../page/elements";
import { buildCover } from "./print-cover";
import { PrintedPages } from "./printed-pages";

export interface PrintConfig {
  /** What is printed. */
  parent: ElementLike;
  /** A cover page: an element, which leaves the page once it is printed, or markup with its CSS width. */
  page?: { el?: ElementLike; html?: string; width?: string; internalScaleFactor?: number };
  /** Gets every element inside the parent before anything is drawn. */
  beforeExportCallback?: (elements: NodeListOf<Element>) => void;
  internalScaleFactor?: number;
  x?: number;
  y?: number;
  /** Full height of the content in CSS pixels, with what can be seen by scrolling only. */
  height?: number;
  fileName: string;
  /** The ending of the file's name, with its full stop. */
  format: string;
  callback?: () => void;
}

type Draw = (pages: PrintedPages, parent: HTMLElement) => Promise<void>;

async function print({ parent, fileName, format, callback }: PrintConfig, draw: Draw) {
  try {
    const element = elementOf(parent);
    if (!element) throw new Error("there is nothing to print");
    const pages = await PrintedPages.begin();
    await draw(pages, element);
    pages.save(fileName + format);
  } catch (error) {
    logger.error(`Printing failed: ${error instanceof Error ? error.message : error}`);
    return;
  }
  callback?.();
}

/** Saves an element as a PDF file, after a cover page if one is given. */
export function printHtmlToPdf(config: PrintConfig) {
  const { page, internalScaleFactor: scale, x, y, height: contentHeight } = config;
  void print(config, async (pages, parent) => {
    config.beforeExportCallback?.(parent.querySelectorAll("*"));
    const cover = elementOf(page?.el);
    if (cover) {
      await pages.add(cover, { scale: page?.internalScaleFactor, x, y });
      cover.remove();
    }
    await pages.add(parent, { scale, x, y, contentHeight });
  });
}

/** Saves a story as a PDF file with each dialog on a page of its own, or as a whole after a cover page. */
export function printHtmlToPdfWithLoop(config: PrintConfig) {
  const { page, height: contentHeight } = config;
  void print(config, async (pages, parent) => {
    const cover = page?.html ? buildCover(page.html, page.width) : null;
    if (cover) {
      try {
        parent.append(cover);
        for (const inside of cover.querySelectorAll<HTMLElement>("*")) inside.style.backgroundImage = "none";
        await pages.add(cover);
      } finally {
        cover.remove();
      }
    }
    const dialogs = parent.querySelectorAll<HTMLElement>(".pstory-dialog-content");
    if (cover || dialogs.length === 0) await pages.add(parent, { contentHeight });
    else for (const dialog of dialogs) await pages.add(dialog);
  });
}
