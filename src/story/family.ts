import { html, type MarkupValue, type Template } from "#core";
import type { BlockClass } from "./contracts";

/** Where the markup of one build differs from that of another. */
export interface MarkupOptions {
  /** Class of the element between the frame of a block and its content, for blocks that let the build choose. */
  containerClass: string;
  /** The address of links. Scripts follow them, so a build may leave it out. */
  linkAddress?: string;
  /** Text boxes with buttons keep their figures apart from them, in an element that is read as one. */
  separateFigures?: boolean;
  /** Transactions can carry the customer's own tag, and a button that opens them. */
  transactionEnrichment?: boolean;
}

/** What one folder of blocks brings: its classes by their public names, and its templates by id. */
export interface BlockFamily {
  classes: Record<string, BlockClass>;
  templates: Record<string, Template>;
}

/** The frame around a block. Hosts select the middle element by its class, which is misspelt in most blocks. */
export const blockFrame = (
  kind: string,
  className: string | undefined,
  content: MarkupValue,
  containerClass = "pstory-block-contanier",
) => html`
  <div class="pstory-block-frame pstory-block-${kind} ${className}">
    <div class="${containerClass}">${content}</div>
  </div>`;
