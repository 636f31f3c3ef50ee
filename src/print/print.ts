import { elementOf, type PrintConfig } from "#core";
import { buildCover } from "./cover";
import { PrintedPages } from "./printed-pages";

function findPrinted({ parent }: PrintConfig) {
  const element = elementOf(parent);
  if (!element) throw new Error("there is nothing to print");
  // Blocks prepare as for the browser's own print. Listeners of hosts are not called: the event does not bubble.
  element.dispatchEvent(new Event("beforeprint"));
  return element;
}

/** Saves an element as a PDF file, after a cover page if one is given. */
export async function printElement(config: PrintConfig) {
  const { page, internalScaleFactor: scale, x, y, height: contentHeight } = config;
  const parent = findPrinted(config);
  const pages = new PrintedPages();
  config.beforeExportCallback?.(parent.querySelectorAll("*"));
  const cover = elementOf(page?.el);
  if (cover) {
    await pages.add(cover, { scale: page?.internalScaleFactor, x, y });
    cover.remove();
  }
  await pages.add(parent, { scale, x, y, contentHeight });
  pages.save(config.fileName + config.format);
}

/** Saves a story as a PDF file with each dialog on a page of its own, or as a whole after a cover page. */
export async function printStory(config: PrintConfig) {
  const { page, height: contentHeight } = config;
  const parent = findPrinted(config);
  const pages = new PrintedPages();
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
  pages.save(config.fileName + config.format);
}
