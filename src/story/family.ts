import { html, type MarkupValue, type PlainMap, registerTemplates, settings, type Template } from "#core";
import { type ProcessorClass, processors } from "#processing";
import type { BlockClass } from "./block";
import { type BlockTable, blockClasses, blockMapping, type Catalog, defaultBlocks } from "./block-catalog";

/** How a type of block is processed and drawn. Stories name the type. */
export interface BlockType {
  /** Prepares the layout data. Undefined for blocks that only hosts draw, without a story. */
  processor: ProcessorClass | undefined;
  /** The class or version that draws this type, or one for each sub-type. Undefined if hosts provide the class. */
  drawnBy: BlockTable[string] | undefined;
  /** The class name of each version. The first sub-type is the default. */
  versions?: Catalog[string];
}

/** What one folder in `src/blocks/` exports. */
export interface BlockFamily {
  types?: Readonly<Record<string, BlockType>>;
  /** All classes by their public names. */
  classes?: Readonly<Record<string, BlockClass>>;
  /** Processors that hosts use, by their public names. */
  processors?: Readonly<Record<string, ProcessorClass>>;
  templates: Record<string, Template>;
  /** Default values for the templates. Our own blocks always set them, but hosts may leave them out. */
  emptyContext?: PlainMap;
}

/** Registers families of blocks. A later family may replace a class. */
export function addFamilies(families: readonly BlockFamily[]) {
  for (const { types = {}, classes, templates, emptyContext } of families) {
    registerTemplates(templates, emptyContext);
    Object.assign(blockClasses, classes);
    for (const [type, { processor, drawnBy, versions }] of Object.entries(types)) {
      if (processor) processors.set(type, processor);
      // By name, so that a class that a host replaces draws this type.
      const name = Object.keys(classes ?? {}).find((each) => classes?.[each] === drawnBy);
      if (drawnBy) defaultBlocks[type] = name ?? drawnBy;
      if (versions) blockMapping[type] = versions;
    }
  }
}

/**
 * Creates a class for each version of a block. The version's data are on the prototype, not in a field, because the
 * base constructor already needs the template.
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

/** The frame around a block, for blocks in which each build has its own class for the middle element. */
export const buildFrame = (kind: string, className: string | undefined, content: MarkupValue) =>
  blockFrame(kind, className, content, settings.read("containerClass"));
