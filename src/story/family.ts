import { html, type MarkupValue, type Template } from "#core";
import type { BlockClass } from "./contracts";

/** What one folder of blocks brings: its classes by their public names, and its templates by id. */
export interface BlockFamily {
  classes: Record<string, BlockClass>;
  templates: Record<string, Template>;
}

/** The frame around every block. The style sheet selects the middle element by its misspelt class. */
export const blockFrame = (kind: string, className: string | undefined, content: MarkupValue) => html`
  <div class="pstory-block-frame pstory-block-${kind} ${className}">
    <div class="pstory-block-contanier">${content}</div>
  </div>`;
