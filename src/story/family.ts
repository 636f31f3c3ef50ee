import { html, type MarkupValue, settings, type Template } from "#core";
import type { BlockClass } from "./block";

/** What one folder of blocks brings: its classes by their public names, and its templates by id. */
export interface BlockFamily {
  classes: Record<string, BlockClass>;
  templates: Record<string, Template>;
}

/**
 * A class for each version of a block, which finds its data in `version`. It belongs to the class, not to a field: the
 * base asks for the template while the block is being made.
 */
export function versionClasses(kind: BlockClass, versions: Readonly<Record<string, object>>) {
  const classes: Record<string, BlockClass> = {};
  for (const [name, version] of Object.entries(versions)) {
    const versionClass = class extends kind {};
    Object.defineProperty(versionClass.prototype, "version", { value: version });
    classes[name] = versionClass;
  }
  return classes;
}

/** The frame around a block. Hosts select the middle element by its class, which is misspelt in most blocks. */
export const blockFrame = (
  kind: string,
  className: string | undefined,
  content: MarkupValue,
  middle: unknown = "pstory-block-contanier",
) => html`
  <div class="pstory-block-frame pstory-block-${kind} ${className}">
    <div class="${String(middle)}">${content}</div>
  </div>`;

/** The same, where the build says the class of the middle element. */
export const buildFrame = (kind: string, className: string | undefined, content: MarkupValue) =>
  blockFrame(kind, className, content, settings.read("containerClass"));
