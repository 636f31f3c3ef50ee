import { elementsOf } from "../page/elements";
import type { ElementLike } from "../session/host";

/**
 * The texts of the innermost elements in the given ones, each followed by ", ". An amount is one text. Only for scripts
 * of hosts: the library itself uses `spokenText`.
 */
export function getElementChildNodesText(value?: ElementLike | null): string {
  return elementsOf(value).map(readableText).join("");
}

function readableText(element: Element): string {
  const text = element.textContent ?? "";
  if (element.classList.contains("quorv-amount")) return `${text}, `;
  if (element.childElementCount > 0) return [...element.children].map(readableText).join("");
  return text === "" || element.classList.contains("quorv-accessibility-no-read") ? "" : `${text}, `;
}
