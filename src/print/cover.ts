import createPurifier from "dompurify";
import { parseInert } from "#core";

/** Removes the rules that load fonts and other style sheets, at any depth. */
function removeLoadingRules(sheet: CSSStyleSheet | CSSGroupingRule) {
  for (let i = sheet.cssRules.length - 1; i >= 0; i--) {
    const rule = sheet.cssRules[i];
    if (rule instanceof CSSImportRule || rule instanceof CSSFontFaceRule) sheet.deleteRule(i);
    else if (rule instanceof CSSGroupingRule) removeLoadingRules(rule);
  }
}

/**
 * Builds a cover page from markup of the host. Its pictures and styles stay. What could run does not, and no server is
 * asked for fonts.
 */
export function buildCover(markup: string, width = "") {
  const content = parseInert(createPurifier(window).sanitize(markup));
  for (const style of content.querySelectorAll("style")) {
    const { sheet } = style;
    if (sheet) removeLoadingRules(sheet);
    style.textContent = [...(sheet?.cssRules ?? [])].map(({ cssText }) => cssText).join("\n");
  }
  const cover = content.firstElementChild as HTMLElement | null;
  if (cover) cover.style.width = width;
  return cover;
}
